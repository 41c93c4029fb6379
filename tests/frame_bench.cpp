// What a whole frame costs at 1920 x 1080, drawing included: processor time over all threads and on the main thread. Each
// row prints the dearest stretch of a screen or race. "--benchmark_filter=race" measures the races only.
#include "engine/device.h"
#include "gallery.h"
#include "game/game.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "harness/local_server.h"
#include "hub/requests.h"
#include "race/outfits.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "ranch/breeding.h"
#include "ranch/legend.h"
#include "screen/scenes.h"
#include "screen/widgets/lumar.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "shop/shop.h"
#include "social/chat.h"
#include "social/mail.h"
#include "social/syndicate.h"
#include "stable/list.h"
#include "state/frame.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <benchmark/benchmark.h>
#include <ctime>

namespace {

double milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

struct Cost {
    double processor = 0, main = 0;

    // Draws so many frames and keeps the cost of one, if it is the highest so far.
    void measure(harness::Player& player, int frames) {
        engine::setUnattended(false);          // frames are drawn, as large as before
        player.frames(2);
        glFinish();
        const double processorBefore = milliseconds(CLOCK_PROCESS_CPUTIME_ID), mainBefore = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        for (int i = 0; i < frames; ++i) {
            player.frame();
            glFinish();                        // without a screen nothing else waits for the picture
        }
        processor = std::max(processor, (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - processorBefore) / frames);
        main = std::max(main, (milliseconds(CLOCK_THREAD_CPUTIME_ID) - mainBefore) / frames);
        engine::setUnattended(true);
    }
};

void report(benchmark::State& state, const Cost& cost) {
    state.counters["processor_ms"] = cost.processor;
    state.counters["main_ms"] = cost.main;
}

void measureScreen(benchmark::State& state, harness::Player& player) {
    player.wait(6000);                         // every entrance has ended
    for (int i = 0; i < 3; ++i) {              // its pictures are painted, and have reached the graphics card
        Cost().measure(player, 2);
        engine::finishTextures();
    }
    Cost cost;
    for (auto _ : state) cost.measure(player, 30);
    report(state, cost);
}

void title(benchmark::State& state) {
    harness::TemporaryFolder data;
    harness::Player player(gameConfig(SOURCE_DIR "/config/galvory.conf", data.path()));
    measureScreen(state, player);
}

void cards(benchmark::State& state) {
    harness::Player(gallery::config()).frames(3);   // loads the shared pictures, which stay
    harness::Player player(harness::sceneOf([] {
        static const PubF::LumarLook looks[] = {{"Silver Lake", 17, 7, 6, 2, 2}, {"Momo", 25, 5, 5, 0, 3}, {"流星", 220, 8, 6, 3, 1}};
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        Draw2F::DrawTex1(PubF::Texcom_bg, 0, 0, 1920, 1080);
        for (int i = 0; i < 14; ++i) PubF::DrawCard(60 + i % 7 * 255, 130 + i / 7 * 450, looks[i % 3], 1000 + i, false, i == 8);
    }));
    measureScreen(state, player);
}

// The screens behind the title, as a new player sees them, and what opens over the hub.
void screen(benchmark::State& state, const char* scene, void (*open)() = nullptr) {
    engine::device::setLanguage(engine::device::Language::Other, "English");
    harness::LocalServer server;
    harness::TemporaryFolder data;
    harness::Player player(gameConfig(server.settings(), data.path()));
    player.waitFor([&] { return player.shows("Lang/btn_start_eng"); });
    player.wait(500);
    player.tap("Lang/btn_start_eng");
    player.wait(700);
    player.tap("Lang/btn_language_eng");
    player.wait(700);
    player.tap(engine::Vec2{800, 680});
    player.type("Anna Lee");
    player.tap("Pub/btn_tick_on");
    MainScrF::gFirstDispEvents = 1;            // the hub opens nothing by itself
    MainScrF::gPopUpShop = true;
    const auto reached = [&](const char* name) {
        return player.waitForScene(name) && player.waitFor([] { return !LoadingBoxF::gShowLoadingBox; });
    };
    bool there = reached("MainScr");
    if (there && std::string_view(scene) != "MainScr") {
        LoadingBoxF::GoScene(scene);
        there = reached(scene);
    }
    if (!there) return state.SkipWithError("the screen can't be reached");
    if (open) {
        player.wait(3000);
        open();
    }
    measureScreen(state, player);
}

// Twenty runners, from the gate to the replay.
void race(benchmark::State& state, int course, int distance, int weather) {
    harness::TemporaryFolder data;
    harness::Player player(gameConfig(SOURCE_DIR "/config/galvory.conf", data.path()));
    RaceCard card = makeCard(course, distance, 20, 1);
    card.weather = weather;
    if (!card.fill()) return state.SkipWithError("the race can't start");
    MainF::clearRunnerPictures();              // the card that held the last ones has gone
    LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
    RacecourceF::LoadRacecourseScene(course);
    player.waitFor([&] { return engine::sceneName() == RacecourceF::getSceneName(course) && !LoadingBoxF::gShowLoadingBox; });
    player.frames(2);
    engine::finishTextures();
    Cost().measure(player, 20);                // its pictures and shaders reach the graphics card
    Cost cost;
    for (auto _ : state) {
        while (RacecourceF::isRacecourse(engine::sceneName())) {
            player.wait(2500);
            Cost().measure(player, 1);         // what shows for the first time is painted
            engine::finishTextures();
            cost.measure(player, 4);
        }
    }
    report(state, cost);
}

BENCHMARK(title)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(cards)->Iterations(1)->Unit(benchmark::kMillisecond);
#define SCREEN(scene) BENCHMARK_CAPTURE(screen, scene, #scene)->Iterations(1)->Unit(benchmark::kMillisecond)
SCREEN(MainScr);
SCREEN(RaceList);
SCREEN(RaceCup);
SCREEN(BuyHorse);
SCREEN(Bag);
SCREEN(JockeyCloth);
SCREEN(Record);
SCREEN(UserInfo);
#define PANEL(name, ...) \
    BENCHMARK_CAPTURE(screen, name, "MainScr", [] { __VA_ARGS__; })->Iterations(1)->Unit(benchmark::kMillisecond)
PANEL(dailyGift, DailyGiftF::Start_DailyGift());
PANEL(shop, NewShopF::Start_NewShop(1));
PANEL(missions, MainScrF::PrepareUserEventsValue());
PANEL(chat, ChatF::Start_Chat());
PANEL(mail, MailF::openFromHub());
PANEL(syndicate, UserGroupF::PrepareUserGroupList());
PANEL(legends, LegHorseF::PrepareLegHorseList());
PANEL(studFarm, BreedF::gShowBornFHorseList = BreedF::gShowBornMHorseList = true; BreedF::PrepareBornHorseList());
PANEL(lumars, HorseListF::Start_HorseList(HorseListF::Plain));
#define RACE(course, distance, weather) \
    BENCHMARK_CAPTURE(race, course##_##distance##m, course, distance, weather)->Iterations(1)->Unit(benchmark::kMillisecond)
RACE(1, 2000, 1);
RACE(2, 1650, 3);
RACE(3, 1650, 1);
RACE(4, 2000, 1);
RACE(5, 1600, 1);
RACE(6, 2000, 1);
RACE(7, 1800, 1);
RACE(8, 2000, 1);
RACE(9, 2400, 1);
RACE(10, 2400, 2);
RACE(11, 2000, 1);
RACE(12, 2500, 1);
RACE(13, 2400, 4);
RACE(14, 1600, 1);
RACE(15, 2000, 1);
RACE(16, 2500, 1);
RACE(17, 1800, 1);

}  // namespace
