// The cost of one GUI pass until its vertices are ready to be drawn, and its allocations once warm.
#include "allocations.h"
#include "engine/gui.h"
#include "engine/render.h"
#include "harness/harness.h"

#include <benchmark/benchmark.h>

namespace {

// A full screen: a list of cards with pictures, names and figures.
void fullScreen(const engine::Texture* pictures) {
    namespace gui = engine::gui;
    gui::beginScroll({100, 100, 1700, 900}, {0, 300}, {0, 0, 1700, 4000});
    for (int i = 0; i < 400; ++i)
        gui::drawTexture({float(i % 20) * 85, float(i / 20) * 100, 80, 90}, pictures[i % 16]);
    gui::Skin* skin = gui::loadSkin("ChiSkin");
    gui::setSkin(skin);
    static constexpr const char* texts[] = {"<b>12,345</b>", "Each device can log into <color=yellow>3</color> accounts",
                                            "每部裝置只能登入3個帳號", "Silver Lake Stakes", "HKG 1200 m"};
    for (int i = 0; i < 150; ++i) {
        skin->label = {30 + i % 3, gui::Anchor::MiddleCenter, i % 5 == 1};
        gui::label({float(i % 10) * 170, float(i / 10) * 100, 160, 40}, texts[i % 5]);
    }
    gui::endScroll();
}

void guiPass(benchmark::State& state) {
    harness::Player player(harness::sceneOf([] {}));   // with a graphics context, which has the glyphs
    engine::Texture pictures[16];
    for (engine::Texture& picture : pictures) picture = engine::createTexture(4, 4);
    std::size_t vertices = 0;
    const auto pass = [&] {
        engine::beginGuiPass();
        fullScreen(pictures);
        engine::endGuiPass();
        vertices = engine::prepareGui(engine::drawList());
    };
    pass();
    pass();
    const long before = allocations;
    for (auto _ : state) pass();
    state.counters["allocations"] = double(allocations - before) / double(state.iterations());
    state.counters["things"] = double(engine::drawList().items.size());
    state.counters["vertices"] = double(vertices);
}
BENCHMARK(guiPass)->Unit(benchmark::kMicrosecond);

}  // namespace
