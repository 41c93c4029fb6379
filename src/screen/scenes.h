// The scene stack with its loading overlay, and the box stack that says which panel or dialog box takes the touch.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace LoadingBoxF {

inline std::vector<std::string> gLoadingSceneArr;   // the way the player took; the last entry is the current screen
inline bool gShowLoadingBox = false;                // the overlay is up: every screen is busy
inline std::string gLoadingScene;                   // the scene to load next
inline std::string gCurLoadingScene;                // whose load has begun and not yet been seen complete
inline std::string gCurrentScene;                   // whose load completed last; "" until the first

// The overlay stays up until the new scene is ready: one that prepares itself frame by frame clears this in its Init().
inline bool gSceneReady = true;

void GoScene(std::string_view scene);
// Goes back so many screens, 0 to the title; loads the screen reached unless told otherwise.
void BackScene(int levels, bool loadScene = true);
void GoMainScene();
std::string_view getCurScene();                     // the last entry, or ""
std::string_view getLastScene();                    // the one before
void DrawLoadingBox(float elapsed);                 // draws the overlay and drives the load, once per pass

// Box names in opening order. The panel whose name is last takes the touch; dialog boxes always come before panels.
inline std::vector<std::string> gShowBoxArr;
void knowBox(std::string_view box);                 // each panel names its own, which must outlive the run
void PushShowBox(std::string_view box);
void CloseShowBox(std::string_view box);            // every entry of that name
std::string_view CurShowBox();                      // the last name, or ""; "Effect" while one covers them all

}  // namespace LoadingBoxF

// The hub's sub-screen: 0 the hub itself, 1 training, 3 advancement, 4 records, 5 clothes.
namespace MainScrF {
inline int gMainScreen = 0;
}
