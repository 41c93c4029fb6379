// Takes the pictures by which a racecourse is judged.
#include "engine/texture.h"
#include "game/game.h"
#include "harness/harness.h"
#include "race/outfits.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"

#include <cstdio>
#include <filesystem>
#include <string_view>

namespace {

int explain(std::FILE* to, int result) {
    std::fputs(
        "usage: course_pictures FOLDER [--size WIDTHxHEIGHT] [--every SECONDS] [--own RUNNER] [COURSE-DISTANCE ...]\n"
        "\n"
        "For each course it runs one race, or those named, and saves the gate, the first bend, the back straight, the home\n"
        "straight, the line, the run-in in the rain and the view that follows one runner. With --every it saves the whole\n"
        "race instead, dry and in the rain, a picture every so many seconds. With --own the runner with that number is the\n"
        "player's.\n",
        to);
    return result;
}

struct Race {
    int course, distance;
};
constexpr Race usual[] = {{1, 2000}, {2, 1650}, {3, 1650}, {4, 2400}, {5, 1600},  {6, 2000},  {7, 1800},  {8, 2000}, {9, 2400},
                          {10, 2400}, {11, 2000}, {12, 2500}, {13, 2400}, {14, 1600}, {15, 1200}, {16, 2500}, {17, 1800}};

struct Photographer {
    harness::Player& player;
    std::string folder;
    int own = 0;
    bool failed = false;

    static bool racing() { return RunV::gRacMode == RunV::modeLive && RacecourceF::isRacecourse(engine::sceneName()); }
    static float leader() { return RunV::gRacRunHor[RunV::gRacRunSortHor[1]] / 100; }
    void runTo(float metres) {
        while (racing() && leader() < metres) player.frame();
    }
    void shoot(const Race& race, const std::string& moment) {
        engine::finishTextures();
        player.frame();
        const std::string file = folder + "/" + std::to_string(race.course) + "-" + std::to_string(race.distance) + "-" + moment + ".png";
        if (player.screenshot(file)) return;
        std::fprintf(stderr, "course_pictures: can't write %s\n", file.c_str());
        failed = true;
    }

    bool open(const Race& race, int weather) {
        RaceCard card = makeCard(race.course, race.distance, 14, 1);
        card.weather = weather;
        card.own = own;
        if (!card.fill()) return false;
        MainF::clearRunnerPictures();
        LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
        RacecourceF::LoadRacecourseScene(race.course);
        return player.waitFor([&] {
            return engine::sceneName() == RacecourceF::getSceneName(race.course) && !LoadingBoxF::gShowLoadingBox;
        }) && !MsgBoxF::gShowMsgBox;                     // else there is no such race
    }

    // From the gate until the leader has been past the line for a moment.
    bool takeWhole(const Race& race, int seconds) {
        for (const auto& [weather, name] : {std::pair(1, "dry"), {3, "rain"}}) {
            if (!open(race, weather)) return false;
            for (int at = 0; racing(); at += seconds) {
                char moment[40];
                std::snprintf(moment, sizeof moment, "%s-%03ds", name, at);
                shoot(race, moment);
                player.wait(seconds * 1000);
            }
        }
        return true;
    }

    bool take(const Race& race) {
        const auto length = float(race.distance);
        if (!open(race, 1)) return false;
        player.wait(1500);
        shoot(race, "1-gate");
        runTo(length * 0.22f);
        shoot(race, "2-bend");
        runTo(length * 0.5f);
        shoot(race, "3-back");
        runTo(length - 280);
        shoot(race, "4-home");
        runTo(length - 4);
        shoot(race, "5-line");
        if (!open(race, 3)) return false;
        runTo(length * 0.4f);
        MainF::lRaceCameraNo = RunV::gRacRunSortHor[4];
        player.wait(1500);
        shoot(race, "7-runner");
        MainF::lRaceCameraNo = 0;
        runTo(length - 120);
        shoot(race, "6-rain");
        return true;
    }
};

}  // namespace

int main(int count, char** arguments) {
    std::string folder;
    int width = 1920, height = 1080, seconds = 0, own = 0;
    std::vector<Race> races;
    for (int i = 1; i < count; ++i) {
        const std::string_view word = arguments[i];
        const char* const next = i + 1 < count ? arguments[i + 1] : "";
        Race race;
        if (word == "--help") return explain(stdout, 0);
        if (word == "--size" && std::sscanf(next, "%dx%d", &width, &height) == 2) ++i;
        else if (word == "--every" && std::sscanf(next, "%d", &seconds) == 1 && seconds > 0) ++i;
        else if (word == "--own" && std::sscanf(next, "%d", &own) == 1) ++i;
        else if (folder.empty() && !word.starts_with('-')) folder = word;
        else if (std::sscanf(arguments[i], "%d-%d", &race.course, &race.distance) == 2) races.push_back(race);
        else return explain(stderr, 2);
    }
    if (folder.empty()) return explain(stderr, 2);
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) {
        std::fprintf(stderr, "course_pictures: can't make the folder %s: %s\n", folder.c_str(), error.message().c_str());
        return 1;
    }
    if (races.empty()) races.assign(std::begin(usual), std::end(usual));
    const harness::TemporaryFolder data;
    engine::AppConfig config = gameConfig(SOURCE_DIR "/config/galvory.conf", data.path());
    config.width = width, config.height = height;
    harness::Player player(config);
    player.setFrameRate(20);
    Photographer photographer{player, folder, own};
    for (const Race& race : races) {
        if (seconds ? photographer.takeWhole(race, seconds) : photographer.take(race)) continue;
        std::fprintf(stderr, "course_pictures: the race %d-%d can't start\n", race.course, race.distance);
        return 1;
    }
    return photographer.failed;
}
