// The device and what lies outside the app: files, languages, links, pictures from the web, adverts, logins.
// Where a desktop has no such service, a stand-in answers, with outcomes that tests choose.
#pragma once
#include "engine/texture.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine::device {

std::string uniqueId();           // the same at every start on this device
std::string languageName();       // English name, such as "ChineseTraditional", "Japanese", "Spanish"
enum class Language { ChineseTraditional, ChineseSimplified, Chinese, Japanese, Spanish, Other };
Language language();
void setLanguage(Language language, std::string_view name);  // for tests

void setSleepTimeout(int seconds);       // 0: as the system does
void setMultiTouch(bool enabled);        // the engine reports the primary touch only, either way
void setQuality(int level);              // 0 to 5; a desktop draws the same at each
void setRunInBackground(bool enabled);   // whether frames go on while the app is paused
bool runsInBackground();

// Files of the app's own data folder, by plain name: a name that leads elsewhere is refused.
bool fileExists(std::string_view name);
bool readFile(std::string_view name, std::string& content);
bool deleteFile(std::string_view name);
void readPicture(std::string_view name, std::function<void(Texture)> done);      // a PNG or JPEG; none when it is damaged
void captureScreen(std::string_view name);   // this frame's scene area, GUI included, as a PNG once it is drawn
bool shareFile(std::string_view name, std::string_view title);

bool openLink(std::string_view url);         // web addresses and the social page's app link; never through a shell
void downloadPicture(std::string_view url, std::function<void(Texture)> done);  // none when it failed

// For the frame loop.
void openDevice(const std::string& dataFolder);
void stepDevice();                           // hands over pictures that have come and the services' answers
void closeDevice();
bool awaitsPicture();                        // one is on its way from the web or a file
std::string takeCapture();                   // the file that captureScreen() asked for, once; "" when there is none

}  // namespace engine::device

namespace engine::services {

// Every answer comes in a later frame, never from within the call that asked for it.

// Rewarded video. `closed` hears that the one on the screen has ended or was given up, `failed` that it broke off; that
// none could be loaded shows in adsReady() alone.
void adsInit(std::string_view appId, std::function<void(bool rewarded)> closed, std::function<void()> failed);
void adsLoad(std::string_view unitId);
bool adsReady();
void adsShow();
void drawAdvert();                       // for the frame loop: it covers the game

// Social login: the user's id as text, "" when it failed or was given up. `covered` hears when the service's own pages
// cover the game (shown: false) and when the game is back.
void socialInit(std::function<void(bool shown)> covered);
void socialActivate();
void socialLogin(std::function<void(std::string_view userId)> done);

// Analytics.
void analyticsEvent(std::string_view name);

// How the stand-ins answer from now on.
enum class Advert { Watched, ClosedEarly, Fails, None };
struct Outcomes {
    std::optional<Advert> advert;        // none: as the setting "advert" says
    std::string socialUser;              // "" = login given up
    bool linkOpens = true, download = true;
};
Outcomes& outcomes();
std::string_view lastLink();             // the last address that openLink() was asked for
void noteLink(std::string_view url);
void step();                             // gives the answers that are due

}  // namespace engine::services
