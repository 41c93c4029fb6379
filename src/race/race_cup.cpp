// The race cup, "RaceCup": only the top bar so far. Nothing leads to it.
#include "race/race_cup.h"

#include "gui/textures.h"
#include "screen/screen.h"
#include "screen/widgets/topbar.h"

namespace RaceCupF {
namespace {

struct Scene : Screen {
    popup::Button back;

    Scene() { hasBackKey = true; }
    void draw() override {
        PubF::Draw_TopBar(1, true);
        back.draw(17, 173, PubF::Texbtn_back);
    }
    void MouseUp() override {
        if (back.tapped(SoundF::AudClose)) Back_Process();
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace RaceCupF
