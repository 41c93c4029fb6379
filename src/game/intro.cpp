// The introduction video's scene.
#include "game/intro.h"

#include "engine/video.h"
#include "gui/textures.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "state/language.h"

namespace PlayVideoF {
namespace {

struct Scene : Screen {
    engine::VideoPlayer video;
    bool hasBegun = false, left = false;
    popup::Button skip;

    void Init() override {
        video.object = engine::findObject("Video Player");
        video.setClip("Video/intro" + (PubF::gLang == 5 ? std::string("_eng") : PubF::gLangStr));   // none in Spanish
        video.play();
    }

    void eachFrame() override {
        const bool playing = video.playing();
        if (hasBegun && !playing && !left) leave();
        hasBegun = hasBegun || playing;
    }

    void leave() {
        left = true;
        video.stop();                            // else it would show behind the veil
        LoadingBoxF::GoScene("MainScr");
    }

    void draw() override { skip.draw(1750, 30, 120, 120, PubF::Texbtn_skip); }
    void MouseUp() override {
        if (skip.tapped(SoundF::AudSelect)) leave();
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace PlayVideoF
