// The title screen, the dialog boxes and the small panels, played as a player would: start, languages, names, recovery,
// settings, reset, screenshots and the introduction.
#include "engine/device.h"
#include "game/game.h"
#include "game/login.h"
#include "harness/harness.h"
#include "hub/requests.h"
#include "hub/setting.h"
#include "mistakes.h"
#include "net/process.h"
#include "programme/timetable.h"
#include "screen/capture.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "store/store.h"
#include "text/jockeys.h"
#include "text/txtf.h"

#include <chrono>
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace {

using engine::device::Language;

struct Title : testing::Test {
    harness::TemporaryFolder folder;
    std::optional<harness::Player> game;

    Title() {
        // Nobody answers at the port, so that a login ends with the question whether to try again.
        harness::writeSettings(folder, "system_host = 127.0.0.1\nsystem_ports = 1-1\n");
        engine::device::setLanguage(Language::Other, "English");
    }
    ~Title() override { game.reset(); }

    // The client from a fresh start on this device to the title's buttons.
    void open(int framesPerSecond = 60, int width = 1920) {
        game.reset();
        engine::AppConfig config = gameConfig(folder.path() + "/test.conf", folder.path() + "/data");
        config.width = width;
        game.emplace(config);
        game->setFrameRate(framesPerSecond);
        ASSERT_TRUE(game->waitFor([&] { return game->shows(startButton()); }));
        game->wait(500);
    }
    // A player who has logged in before.
    void saveAccount(std::int64_t id, const char* password) {
        PubF::gUserID = id;
        PubF::gPWD = password;
        SoundF::gBGMusic = SoundF::gSoundOpen = 1;
        SaveDataF::SaveSetting();
        SaveDataF::saveNow();
    }
    static std::string startButton() { return "Lang/btn_start" + PubF::gLangStr; }
    std::string savedField(int field) { return PubF::ArrayStr(SaveDataF::CheckNewSave(), field); }

    // A dialog box is up, has grown in, and says this.
    void expectNotice(std::string_view key) {
        game->wait(700);
        std::string text = TxtF::getMsg(key);
        ASSERT_FALSE(text.empty()) << key;
        EXPECT_EQ(MsgBoxF::gMessage, text);
        EXPECT_TRUE(game->shows("Pub/btn_close")) << key;
        game->tap("Pub/btn_close");
        EXPECT_FALSE(MsgBoxF::gShowMsgBox) << key;
    }
    void retype(std::string_view text) {
        game->key("end");
        for (int left = 20; left > 0; --left) game->key("backspace");
        game->type(text);
    }
    void chooseLanguage(int language) {
        game->wait(700);
        ASSERT_TRUE(game->tap("Lang/btn_language" + std::string(PubF::languageSuffixes[language])));
    }
    void goToHub() {
        PubF::gRestartTime = PubF::NowAddSec(86400);
        PubF::gDPY_GetData = MainScrF::gPopUpShop = true;        // it asks the servers for nothing, and opens nothing by itself
        PubF::gEventRacCount = RaceF::gRAICount;
        PubF::gEventRegion = PubF::gUserRegion;
        LoadingBoxF::GoScene("MainScr");
        ASSERT_TRUE(game->waitForScene("MainScr"));
        game->wait(300);
    }
};

struct Entry {
    int language;
    const char *typed, *refusal;   // nullptr: it is taken
};

}  // namespace

