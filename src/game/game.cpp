// The game's scenes and services.
#include "game/game.h"

#include "engine/settings.h"
#include "game/intro.h"
#include "game/login.h"
#include "hub/hub.h"
#include "net/transport.h"
#include "race/race_card.h"
#include "race/race_cup.h"
#include "race/race_list.h"
#include "race/race_result.h"
#include "race/scene/effects.h"
#include "race/scene/scene.h"
#include "ranch/breeding.h"
#include "ranch/legend.h"
#include "ranch/ranch.h"
#include "records/record.h"
#include "social/mail.h"
#include "social/profile.h"
#include "social/syndicate_scene.h"
#include "stable/outfit.h"
#include "stable/recruitment.h"
#include "stable/workshop.h"

#include <cstdlib>

namespace {

struct SceneRow {
    std::string_view name;
    std::unique_ptr<engine::Behaviour> (*make)();
};
constexpr SceneRow scenes[] = {
    {"LoginScr", LoginScrF::makeScene},
    {"PlayVideo", PlayVideoF::makeScene},
    {"MainScr", MainScrF::makeScene},
    {"BuyHorse", BuyHorseF::makeScene},
    {"Bag", BagF::makeScene},
    {"RaceList", RaceListF::makeScene},
    {"RaceCard", RaceCardF::makeScene},
    {"RaceResult", RaceResultF::makeScene},
    {"RaceCup", RaceCupF::makeScene},
    {"JockeyCloth", JockeyClothF::makeScene},
    {"Mail", MailF::makeScene},
    {"UserInfo", UserInfoF::makeScene},
    {"UserGroup", UserGroupF::makeScene},
    {"Record", RecordF::makeScene},
    {"Ranch", RanchF::makeScene},
    {"LegHorse", LegHorseF::makeScene},
    {"Breed", BreedF::makeScene},
};

}  // namespace

std::string userDataFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data && *data ? std::string(data) + "/galvory" : std::string(home ? home : ".") + "/.local/share/galvory";
}

engine::AppConfig gameConfig(const std::string& settingsFile, const std::string& dataFolder) {
    engine::loadSettings(settingsFile);
    engine::AppConfig config;
    config.title = "Galvory";
    config.icon = "Login/window_icon";
    config.assetFolder = engine::settingPath("assets");
    config.dataFolder = dataFolder.empty() ? userDataFolder() : dataFolder;
    config.firstScene = "LoginScr";
    config.service = NetF::step;
    config.makeEffect = MainF::makeEffect;
    config.makeScene = [](std::string_view name) {
        std::vector<std::unique_ptr<engine::Behaviour>> behaviours;
        for (const SceneRow& row : scenes) {
            if (row.name == name) behaviours.push_back(row.make());
        }
        if (RacecourceF::isRacecourse(name)) behaviours.push_back(MainF::makeScene());
        return behaviours;
    };
    return config;
}
