// How long a whole race takes without a window. Skipping to the last 200 m runs most of one within a frame.
#include "race_card.h"

#include <benchmark/benchmark.h>

static void wholeRace(benchmark::State& state) {
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    const RaceCard card = makeCard(1, int(state.range(0)), 20, 1);
    for (auto _ : state) {
        if (!card.start(markers).empty()) return state.SkipWithError("the race can't start");
        RunV::gRacStatus = RunV::statusRunning;
        while (RunV::gRacStatus == RunV::statusRunning) MainF::runRaceStep();
    }
    state.counters["steps"] = MainF::gRaceSteps;
}
BENCHMARK(wholeRace)->Arg(1200)->Arg(2400)->Unit(benchmark::kMillisecond);