TEST_F(Title, ANewPlayerChoosesLanguageAndNameAndLogsIn) {
    const Entry entries[] = {
        {2, "", "UserName_Invalid_1"}, {2, "Anna/B", "UserName_Invalid_2"}, {2, "Al", "UserName_Invalid_3"},
        {2, "小明", "UserName_Invalid_6"}, {1, "一二三四五六", "UserName_Invalid_4"}, {3, "小", "UserName_Invalid_4"},
        {4, "あ", "UserName_Invalid_5"}, {5, "Ñandú", "UserName_Invalid_6"},
        {1, "小明", nullptr}, {2, "Anna", nullptr}, {4, "ゆきの", nullptr}, {2, "<b>Bo", nullptr},
    };
    for (const int rate : {30, 144}) {
        for (const Entry& entry : entries) {
            SCOPED_TRACE(entry.typed);
            open(rate);
            EXPECT_FALSE(game->shows("Login/id_bar"));
            game->tap(startButton());
            EXPECT_FALSE(NetProcessF::gNetProcessStart);
            chooseLanguage(entry.language);
            game->wait(700);
            game->tap(engine::Vec2{800, 680});
            retype(entry.typed);
            game->tap(*entry.typed ? "Pub/btn_tick_on" : "Pub/btn_tick_off");
            if (entry.refusal) {
                expectNotice(entry.refusal);
                EXPECT_TRUE(MsgBoxF::gShowInputBox);
                EXPECT_EQ(MsgBoxF::gInputBoxText[1], entry.typed);
            } else {
                EXPECT_TRUE(NetProcessF::gNetProcessStart || NetProcessF::gConnectRetry);   // there is no server
                EXPECT_EQ(NetProcessF::gConnectType, "U01");
                EXPECT_EQ(PubF::gUserName, PubF::asTyped(entry.typed));
                EXPECT_EQ(PubF::gLang, entry.language);
            }
        }
    }
}

TEST_F(Title, BlanksAroundANameArentPartOfIt) {
    open();
    game->tap(startButton());
    chooseLanguage(4);
    game->wait(700);
    const auto enter = [&](std::string_view name) {
        game->tap(engine::Vec2{800, 680});
        retype(name);
        game->tap("Pub/btn_tick_on");
    };
    enter(" \u3000 ");
    expectNotice("UserName_Invalid_1");
    enter("\u3000Anna Lee ");
    EXPECT_EQ(PubF::gUserName, "Anna Lee");
}

TEST_F(Title, ChineseNamesAreOfferedAndAlwaysValid) {
    open();
    game->tap(startButton());
    chooseLanguage(3);
    game->wait(700);
    std::string last;
    for (int i = 0; i < 30; ++i) {
        const std::string name = MsgBoxF::gInputBoxText[1];
        EXPECT_EQ(PubF::Len(name), 3) << name;
        EXPECT_NE(name, last);
        last = name;
        ASSERT_TRUE(game->tap("Pub/btn_random"));
    }
    game->tap("Pub/btn_tick_on");
    EXPECT_EQ(NetProcessF::gConnectType, "U01");
}

TEST_F(Title, EveryLanguageChangesPicturesTextsAndNames) {
    open();
    std::string lastText, lastName;
    for (const int language : {1, 3, 4, 5, 2}) {
        game->tap("Lang/btn_lang" + PubF::gLangStr);
        chooseLanguage(language);
        game->frames(3);
        EXPECT_EQ(PubF::gLangStr, PubF::languageSuffixes[language]);
        for (const char* button : {"Lang/btn_start", "Lang/btn_lang", "Lang/btn_account"})
            EXPECT_TRUE(game->shows(button + PubF::gLangStr)) << button;
        EXPECT_NE(TxtF::getMsg("Setting_Reset"), lastText);
        EXPECT_NE(JockeyF::gJOCName[1], lastName);
        lastText = TxtF::getMsg("Setting_Reset");
        lastName = language == 5 ? "" : JockeyF::gJOCName[1];   // Spanish and English share the names
        EXPECT_FALSE(MsgBoxF::gShowInputBox);                   // only the start button leads to the name
    }
}

TEST_F(Title, TheDevicesLanguageCountsUntilOneIsStored) {
    const struct {
        Language device;
        int language;
    } cases[] = {{Language::ChineseTraditional, 1}, {Language::Chinese, 3}, {Language::Japanese, 4},
                 {Language::Spanish, 2}};
    for (const auto& [device, language] : cases) {
        engine::device::setLanguage(device, "chosen");
        open();
        EXPECT_EQ(PubF::gLang, language);
    }
    for (const auto& [stored, language] : {std::pair{5, 5}, {6, 2}}) {   // a damaged record can't choose
        PubF::gLang = stored;
        saveAccount(123456789, "abcd1234");
        open();
        EXPECT_EQ(PubF::gLang, language);
    }
}

