// Ways out of the game: the system's browser and the social page.
#pragma once
#include <string>
#include <string_view>

namespace EtceteraF {
void ShowWeb(std::string_view address);
}

namespace FacebookF {
// In the service's own app by the page's id, or in the browser when no app has opened within a second.
void OpenFacebook(std::string_view address, std::string_view page);
}

namespace LangF {

// Where they lead, from the settings file; several differ between the Chinese languages and the others.
inline std::string gFacebookLink, gFacebookAppLink;           // the game's social page, and its id in the network's app
inline std::string gFacebookExchange, gFacebookAppExchange;   // the players' group there
inline std::string gServerAgreementLink, gYoutubeHelpLink, gDiscordLink, gTutorialLink, gGuessWinLink, gKeyWinLink;
inline std::string gFBAppID, gFBSecret;      // the game's registration with the social login; never into the log

}  // namespace LangF
