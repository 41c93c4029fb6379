// One scene that uses the whole engine at once.
#include "engine/audio.h"
#include "engine/gui.h"
#include "engine/render.h"
#include "engine/scene.h"
#include "harness/harness.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr const char* sceneFile = R"(
Camera main camera at=0,2.6,-6.5 turn=22,0,0 background=0.35,0.6,0.85,1
Portrait camera at=0,1.6,-3.4 turn=4,0,0 fov=40 target=Portrait background=0,0,0,0
Sun mesh=ball at=2.9,2.3,1 size=0.8 color=1,0.85,0.3 unlit
Ground mesh=floor size=40 color=0.25,0.55,0.25
Statue mesh=tube at=0,0.6,0 size=0.9,1.2,0.9 color=0.8,0.75,0.65
state Wait 1 loop
state Turn 2 next=Wait
key . turn 0:0,0,0 2:0,360,0
Statue/Head mesh=ball at=0,0.95,0 size=0.9,0.7,0.9 color=0.85,0.2,0.2
Statue/Arm mesh=box at=0.9,0.3,0 size=1,0.2,0.25 color=0.2,0.3,0.8
)";

constexpr const char* pictures[] = {"Pub/icon_ep", "Pub/icon_gcoin", "Pub/icon_gem", "Pub/btn_close", "Pub/btn_home"};

struct Row {
    const char *skin, *region, *text;
};
constexpr Row rows[] = {
    {"ChiSkin", "TC", "每部裝置在一個賽季內只能登入<color=red>3</color>個<b>帳號</b>。"},
    {"ChiSkin", "SC", "每台设备在一个赛季内只能登录<color=red>3</color>个<b>账号</b>。"},
    {"EngSkin", "", "Each device can log into <color=red>3</color> <b>accounts</b> in a <i>season</i>."},
    {"ChiSkin", "JP", "1シーズンに<color=red>3</color>つの<b>アカウント</b>までログインできます。"},
    {"EngSkin", "", "¡Cada dispositivo puede usar <color=red>3</color> <b>cuentas</b> por <i>temporada</i>!"},
};

struct Demo : Behaviour {
    std::vector<Texture> icons;
    Texture ground = loadTexture("Pub/popup_bank"), field = loadTexture("Pub/PT_Dark_BG"),
            button = loadTexture("Pub/btn_yellow1"), portrait = renderTexture("Portrait");
    AudioSource voice;
    Object statue;
    static inline std::string name;
    static inline Vec2 scrolled;

    void start() override {
        for (const char* path : pictures) icons.push_back(loadTexture(path));
        statue = findObject("Statue");
        voice = addAudioSource(mainCamera());
        voice.playOnce(loadClip("Sound/welcome"), 1);
        statue.play("Turn");
    }

    void gui() override {
        gui::drawTexture({60, 500, 1240, 540}, ground);
        float y = 602;
        for (const Row& row : rows) {
            gui::Skin* skin = gui::loadSkin(row.skin);
            if (*row.region) skin->setRegion(row.region);
            gui::setSkin(skin);
            skin->label = {skin->name == "ChiSkin" ? 38 : 34, gui::Anchor::MiddleCenter, true};
            gui::setColor({0.15f, 0.15f, 0.2f, 1});
            gui::label({100, y, 1160, 60}, row.text);
            y += 62;
        }
        gui::setColor({1, 1, 1, 1});
        scrolled = gui::beginScroll({1380, 60, 200, 980}, {0, 130}, {0, 0, 200, 2200});
        for (int i = 0; i < 18; ++i) gui::drawTexture({50, 20 + 120.0f * float(i), 100, 100}, icons[std::size_t(i) % icons.size()]);
        gui::endScroll();

        gui::drawTexture({1620, 60, 240, 135}, field);
        gui::drawTexture({1620, 60, 240, 135}, portrait);
        gui::drawTexture({100, 920, 700, 80}, field);
        gui::skin()->textField = {38, gui::Anchor::MiddleLeft, false};
        name = gui::textField({120, 920, 660, 80}, name, 20);
        gui::drawTexture({860, 910, 310, 100}, button);
        gui::skin()->label = {38, gui::Anchor::MiddleCenter, false};
        gui::setColor({0.15f, 0.1f, 0, 1});
        gui::label({860, 910, 310, 100}, "<b>OK</b>");
    }
};

}  // namespace

TEST(Demo, ShowsPicturesTextsAFieldAndTheWorld) {
    const harness::TemporaryFolder assets;
    std::filesystem::create_directory(assets.path() + "/scenes");
    std::filesystem::copy_file(SOURCE_DIR "/assets/pictures.txt", assets.path() + "/pictures.txt");
    std::ofstream(assets.path() + "/scenes/Demo.txt") << sceneFile;
    std::ofstream(assets.path() + "/sounds.txt") << "Sound/welcome 120 bell 1 \"c5\"\n";
    AppConfig config;
    config.assetFolder = assets.path();
    config.firstScene = "Demo";
    config.makeScene = [](std::string_view) {
        std::vector<std::unique_ptr<Behaviour>> behaviours;
        behaviours.push_back(std::make_unique<Demo>());
        return behaviours;
    };
    harness::Player player(config);
    EXPECT_EQ(lastPlayedClip(), "Sound/welcome");
    EXPECT_EQ(Demo::scrolled.y, 130);
    player.tap(Vec2{300, 960});
    player.type("Silver 日本 🐎");
    EXPECT_EQ(Demo::name, "Silver 日本 🐎");
    EXPECT_TRUE(player.shows("\"Each device can log into 3 accounts\""));

    const Object statue = findObject("Statue");
    EXPECT_EQ(statue.state(), "Turn");
    const float angle = statue.euler().y;
    player.wait(200);
    EXPECT_GT(statue.euler().y, angle + 20);
    player.wait(2000);
    EXPECT_EQ(statue.state(), "Wait");

    ASSERT_TRUE(player.screenshot(assets.path() + "/picture.png"));
    const std::vector<std::uint8_t> picture = readScreen(screenWidth(), screenHeight());
    const auto isRed = [&](int x, int y) {
        const std::uint8_t* pixel = &picture[std::size_t(y * screenWidth() + x) * 4];
        return pixel[0] > 90 && pixel[1] < pixel[0] / 2;
    };
    int upper = 0, lower = 0;                // the statue's head is up, in the texture as on the screen
    for (int x = 1620; x < 1860; ++x) {
        for (int y = 0; y < 67; ++y) upper += isRed(x, 60 + y), lower += isRed(x, 127 + y);
    }
    EXPECT_GT(upper, 100 + 10 * lower);
}