TEST_F(Title, AKnownPlayerLogsInAtOnceAndMayTryAgain) {
    open();
    saveAccount(123456789, "abcd1234");
    open();
    EXPECT_TRUE(game->shows("\"id : 123 456 789\""));
    game->tap(startButton());
    EXPECT_EQ(NetProcessF::gConnectType, "U01");
    EXPECT_EQ(PubF::gUserID, 123456789);
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    game->wait(700);
    game->tap("Pub/btn_blue1");                          // no
    game->frames(3);
    EXPECT_FALSE(NetProcessF::gNetProcessStart);
    game->tap(startButton());
    EXPECT_TRUE(NetProcessF::gNetProcessStart);
}

TEST_F(Title, RecoveryChecksTheIdAndThePassword) {
    open();
    const auto enter = [&](std::string_view id, std::string_view password) {
        game->tap(engine::Vec2{900, 465});
        retype(id);
        game->tap(engine::Vec2{900, 565});
        retype(password);
        game->tap(id.empty() || password.empty() ? "Pub/btn_tick_off" : "Pub/btn_tick_on");
    };
    game->tap("Lang/btn_account_eng");
    game->wait(700);
    enter("", "");
    expectNotice("User_IDError");
    for (const char* id : {"12345678", "1234567890"}) {
        enter(id, "abcd1234");
        expectNotice("User_IDError");
    }
    enter("123456789", "abc_1234");
    expectNotice("User_InputPasswordError");
    EXPECT_FALSE(NetProcessF::gNetProcessStart);
    enter("123 456\u3000789", "abcd1234");               // in groups, as the profile shows it
    EXPECT_EQ(NetProcessF::gConnectType, "U02");
    EXPECT_EQ(LoginScrF::gRecoverUserID, "123456789");
    EXPECT_EQ(LoginScrF::gRecoverUserPWD, "abcd1234");
}

// The second tap of a hasty player falls on the notice that the first one has opened.
TEST_F(Title, ADoubleTapDoesntAnswerUnseen) {
    open();
    game->tap("Lang/btn_account_eng");
    game->wait(700);
    const engine::Vec2 tick{1300, 750};
    game->tap(tick);
    game->tap(tick);
    game->wait(700);
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    game->tap(tick);                                     // nor once it has grown over the button
    expectNotice("User_IDError");
    EXPECT_TRUE(MsgBoxF::gShowInputBox);
}

TEST_F(Title, ADamagedAccountCanBeDeletedAfterAQuestion) {
    open();
    saveAccount(123456789, "abcd1234");
    open();
    LoginScrF::gConfirmDeleteReady = true;               // as a login reply leaves it
    game->wait(800);
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Setting_SelectReset"));
    game->tap("Pub/btn_yellow1");
    expectNotice("Setting_DeleteAllSuccess");
    EXPECT_FALSE(game->shows("Login/id_bar"));
    open();                                              // and it is gone from the disk
    EXPECT_EQ(savedField(SaveDataF::MemberId), "");
}

