// Takes the pictures by which a racecourse is judged: course_pictures FOLDER [--size WIDTHxHEIGHT] [COURSE-DISTANCE ...]
//
// For each course it runs one race, or those named, and saves the gate, the first bend, the back straight, the home
// straight, the line, the run-in in the rain and the view that follows one runner.
#include "engine/texture.h"
#include "game/game.h"
#include "harness/harness.h"
#include "race/outfits.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "screen/scenes.h"

#include <cstdio>
#include <cstring>

namespace {

struct Race {
    int course, distance;
};
constexpr Race usual[] = {{1, 2000}, {2, 1650}, {3, 1650}, {4, 2400}, {5, 1600},  {6, 2000},  {7, 1800},  {8, 2000}, {9, 2400},
                          {10, 2400}, {11, 2000}, {12, 2500}, {13, 2400}, {14, 1600}, {15, 1200}, {16, 2500}, {17, 1800}};

struct Photographer {
    harness::Player& player;
    std::string folder;

    static bool racing() { return RunV::gRacMode == RunV::modeLive && RacecourceF::isRacecourse(engine::sceneName()); }
    static float leader() { return RunV::gRacRunHor[RunV::gRacRunSortHor[1]] / 100; }
    void runTo(float metres) {
        while (racing() && leader() < metres) player.frame();
    }
    void shoot(const Race& race, const char* moment) {
        engine::finishTextures();
        player.frame();
        const std::string file = folder + "/" + std::to_string(race.course) + "-" + std::to_string(race.distance) + "-" + moment + ".png";
        if (!player.screenshot(file)) std::fprintf(stderr, "course_pictures: can't write %s\n", file.c_str());
    }

    bool open(const Race& race, int weather) {
        RaceCard card = makeCard(race.course, race.distance, 14, 1);
        card.weather = weather;
        if (!card.fill()) return false;
        MainF::clearRunnerPictures();
        LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
        RacecourceF::LoadRacecourseScene(race.course);
        return player.waitFor([&] {
            return engine::sceneName() == RacecourceF::getSceneName(race.course) && !LoadingBoxF::gShowLoadingBox;
        });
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
    int width = 1920, height = 1080;
    std::vector<Race> races;
    for (int i = 1; i < count; ++i) {
        Race race;
        if (std::strcmp(arguments[i], "--size") == 0 && i + 1 < count && std::sscanf(arguments[i + 1], "%dx%d", &width, &height) == 2) ++i;
        else if (folder.empty()) folder = arguments[i];
        else if (std::sscanf(arguments[i], "%d-%d", &race.course, &race.distance) == 2) races.push_back(race);
        else folder.clear(), i = count;
    }
    if (folder.empty()) {
        std::fprintf(stderr, "usage: course_pictures FOLDER [--size WIDTHxHEIGHT] [COURSE-DISTANCE ...]\n");
        return 2;
    }
    if (races.empty()) races.assign(std::begin(usual), std::end(usual));
    const harness::TemporaryFolder data;
    engine::AppConfig config = gameConfig(SOURCE_DIR "/config/galvory.conf", data.path());
    config.width = width, config.height = height;
    harness::Player player(config);
    player.setFrameRate(20);
    for (const Race& race : races) {
        if (Photographer{player, folder}.take(race)) continue;
        std::fprintf(stderr, "course_pictures: the race %d-%d can't start\n", race.course, race.distance);
        return 1;
    }
}
