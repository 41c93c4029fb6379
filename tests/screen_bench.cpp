// What real screens cost per frame, without the drawing itself, and their allocations once warm.
#include "allocations.h"
#include "app/game.h"
#include "gallery.h"
#include "gui/draw.h"
#include "gui/widgets/lumar.h"
#include "harness/harness.h"
#include "state/frame.h"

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
    harness::Player player(gameConfig(SOURCE_DIR "/config/galvory.conf", ""));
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

}  // namespace