TEST_F(Title, SettingsAreKeptAndTheResetAsksTwice) {
    open();
    saveAccount(123456789, "abcd1234");
    open();
    goToHub();
    SettingF::Start_Setting();
    game->wait(700);
    game->tap("Setting/btn_on_active");                  // already on
    EXPECT_FALSE(SaveDataF::gNeedSaveData);
    game->tap("Setting/btn_off_passive");                // the last one drawn: the sounds
    EXPECT_EQ(SoundF::gSoundOpen, 0);
    EXPECT_EQ(savedField(SaveDataF::Sounds), "0");
    EXPECT_EQ(savedField(SaveDataF::Music), "1");

    const auto answer = [&](std::string_view key, const char* button) {
        game->wait(700);
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key));
        game->tap(button);
        game->frames(3);
    };
    game->tap("Lang/btn_reset_eng");
    answer("Setting_Reset", "Pub/btn_yellow1");
    game->wait(350);
    game->tap(engine::Vec2{1000, 770}, 12);              // the second half of a slow double tap, before one could read it
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    answer("Setting_ConfirmReset", "Pub/btn_blue1");
    EXPECT_EQ(savedField(SaveDataF::MemberId), "123456789");
    game->tap("Lang/btn_reset_eng");
    answer("Setting_Reset", "Pub/btn_yellow1");
    answer("Setting_ConfirmReset", "Pub/btn_yellow1");
    EXPECT_EQ(savedField(SaveDataF::MemberId), "");
    ASSERT_TRUE(game->waitForScene("LoginScr"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows(startButton()); }));
    EXPECT_FALSE(game->shows("Pub/popup_bank"));
    EXPECT_FALSE(game->shows("Login/id_bar"));
    EXPECT_EQ(LoadingBoxF::CurShowBox(), "");
}

TEST_F(Title, AScreenshotIsTakenShownAndShared) {
    open(60, 2560);
    goToHub();
    CaptureScrF::Start_CaptureScr(1);
    EXPECT_FALSE(game->shows("Pub/btn_share"));
    for (int i = 0; i < 450 && !game->shows("Pub/btn_share"); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));   // workers write and read the picture
        game->frame();
    }
    ASSERT_TRUE(game->shows("Pub/btn_share"));
    engine::Texture picture;
    engine::device::readPicture("TempScrShot.png", [&](engine::Texture read) { picture = std::move(read); });
    ASSERT_TRUE(game->waitFor([&] { return bool(picture); }));
    EXPECT_EQ(picture.width(), 2160);                                 // the scene as it shows between the side bars
    EXPECT_EQ(engine::sceneArea(), PubF::gScreenRect);
    game->tap("Pub/btn_share");
    EXPECT_TRUE(CaptureScrF::gShowCaptureScr);
    game->tap("Pub/btn_close");
    EXPECT_FALSE(CaptureScrF::gShowCaptureScr);
    EXPECT_EQ(CaptureScrF::gCapScreenStatus, 0);
}

TEST_F(Title, TheIntroductionLeadsToTheHubByItselfOrSkipped) {
    for (const bool skipped : {false, true}) {
        open();
        LoadingBoxF::GoScene("PlayVideo");
        ASSERT_TRUE(game->waitForScene("PlayVideo"));
        game->wait(500);
        EXPECT_EQ(engine::sceneName(), "PlayVideo");
        EXPECT_TRUE(engine::mainCamera().child("Title Card").active());
        if (skipped) game->tap("Running/btn_skip");
        ASSERT_TRUE(game->waitFor([] { return LoadingBoxF::gShowLoadingBox; }, skipped ? 100 : 10000));
        EXPECT_FALSE(engine::mainCamera().child("Title Card").active()) << "it would show behind the veil";
        ASSERT_TRUE(game->waitForScene("MainScr", 4000));
        game->wait(500);
        EXPECT_EQ(LoadingBoxF::gLoadingSceneArr, std::vector<std::string>{"MainScr"});
        EXPECT_FALSE(LoadingBoxF::gShowLoadingBox);
    }
}

