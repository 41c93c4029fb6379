// The player's language, applied to the whole client, and the links that go with it.
#pragma once
#include <string>

namespace LangF {

// Ways out of the game, from the settings file; several differ between the Chinese languages and the others.
inline std::string gFacebookLink, gFacebookAppLink;           // the game's social page, and its id in the network's app
inline std::string gFacebookExchange, gFacebookAppExchange;   // the players' group there
inline std::string gServerAgreementLink, gYoutubeHelpLink, gDiscordLink, gTutorialLink, gGuessWinLink, gKeyWinLink;
inline std::string gFBAppID, gFBSecret;      // the game's registration with the social login; never into the log

void ChangeLang();      // the suffix of pictures and the links, by PubF::gLang

}  // namespace LangF

namespace LoginScrF {
void UpdateLang();      // after every change of PubF::gLang: links, texts, pictures, jockeys, race names
}
