// The overlay effects as a player meets them: above everything, one at a time, and with every tap theirs.
#include "gui/button.h"
#include "gui/textures.h"
#include "harness/harness.h"
#include "mistakes.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "state/account.h"

#include <gtest/gtest.h>

namespace {

int clicks = 0;   // of the screen's own button, which covers all of it

struct UnderScreen : Screen {
    popup::Button button;
    void Init() override { EffectF::Init_AllEffect(1, 1, 0); }
    void draw() override { button.place(0, 0, 1920, 1080); }
    void MouseUp() override { clicks += button.clicked(); }
};

struct Effects : testing::Test {
    static engine::AppConfig config() {
        engine::AppConfig config;
        config.assetFolder = SOURCE_DIR "/assets";
        config.firstScene = "Under";
        config.makeScene = [](std::string_view) {
            std::vector<std::unique_ptr<engine::Behaviour>> behaviours;
            behaviours.push_back(std::make_unique<UnderScreen>());
            return behaviours;
        };
        return config;
    }
    harness::Player player{config()};

    void SetUp() override {
        PubF::gMainBG_ChangeTime.clear();
        PubF::LoadPublicTexture();
        EffectF::clear();
        MsgBoxF::CloseAll();
        player.frames(2);
        clicks = 0;
    }
    void tap() {
        player.tap({960, 540});
        player.frames(3);
    }
    static void giveCredits(std::string_view text = "") {
        EffectF::Setup_NewItem(100, 5, 0, 3, 37, 1, 8, 0, -1, 1, 36, 2, text);
        EffectF::gNewItem_Status = 1;
    }
};

TEST_F(Effects, TakeEveryTapFirst) {
    tap();
    EXPECT_EQ(clicks, 1);
    giveCredits("one\nline");
    player.frames(3);
    EXPECT_TRUE(player.shows("\"oneline\""));
    MsgBoxF::Start_MsgBox("A question that came up meanwhile", 1);   // lies below the new items
    player.wait(1500);
    const engine::Vec2 close{1490, 277};      // the cross of the question
    player.tap(close);
    EXPECT_EQ(EffectF::gNewItem_Status, 0);
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    player.tap(close);                        // a double tap closes only what it was meant for
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    player.wait(400);
    player.tap(close);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    player.frames(3);
    EXPECT_EQ(clicks, 1);
    EffectF::Setup_NewHorse("Star", 17, 6, 3);
    EffectF::gNewHorse_Status = 1;
    player.frame();
    for (int i = 0; i < 5; ++i) tap();        // she hasn't been seen yet
    player.wait(1500);
    EXPECT_EQ(EffectF::gNewHorse_Status, 2);
    tap();
    player.wait(300);
    EXPECT_EQ(EffectF::gNewHorse_Status, 0);
    EXPECT_EQ(clicks, 1);
    EffectF::gNewHorse_Status = 1;            // by herself
    player.wait(9400);
    EXPECT_EQ(EffectF::gNewHorse_Status, 2);
    player.wait(200);
    tap();
    EXPECT_EQ(clicks, 2);
}

TEST_F(Effects, RunOneAfterAnother) {
    const struct { int flag, success, ms; } results[] = {{2, 0, 5000}, {1, 1, 5000}, {1, 2, 7000}};
    for (const auto& [flag, success, ms] : results) {
        giveCredits();
        EffectF::Setup_TrainingEffect(0, 0, flag, success, 0);
        EffectF::gTraining_Status = 1;
        player.wait(ms - 200);
        EXPECT_EQ(EffectF::gTraining_Status, 2);
        tap();                                  // closes nothing that can't be seen
        EXPECT_EQ(EffectF::gNewItem_Status, 1);
        player.wait(200);
        EXPECT_EQ(EffectF::gTraining_Status, 0);
        tap();                                  // the second half of a double tap: nobody has seen the items yet
        EXPECT_EQ(EffectF::gNewItem_Status, 2);
        player.wait(500);
        tap();
        EXPECT_FALSE(EffectF::running());
    }
    EffectF::Setup_TrainingEffect(0, 0, 1, 1, 1); // skipped
    EffectF::gTraining_Status = 1;
    player.frames(3);
    EXPECT_FALSE(EffectF::running());
}

TEST_F(Effects, NewItemsAreRealOnesAndMoveTheTutorialOn) {
    for (const auto& [step, next] : {std::pair(110, 1101), {3021, 30221}, {5, 5}}) {
        PubF::gNewUser = step;
        giveCredits();
        const int items[] = {0, 100, 0, 0, 0, 0, 36};
        for (int slot = 1; slot <= 6; ++slot) EXPECT_EQ(EffectF::gNewItem_Item[slot], items[slot]) << slot;
        player.wait(600);
        EXPECT_TRUE(player.shows("\"x 5\"") && player.shows("\"x 2\""));
        tap();
        EXPECT_EQ(PubF::gNewUser, next);
    }
    PubF::gNewUser = 0;
}

TEST_F(Effects, TheBackgroundStaysForAnHour) {
    const auto enterHub = [] { EffectF::Init_AllEffect(1, 1, 0); return PubF::gMainBGNo; };
    const int first = enterHub();
    for (int i = 0; i < 20; ++i) EXPECT_EQ(enterHub(), first);
    bool changed = false;
    for (int i = 0; i < 20; ++i) {
        PubF::gMainBG_ChangeTime = "2001/01/01 00:00:00";
        changed = changed || enterHub() != first;
    }
    EXPECT_TRUE(changed);
}

}  // namespace

TEST(EffectsWithoutPictures, TheHubStartsAllTheSame) {
    allowMistakes();
    harness::TemporaryFolder empty;
    engine::AppConfig config = Effects::config();
    config.assetFolder = empty.path();
    PubF::gMainBG_ChangeTime.clear();
    harness::Player player(config);
    player.frames(3);
    EXPECT_TRUE(player.running());
}