// Every box and panel: nothing can be pressed while it grows in, then some control closes it, each time anew.
TEST_F(Title, EveryBoxGrowsInAndCanBeClosed) {
    using namespace MsgBoxF;
    std::vector<std::pair<std::string, std::function<void()>>> boxes{
        {"settings", SettingF::Start_Setting},
        {"confirm box", [] { Start_ConfirmBox("Really?", ""); }},
        {"gifts", [] { Start_GiftBox("1~5~26~3~100~50~"); }},
        {"price", [] { Start_MsgBox("Which price?", 3, 3, 50, 22, 10); }},
        {"price or not", [] { Start_MsgBox("Pay?", 3, 2, 0, 7, 5); }},
        {"links", [] { Start_MsgBox("Coming soon", 3, 11, 0, 13, 0); }},
        {"tall text", [] { Start_MsgBox(std::string(300, '\n') + "end", 1); }},
    };
    for (const int mode : {0, 1, 2, 3, 5, 6, 7, 13}) {
        boxes.emplace_back("message " + std::to_string(mode), [=] { Start_MsgBox("Hello there", mode, -1); });
    }
    for (int mode = 1; mode <= 17; ++mode) {
        boxes.emplace_back("input " + std::to_string(mode), [=] { Start_InputBox(mode, "123456789", "Anna", ""); });
    }
    const auto way = [&]() -> std::string {
        for (const char* button : {"Pub/btn_close", "Pub/btn_tick_close"}) {
            if (game->shows(button)) return button;
        }
        return "";
    };
    for (const int rate : {30, 144}) {
        open(rate);
        goToHub();
        for (int again = 0; again < 2; ++again) {
            for (const auto& [name, openBox] : boxes) {
                SCOPED_TRACE(name);
                openBox();
                game->wait(300);
                EXPECT_TRUE(PubF::gSystemProcessing);
                EXPECT_EQ(way(), "");
                game->wait(400);
                // Dialogues and gifts close by a tap anywhere; the first one shows a dialogue's whole text.
                for (int taps = 0; taps < 2 && PubF::gSystemProcessing; ++taps) {
                    if (const std::string button = way(); !button.empty()) game->tap(button);
                    else game->tap(engine::Vec2{960, 400});
                }
                ASSERT_FALSE(PubF::gSystemProcessing) << NetProcessF::gConnectType << " " << gMessage << game->list();
                EXPECT_EQ(LoadingBoxF::CurShowBox(), "");
            }
        }
    }
}

TEST_F(Title, BoxesKeepTheirTime) {
    for (const int rate : {30, 144}) {
        open(rate);
        goToHub();
        MsgBoxF::Start_SmallMsgBox("Two\nlines");
        game->wait(3300);
        EXPECT_TRUE(MsgBoxF::gShowSmallMsgBox);
        EXPECT_TRUE(game->shows("\"Twolines\""));
        game->wait(400);
        EXPECT_FALSE(MsgBoxF::gShowSmallMsgBox);

        // One character every 150 ms, a coloured run at once, and all of it with a tap.
        MsgBoxF::Start_MsgBox("abc<color=red>defghi</color>jklmnopqrstuvwxyz", 6, -1);
        game->wait(150 * 9);
        EXPECT_TRUE(game->shows("\"abcdefghijklm\"") || game->shows("\"abcdefghijklmn\"")) << game->list();
        EXPECT_FALSE(game->shows("\"abcdefghijklmnop\""));
        game->tap(engine::Vec2{960, 400});
        EXPECT_TRUE(game->shows("\"abcdefghijklmnopqrstuvwxyz\""));
        MsgBoxF::CloseAll();
    }
}

// What doesn't fit into the box at once waits for a tap in between, so that nothing goes out of sight.
TEST_F(Title, ALongDialogueComesInPages) {
    open();
    goToHub();
    const engine::Vec2 anywhere{960, 400};
    constexpr float boxTop = 764;
    MsgBoxF::Start_MsgBox("First\n2\n3\n4\n5\n6\n7\n8\nLast", 6, -1);
    game->wait(700);
    game->tap(anywhere);
    EXPECT_GE(game->find("\"First\"")->rect.y, boxTop);
    EXPECT_FALSE(game->shows("\"Last\""));
    game->tap(anywhere);
    game->frames(2);
    EXPECT_FALSE(game->shows("\"First\""));
    game->tap(anywhere);
    EXPECT_GE(game->find("\"Last\"")->rect.y, boxTop);
    game->tap(anywhere);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
}

TEST_F(Title, ANoticeBelowAPanelOpenedLaterStillTakesItsTap) {
    open();
    goToHub();
    MsgBoxF::Start_MsgBox("First", 1);
    SettingF::Start_Setting();
    game->wait(700);
    game->tap("Pub/btn_close");
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    EXPECT_TRUE(SettingF::gShowSetting);
    game->wait(400);
    game->tap("Pub/btn_close");
    EXPECT_FALSE(SettingF::gShowSetting);
}

