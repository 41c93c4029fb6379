// The player's language, applied to the whole client.
#include "game/change_language.h"

#include "engine/gui.h"
#include "engine/settings.h"
#include "gui/textures.h"
#include "programme/programme.h"
#include "screen/links.h"
#include "state/language.h"
#include "text/jockeys.h"
#include "text/txtf.h"

namespace LangF {
namespace {

struct Language {
    const char* face;           // the regional form of Chinese characters; players' names have them in every language
    bool chinese;
};
constexpr Language languages[] = {{"TC", true}, {"TC", false}, {"SC", true}, {"JP", false}, {"TC", false}};

struct Link {
    std::string* link;
    std::string_view setting;
    bool byLanguage = false;    // the setting's name then ends in _chinese or _other
};
const Link links[] = {
    {&gFacebookLink, "link_social_page"},
    {&gFacebookAppLink, "link_social_page_id"},
    {&gFacebookExchange, "link_players_group", true},
    {&gFacebookAppExchange, "link_players_group_id", true},
    {&gServerAgreementLink, "link_agreement"},
    {&gYoutubeHelpLink, "link_help_videos", true},
    {&gDiscordLink, "link_community"},
    {&gTutorialLink, "link_tutorial"},
    {&gGuessWinLink, "link_tipsters", true},
    {&gKeyWinLink, "link_billboard", true},
    {&gFBAppID, "social_login_id"},
    {&gFBSecret, "social_login_secret"},
};

}  // namespace

void ChangeLang() {
    if (PubF::gLang < 1 || PubF::gLang > int(std::size(languages))) return;
    const Language& language = languages[PubF::gLang - 1];
    PubF::gLangStr = PubF::languageSuffixes[PubF::gLang];
    engine::gui::loadSkin("ChiSkin")->setRegion(language.face);
    for (const Link& link : links) {
        std::string name(link.setting);
        if (link.byLanguage) name += language.chinese ? "_chinese" : "_other";
        *link.link = engine::setting(name);
    }
}

}  // namespace LangF

void LoginScrF::UpdateLang() {
    LangF::ChangeLang();
    TxtF::Init_Language();
    PubF::LoadPublicTexture();
    JockeyF::getJockeyList();
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) RaceF::getRaceList(group);
}
