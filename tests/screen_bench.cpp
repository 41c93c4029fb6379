// What real screens cost per frame, without the drawing itself, and their allocations once warm.
#include "allocations.h"
#include "gallery.h"
#include "game/game.h"
#include "gui/draw.h"
#include "harness/local_server.h"
#include "hub/hub.h"
#include "hub/requests.h"
#include "screen/scenes.h"
#include "screen/widgets/lumar.h"
#include "state/frame.h"
#include "state/roster.h"

#include <benchmark/benchmark.h>

namespace {

void measure(benchmark::State& state, harness::Player& player) {
    player.wait(8000);               // every entrance has ended, every text is shaped
    const long before = allocations;
    for (auto _ : state) player.frame();
    state.counters["allocations"] = double(allocations - before) / double(state.iterations());
    state.counters["things"] = double(engine::drawList().items.size());
}

void title(benchmark::State& state) {
    harness::TemporaryFolder data;
    harness::Player player(gameConfig(SOURCE_DIR "/config/galvory.conf", data.path()));
    measure(state, player);
}
BENCHMARK(title)->Unit(benchmark::kMicrosecond);

void sixtyCards(benchmark::State& state) {
    harness::Player(gallery::config()).frames(3);   // loads the shared pictures, which stay
    harness::Player player(harness::sceneOf([] {
        static const PubF::LumarLook looks[] = {{"Silver Lake", 17, 7, 6, 2, 2}, {"Momo", 25, 5, 5, 0, 3}, {"流星", 220, 8, 6, 3, 1}};
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        Draw2F::BeginScroll({100, 100, 1700, 900}, {0, 200}, {0, 0, 1700, 3600});
        for (int i = 0; i < 60; ++i) PubF::DrawCard(i % 7 * 240, i / 7 * 440, looks[i % 3], 1000 + i, false, i == 8);
        Draw2F::EndScroll();
    }));
    measure(state, player);
}
BENCHMARK(sixtyCards)->Unit(benchmark::kMicrosecond);

// The hub (0) and the stable's sub-screens with a roster of 500.
void largeStable(benchmark::State& state) {
    harness::LocalServer server;
    harness::TemporaryFolder data;
    server.command("lumars 500");
    harness::Player player(gameConfig(server.settings(), data.path()));
    const auto tap = [&](const char* what) { player.waitFor([&] { return player.tap(what); }); };
    tap("Lang/btn_start_eng");
    tap("Lang/btn_language_eng");
    player.wait(700);
    player.tap(engine::Vec2{800, 680});
    player.type("Anna Lee");
    tap("Pub/btn_tick_on");
    player.waitForScene("MainScr");
    MainScrF::gFirstDispEvents = 1;  // no daily gift above it
    if (PubF::gHORID.size() <= 500) return state.SkipWithError("the Lumars aren't there");
    player.wait(3000);
    MainScrF::gMainScreen = int(state.range(0));
    measure(state, player);
}
BENCHMARK(largeStable)->Unit(benchmark::kMicrosecond)->Arg(0)->Arg(1)->Arg(3)->Arg(4);

}  // namespace