TEST_F(Title, AnExtraButtonWithoutAPriceCancels) {
    open();
    goToHub();
    for (const int type : {2, 22}) {
        for (const auto& [button, result] : {std::pair("Pub/btn_blue1", 0), {"Pub/btn_yellow1", 2}}) {
            int answer = -1;
            MsgBoxF::Start_MsgBox("Pay?", 3, type, 0, type, 5);
            MsgBoxF::whenAnswered([&](int pressed) { answer = pressed; });
            game->wait(700);
            game->tap(button);
            EXPECT_EQ(answer, result) << type;
        }
    }
}

TEST_F(Title, ALeadersPaymentTakesNothingFromTheMember) {
    allowMistakes();
    using namespace UserGroupF;
    open();
    goToHub();
    gGroupInfo_Gold = gGroupInfo_Credits = 100;
    askForPayment();
    MsgBoxF::gInputBoxText = {"", "-5", "0", "10"};
    game->wait(700);
    game->tap("Pub/btn_tick_on");
    EXPECT_EQ(NetProcessF::gConnectType, "N12");
    EXPECT_EQ(gGroupLeaderPaidMember_Gold, 0);
    EXPECT_EQ(gGroupLeaderPaidMember_Credits, 10);
}

TEST_F(Title, AMissingSceneLeadsBackToTheHub) {
    allowMistakes();
    open();
    goToHub();
    LoadingBoxF::GoScene("Nowhere");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    expectNotice("Sys_SystemError");
    EXPECT_EQ(engine::sceneName(), "MainScr");
    EXPECT_FALSE(PubF::gSystemProcessing);
}

// Whatever was open or running when the game is sent back to its title, the player can start again.
TEST_F(Title, AForcedReturnLeavesNothingBehind) {
    open();
    saveAccount(123456789, "abcd1234");
    goToHub();
    SettingF::Start_Setting();
    CaptureScrF::Start_CaptureScr(1);
    MsgBoxF::Start_InputBox(14, "", "", "");
    MsgBoxF::ask("A question", [] { FAIL() << "nobody has answered"; });
    EffectF::Setup_NewItem(100, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, "");
    EffectF::gNewItem_Status = 1;
    game->wait(500);
    LoadingBoxF::BackScene(0);
    ASSERT_TRUE(game->waitForScene("LoginScr"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows(startButton()); }));
    game->wait(500);
    EXPECT_FALSE(PubF::gSystemProcessing);
    EXPECT_EQ(CaptureScrF::gCapScreenStatus, 0);
    EXPECT_FALSE(game->shows("Pub/PT_Dark_BG"));
    game->tap(startButton());
    EXPECT_EQ(NetProcessF::gConnectType, "U01");
}

// What is on the disk while the game still runs is all that a crash leaves.
TEST_F(Title, ACrashAfterAPauseOrAResetFindsWhatThePlayerSaw) {
    const auto savedIdAfterACrash = [&] {
        const std::string data = folder.path() + "/data", crashed = folder.path() + "/crashed";
        std::filesystem::remove_all(crashed);
        std::filesystem::copy(data, crashed, std::filesystem::copy_options::recursive);
        game.reset();
        std::filesystem::remove_all(data);
        std::filesystem::rename(crashed, data);
        open();
        return savedField(SaveDataF::MemberId);
    };
    open();
    PubF::gUserID = 123456789;
    PubF::gPWD = "abcd1234";
    SaveDataF::SaveSetting();
    SaveDataF::gNeedSaveData = true;
    game->wait(2000);                                    // the title never saves by itself
    engine::pauseApp(true);
    EXPECT_EQ(savedIdAfterACrash(), "123456789");
    SaveDataF::DeleteAll();
    EXPECT_EQ(savedIdAfterACrash(), "");
}
