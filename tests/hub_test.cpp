// The hub and the stable, played by taps against the local server.
#include "engine/audio.h"
#include "engine/clock.h"
#include "gui/textures.h"
#include "hub/event_links.h"
#include "hub/home.h"
#include "hub/hub.h"
#include "hub/offer.h"
#include "hub/requests.h"
#include "hub/setting.h"
#include "hub/training.h"
#include "in_hub.h"
#include "programme/timetable.h"
#include "records/rankings.h"
#include "screen/dialogs.h"
#include "screen/links.h"
#include "screen/panels.h"
#include "screen/sound.h"
#include "screen/widgets/race.h"
#include "shop/packages.h"
#include "shop/panels.h"
#include "stable/list.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "store/bets.h"
#include "text/txtf.h"

#include <algorithm>
#include <map>

using namespace PubF;
using MainScrF::gSelectHorseNo;

namespace {

struct Hub : InHub {
    Hub() {
        MainScrF::gShowOtherFunc = false;
        EXPECT_TRUE(game->waitFor([] { return gDPY_GetData && !gSystemProcessing; }));   // the events have come
        game->wait(700);
        requests();
    }

    void home() {
        ClearSystemProcess();
        MainScrF::gMainScreen = 0;
        LoadingBoxF::GoMainScene();
        game->wait(300);
        ASSERT_TRUE(inHub());
        game->wait(1500);
    }
    void enterStable() {
        ASSERT_TRUE(game->tap("Lang/btn_stable1_eng"));
        game->wait(1200);
        ASSERT_EQ(MainScrF::gMainScreen, 1);
    }
    bool tapAndWait(std::string_view what) {
        if (!game->tap(what)) return false;
        game->frames(3);
        return game->waitFor([] { return !NetProcessF::gNetProcessStart; });
    }
    testing::AssertionResult comesTo(std::string_view scene, std::string_view box) {
        if (game->waitFor([&] { return LoadingBoxF::getCurScene() == scene && LoadingBoxF::CurShowBox() == box; }))
            return testing::AssertionSuccess();
        return testing::AssertionFailure() << "it leads to " << LoadingBoxF::getCurScene() << " " << LoadingBoxF::CurShowBox();
    }
    std::string sent() {                                // the codes since the last call
        std::string list;
        for (const std::string& code : codes()) list += code + " ";
        return list;
    }
};

// What can change by training, for every Lumar by id.
std::map<std::int64_t, std::string> roster() {
    std::map<std::int64_t, std::string> lumars;
    for (int row = 1; row < gHORID.size(); ++row) {
        std::string& text = lumars[gHORID[row]];
        for (const int value : rosterAbilities(row)) text += CStr(value) + " ";
        text += CStr(gHORLevel[row]) + " " + CStr(gHORTrainTime2[row]) + " " + gHORTrainList[row];
    }
    return lumars;
}

TEST_F(Hub, EveryControlLeadsSomewhere) {
    // What a tap on each brings: a scene, or a panel by its name.
    struct Expected {
        const char* control;
        const char* scene;
        const char* box = "";
    };
    const Expected all[] = {
        {"Lang/btn_training_eng", "MainScr", "HorseList"},
        {"Lang/btn_workshop_eng", "Bag"},
        {"Lang/btn_recruit_eng", "BuyHorse"},
        {"Lang/btn_shop_eng", "MainScr", "NewShop"},
        {"Lang/Ad_banner1_eng", "MainScr", "NewShop"},
        {"Lang/btn_racecourse_eng", "RaceList"},
        {"Main/icon_ranking", "Record"},
        {"Main/icon_welfare", "MainScr", "DailyGift"},
        {"Chat/btn_chat", "MainScr", "Chat"},
        {"Main/icon_mailbox", "Mail"},
        {"Main/btn_catalog", "MainScr", "Setting"},
        {"Main/icon_owner", "UserInfo"},
    };
    for (const Expected& row : all) {
        SCOPED_TRACE(row.control);
        home();
        if (!game->shows(row.control)) {
            ASSERT_TRUE(game->tap("Main/icon_Other"));
            game->wait(800);
        }
        ASSERT_TRUE(game->tap(row.control));
        EXPECT_TRUE(comesTo(row.scene, row.box));
    }
    home();
    sent();
    ASSERT_TRUE(tapAndWait("Main/icon_task"));
    EXPECT_EQ(sent(), "U22 ");
    home();
    game->wait(61'000);                                 // the second banner
    ASSERT_TRUE(game->tap("Lang/Ad_banner2_eng"));
    EXPECT_EQ(engine::services::lastLink(), "fb://page/" + LangF::gFacebookAppLink);
    home();
    game->tap(engine::Vec2{900, 500});                  // on nothing: she answers
    game->frames(3);
    EXPECT_EQ(MsgBoxF::gMsgBoxMode, MsgBoxF::MsgBox::Bubble);
}

TEST_F(Hub, EveryControlOfTheStableLeadsSomewhere) {
    struct Expected {
        const char* control;
        int screen;
        const char* scene = "MainScr";
        const char* box = "";
    };
    const Expected all[] = {
        {"Lang/btn_results_off_eng", 4},
        {"Lang/btn_inheritance_off_eng", 3},
        {"Lang/btn_clothing_off_eng", 1, "JockeyCloth"},
        {"Lang/btn_competition1_eng", 1, "RaceList"},
        {"Pub/btn_details", 1, "MainScr", "GirlDetail"},
        {"Pub/horse_sequence_panel", 1, "MainScr", "HorseList"},
        {"Pub/btn_back", 0},
    };
    for (const Expected& row : all) {
        SCOPED_TRACE(row.control);
        home();
        enterStable();
        ASSERT_TRUE(tapAndWait(row.control));
        EXPECT_TRUE(comesTo(row.scene, row.box));
        EXPECT_EQ(MainScrF::gMainScreen, row.screen);
    }
}

// Sub-screens that nothing draws, boards of any size, and a career without a race allowed.
TEST_F(Hub, OddValuesFromTheServersDoNoHarm) {
    for (const int screen : {2, 6, 16, 20, -1}) {
        MainScrF::gMainScreen = screen;
        game->frames(2);
        EXPECT_EQ(MainScrF::gMainScreen, 0);
        EXPECT_TRUE(game->shows("Lang/btn_stable1_eng"));
    }
    enterStable();
    const int row = gSelectHorseNo;
    const struct {
        std::size_t cells;
        float end;                                      // of the first cell: the next one follows at once
    } boards[] = {{0, 880}, {1, 1600}, {9, 880}, {25, 740}, {49, 680}, {400, 680}};
    for (const auto& [cells, end] : boards) {
        SCOPED_TRACE(cells);
        gHORTrainList[row].assign(cells, '1');
        gHORLockTrain[row].clear();
        gHORNoofLockTrain[row] = 0;
        game->wait(400);
        game->tap(engine::Vec2{end, 270});
        game->frames(2);
        EXPECT_EQ(gHORNoofLockTrain[row], cells > 0);
    }
    gHORAgeCount[row] = 0;
    for (const int races : {0, 3}) {
        gHORNoofRace[row] = races;
        MainScrF::Start_GirlDetail(MainScrF::Detail::Training);
        game->wait(700);
        EXPECT_TRUE(game->shows(races ? "Pub/progress_3" : "Pub/progress_0"));
        game->tap(engine::Vec2{1630, 145});             // far beside the cross: the sheet's whole corner closes it
        game->frames(3);
        EXPECT_FALSE(MainScrF::gShowGirlDetail);
    }
}

TEST_F(Hub, ControlsDontCoverEachOther) {
    const auto check = [&](std::initializer_list<std::string_view> controls) {
        std::vector<std::pair<std::string_view, engine::Rect>> shown;
        for (const std::string_view control : controls) {
            const engine::DrawItem* item = game->find(control);
            if (!item && control == "Lang/Ad_banner1_eng") item = game->find("Lang/Ad_banner2_eng");   // they take turns
            ASSERT_TRUE(item) << control;
            // Of the banner only the lower part takes taps.
            shown.emplace_back(control, control.starts_with("Lang/Ad_") ? engine::Rect{0, 882, 570, 198} : item->rect);
        }
        for (std::size_t a = 0; a < shown.size(); ++a) {
            for (std::size_t b = a + 1; b < shown.size(); ++b) {
                const engine::Rect &p = shown[a].second, &q = shown[b].second;
                EXPECT_FALSE(p.x < q.xMax() && q.x < p.xMax() && p.y < q.yMax() && q.y < p.yMax())
                    << shown[a].first << " and " << shown[b].first;
            }
        }
    };
    check({"Lang/btn_training_eng", "Lang/btn_stable1_eng", "Lang/btn_workshop_eng", "Lang/btn_recruit_eng", "Lang/btn_shop_eng",
           "Lang/btn_racecourse_eng", "Main/icon_task", "Shop/icon_sale0", "Main/icon_ranking", "Main/icon_welfare",
           "Main/icon_Other", "Lang/Ad_banner1_eng", "Chat/btn_chat"});
    game->tap("Main/icon_Other");
    game->wait(900);
    check({"Main/icon_Other", "Main/icon_mailbox", "Main/icon_owner", "Main/btn_catalog", "Main/btn_rewind", "Main/icon_welfare",
           "Lang/Ad_banner1_eng"});
    game->tap("Main/btn_rewind");
    game->wait(300);
    // Where the bar's buttons were, there is nothing to tap on but her.
    game->tap(engine::Vec2{455, 780});
    game->frames(3);
    EXPECT_EQ(MsgBoxF::gMsgBoxMode, MsgBoxF::MsgBox::Bubble);
    game->tap(engine::Vec2{455, 780});                  // the second half of a double tap leaves what she says
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    game->wait(400);
    game->tap(engine::Vec2{455, 780});
    game->wait(300);

    enterStable();
    check({"Pub/btn_back", "Lang/btn_cultivation_on_eng", "Lang/btn_clothing_off_eng", "Lang/btn_inheritance_off_eng",
           "Lang/btn_results_off_eng", "Pub/horse_sequence_panel", "Lang/btn_refresh_eng", "Lang/btn_competition1_eng",
           "Training/btn_gym1", "Training/btn_gym5", "Pub/btn_details"});
    game->tap("Lang/btn_inheritance_off_eng");
    game->wait(900);
    check({"Pub/btn_back", "Pub/horse_sequence_panel", "Pub/btn_details", "HorseList/itemicon_bg", "Pub/btn_upgrade"});
    game->tap("Lang/btn_results_off_eng");
    game->wait(900);
    check({"Pub/btn_back", "Lang/btn_multimode_eng", "Lang/btn_singlemode_eng", "Lang/btn_trophy_eng", "Lang/btn_recentrecords_eng",
           "Pub/horse_sequence_panel"});
    sent();
    game->tap(engine::Vec2{1360, 980});                 // the training button was here
    game->wait(300);
    EXPECT_EQ(sent(), "");
}

// On the way to it, or on the mailbox itself.
TEST_F(Hub, NewMailHasOneDot) {
    const auto dots = [] {
        std::vector<engine::Vec2> places;
        for (const engine::DrawItem& item : engine::drawList().items)
            if (engine::drawList().pathOf(item) == "Pub/dot_red") places.push_back({item.rect.x, item.rect.y});
        return places;
    };
    gUserEventValueGet = 0;
    gUserLoginGiftStr = "1111111";
    gNewGift = 1;
    game->frames(2);
    EXPECT_EQ(dots(), (std::vector<engine::Vec2>{{25, 726}}));
    ASSERT_TRUE(game->tap("Main/icon_Other"));
    game->wait(900);
    EXPECT_EQ(dots(), (std::vector<engine::Vec2>{{160, 736}}));
}

// Every second Lumar is trained, found by the arrows: the server knows the same of all of them.
TEST_F(Hub, TrainingIsTheServersAndTheRightLumars) {
    enterStable();
    while (MainScrF::gTrainHorseNo > 1) {
        game->tap(engine::Vec2{1692, 300});
        game->frames(3);
    }
    const auto before = roster();
    std::vector<std::int64_t> trained;
    int trainings = 0;
    for (bool second = false;; second = !second) {
        if (second) {
            trained.push_back(gHORID[gSelectHorseNo]);
            for (const char* button : {"Training/btn_gym1", "Training/btn_gym5", "Training/btn_gym1", "Training/btn_gym1",
                                       "Training/btn_gym5"}) {
                const std::int64_t credits = gCredits;
                ASSERT_TRUE(tapAndWait(button));
                trainings += gCredits < credits;
                game->wait(200);                                // else it would be a double tap
                ASSERT_TRUE(game->waitFor([] { return !busy(); })) << "the notice of too few free slots stays";
            }
        }
        if (MainScrF::gTrainHorseNo == MainScrF::gNoofTrainHorse) break;
        game->tap(engine::Vec2{1890, 300});
        game->frames(3);
    }
    EXPECT_GE(trainings, 50);
    const auto after = roster();
    for (const auto& [id, values] : after) {
        EXPECT_EQ(values != before.at(id), std::ranges::find(trained, id) != trained.end()) << id;
    }
    EXPECT_EQ(bookings(" training\n"), trainings);
    EXPECT_EQ(bookings("= " + CStr(gCredits) + " training\n"), 1);

    const std::int64_t credits = gCredits;
    openAgain();
    EXPECT_EQ(gCredits, credits);
    EXPECT_EQ(roster(), after);
}

TEST_F(Hub, WhatATrainingHasBroughtFloatsUpSideBySide) {
    enterStable();
    MainScrF::gOldTrain_Abilities = rosterAbilities(gSelectHorseNo);
    for (int& ability : MainScrF::gOldTrain_Abilities) ability -= 14;
    MainScrF::gOldTrain_TrainTime2 = gHORTrainTime2[gSelectHorseNo] - 15;
    for (int change = MainScrF::SpeedChange; change <= MainScrF::ConditionChange; ++change) MainScrF::showChange(change);
    for (int frame = 0; frame < 110; ++frame) {
        game->frame();
        float end = 0;
        int characters = 0;
        for (const engine::DrawItem& item : engine::drawList().items) {
            if (!engine::drawList().pathOf(item).starts_with("Pub/num")) continue;
            ++characters;
            ASSERT_GE(item.rect.x, end - 0.5f) << frame;
            end = item.rect.xMax();
        }
        ASSERT_EQ(characters, 6 * 3) << frame;
    }
}

TEST_F(Hub, TheStableSaysWhatItHasNothingFor) {
    const int row = gSelectHorseNo;
    for (auto* ability : {&gHORSpeedPer, &gHORPower, &gHORStarting, &gHORHeart, &gHORTurnRound}) (*ability)[row] = 5000;
    MainScrF::Start_GirlDetail(MainScrF::Detail::Training);
    game->wait(700);
    EXPECT_TRUE(game->shows('"' + TxtF::Training_Hint + '"')) << "also without any";
    ASSERT_TRUE(game->tap("Pub/btn_close"));
    game->wait(700);
    for (int each = 1; each < gHORID.size(); ++each) gHORGradePer[each] = 4;   // nobody who can train
    enterStable();
    EXPECT_TRUE(game->shows('"' + TxtF::getMsg("List_Nobody") + '"'));
}

TEST_F(Hub, AnAdvancementWithoutItsItemOffersItInSilence) {
    enterStable();
    ASSERT_TRUE(game->tap("Lang/btn_inheritance_off_eng"));
    game->wait(900);
    gUserItem[6] = 0;
    SoundF::playEffect(SoundF::AudClose);
    ASSERT_TRUE(game->tap("Pub/btn_upgrade"));
    game->frames(3);
    EXPECT_EQ(LoadingBoxF::CurShowBox(), "BuyItem");
    EXPECT_EQ(engine::lastPlayedClip(), "AudClose");
}

TEST_F(Hub, TheSoundsSwitchIsHeardWhenItIsOn) {
    ASSERT_TRUE(game->tap("Main/icon_Other"));
    game->wait(800);
    ASSERT_TRUE(game->tap("Main/btn_catalog"));
    game->wait(800);
    const std::string before(engine::lastPlayedClip());
    game->tap(engine::Vec2{1250, 510});                              // off
    game->frames(3);
    EXPECT_EQ(SoundF::gSoundOpen, 0);
    EXPECT_EQ(engine::lastPlayedClip(), before);
    game->tap(engine::Vec2{1120, 510});
    game->frames(3);
    EXPECT_EQ(SoundF::gSoundOpen, 1);
    EXPECT_EQ(engine::lastPlayedClip(), "AudClick");
}

// Another Lumar chosen in the list is shown where the list was opened.
TEST_F(Hub, TheListLeadsBackToItsScreen) {
    enterStable();
    for (const int screen : {4, 1}) {
        if (screen == 4) game->tap("Lang/btn_results_off_eng");
        game->wait(1200);
        ASSERT_EQ(MainScrF::gMainScreen, screen);
        game->tap(engine::Vec2{1790, 300});
        game->wait(1200);
        ASSERT_EQ(LoadingBoxF::CurShowBox(), "HorseList");
        const int before = gSelectHorseNo;
        game->tap(engine::Vec2{before == 1 ? 700.f : 350.f, 450});
        game->wait(1200);
        EXPECT_NE(gSelectHorseNo, before) << game->list();
        EXPECT_EQ(MainScrF::gMainScreen, screen);
        game->tap("Lang/btn_cultivation_off_eng");
    }
    ASSERT_TRUE(game->tap("Pub/btn_back"));
    game->wait(1200);
    EXPECT_EQ(LoadingBoxF::CurShowBox(), "") << "the stable was entered without it";
}

// From a question to what came of it, however late the reply is, and then back to the full light: once, not by turns.
TEST_F(Hub, TheScreenNeverBlinksBehindNotices) {
    const auto veil = [&] {
        float all = 0;
        for (const engine::DrawItem& item : engine::drawList().items)
            if (engine::drawList().pathOf(item) == "Pub/PT_Dark_BG" && item.rect == gScreenRect) all += item.color.a;
        return all;
    };
    for (const auto& [delay, overPanel] : {std::pair{"1", false}, {"300", false}, {"1500", false}, {"300", true}}) {
        SCOPED_TRACE(delay);
        if (overPanel) SettingF::Start_Setting();
        game->wait(700);
        const float before = veil();
        ASSERT_EQ(before, overPanel ? 1 : 0);
        server.command("H04 delay " + std::string(delay) + " times 1");
        MsgBoxF::ask("A question", [] { NetProcessF::raise("H04"); });
        game->wait(700);
        ASSERT_TRUE(game->tap("Pub/btn_yellow1"));
        for (; MsgBoxF::gMessage == "A question"; game->frame()) ASSERT_EQ(veil(), before + 1);
        for (int passes = 0; passes < 60; ++passes, game->frame()) ASSERT_EQ(veil(), before + 1);
        ASSERT_TRUE(game->tap("Pub/btn_close"));
        int passes = 0;
        for (float last = veil(); last > before; ++passes) {
            game->frame();
            ASSERT_LE(veil(), last);
            last = veil();
        }
        EXPECT_LT(passes, 15);
    }
}

// Only the stable opens the list again, and only where the list has led there.
TEST_F(Hub, BackLeadsToWhereThePlayerCameFrom) {
    const auto choose = [&] {
        game->wait(1200);
        ASSERT_EQ(LoadingBoxF::CurShowBox(), "HorseList");
        game->tap(engine::Vec2{gSelectHorseNo == 1 ? 700.f : 350.f, 450});
        game->wait(1200);
        ASSERT_EQ(LoadingBoxF::CurShowBox(), "");
    };
    for (const char* control : {"Lang/btn_racecourse_eng", "Lang/btn_competition_eng"}) ASSERT_TRUE(tap(control));
    game->wait(1200);
    game->tap(engine::Vec2{1790, 150});
    choose();
    ASSERT_TRUE(tap("Pub/btn_back"));
    EXPECT_TRUE(comesTo("MainScr", ""));
    EXPECT_EQ(MainScrF::gMainScreen, 0);

    game->wait(1500);
    for (int taps = 0; taps < 2; ++taps) game->tap(engine::Vec2{1300, 280});   // as on a desktop: nobody is chosen unseen
    choose();
    EXPECT_EQ(MainScrF::gMainScreen, 1);
    game->tap(engine::Vec2{1790, 300});                // a look at the stable's own list changes nothing
    for (int views = 0; views < 2; ++views) {
        game->wait(1200);
        EXPECT_EQ(LoadingBoxF::CurShowBox(), views == 0 ? "HorseList" : "");
        ASSERT_TRUE(game->tap("Pub/btn_back"));
    }
    game->wait(300);
    EXPECT_FALSE(game->shows("Pub/icon_update4")) << "nobody asks here who can be trained";
    choose();
    for (const char* control : {"Lang/btn_competition1_eng", "Pub/btn_home"}) ASSERT_TRUE(tap(control));
    EXPECT_TRUE(comesTo("MainScr", ""));
    game->wait(1500);
    enterStable();
    ASSERT_TRUE(tap("Pub/btn_back"));
    game->wait(1200);
    EXPECT_EQ(LoadingBoxF::CurShowBox(), "");
}

// What a Lumar did in another season is none of this one's, whose points are those of the rankings.
TEST_F(Hub, TheListTellsWhatEachLumarDidThisSeason) {
    const auto ran = [&] {                              // the figures that aren't all 0
        HorseListF::Start_HorseList(HorseListF::ForRecords);
        game->wait(1200);
        std::string figures;
        std::istringstream drawn(game->list());
        for (std::string line; std::getline(drawn, line);) {
            if (!line.starts_with("\"(") || line.starts_with("\"(0)  0-0-0-0\"")) continue;
            figures += line.substr(0, line.find(')') + 1);
        }
        return figures;
    };
    EXPECT_EQ(ran(), "");
    if (RaceF::gRAIRacNo < 5) passTime(3600);           // else the last races belong to the season before
    server.command("wins 3");
    openAgain();
    HorseListF::showRegion(gHORRegion[MainScrF::rosterRow(gUserID * 100'000 + 1)]);
    const std::string figures = ran();
    ASSERT_TRUE(run("D11"));
    const int own = ChatF::rankingTopHorseCur.ownRow;
    ASSERT_GT(own, 0);
    EXPECT_EQ(figures, "\"(" + CStr(ChatF::gRecordTopHorseCur_Point[own]) + ")");
    passTime(4 * 3600);
    EXPECT_EQ(ran(), "");
}

TEST_F(Hub, ATrainingIsPaidOnceWhateverHappens) {
    enterStable();
    const auto before = roster();
    for (const char* refused : {"H02 refuse 2", "H02 refuse 9", "H02 status NC"}) {
        SCOPED_TRACE(refused);
        server.command(refused);
        ASSERT_TRUE(tapAndWait("Training/btn_gym1"));
        EXPECT_EQ(roster(), before);
        server.command("behave");
        ClearSystemProcess();                           // with too few credits there is more to close
        gCredits = 5000;
        game->wait(300);
    }
    gHORRegisterRaceCount[gSelectHorseNo] = 0;          // as the refusal told
    int left = CheckNoofTrain(gHORTrainList[gSelectHorseNo]), credits = 5000;
    for (const char* wrong : {"H02 damaged times 2", "H02 cut times 1"}) {
        SCOPED_TRACE(wrong);
        server.command(wrong);
        ASSERT_TRUE(tapAndWait("Training/btn_gym1"));
        if (NetProcessF::gConnectRetry) {               // whether to try again: yes
            answer("Pub/btn_yellow1");
            game->frames(3);
            ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        }
        EXPECT_EQ(CheckNoofTrain(gHORTrainList[gSelectHorseNo]), --left);
        EXPECT_EQ(gCredits, --credits);
        game->wait(300);
    }
    ASSERT_TRUE(tapAndWait("Training/btn_gym1"));
    EXPECT_EQ(gCredits, --credits);
}

TEST_F(Hub, LocksHoldAndBoardsChange) {
    while (gHORTrainList[gSelectHorseNo].size() != 16) ++gSelectHorseNo;
    enterStable();
    const int row = gSelectHorseNo;
    const auto cell = [](int number) { return engine::Vec2{float(668 + (number - 1) % 4 * 270), float(319 + (number - 1) / 4 * 127)}; };
    for (const int number : {1, 6, 11, 16}) {
        game->tap(cell(number));
        game->frames(3);
    }
    EXPECT_EQ(gHORLockTrain[row], "1000010000100001");
    game->tap(cell(2));
    game->frames(3);
    EXPECT_TRUE(game->shows("Pub/icon_lock"));
    EXPECT_EQ(gHORLockTrain[row], "1000010000100001");
    EXPECT_TRUE(MsgBoxF::gShowSmallMsgBox);
    MsgBoxF::CloseSmallMsgBox();
    game->wait(100);

    const std::string before = gHORTrainList[row];
    const double tapped = engine::clock::gameTime();
    ASSERT_TRUE(tapAndWait("Lang/btn_refresh_eng"));
    if (engine::clock::gameTime() - tapped < 0.2) {     // else the answer comes too late for a double tap
        ASSERT_TRUE(tapAndWait("Lang/btn_refresh_eng"));
    }
    for (const std::size_t locked : {0u, 5u, 10u, 15u}) EXPECT_EQ(gHORTrainList[row][locked], before[locked]);
    EXPECT_NE(gHORTrainList[row], before);
    EXPECT_EQ(getCurActionPoint(), gMaxActionPoint - 1);

    // Trained to the end, it shows her picture, and after the wait there is a new one.
    while (!CheckFullTraining(gHORTrainList[row])) {
        ASSERT_TRUE(tapAndWait(CheckNoofTrain(gHORTrainList[row]) >= 4 ? "Training/btn_gym5" : "Training/btn_gym1"));
        game->wait(100);
    }
    EXPECT_EQ(gHORNoofLockTrain[row], 0);
    game->wait(1500);
    EXPECT_TRUE(game->shows("Training/btn_cooldown"));
    ASSERT_TRUE(game->tap("Training/btn_cooldown"));
    game->frames(3);
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("TrainAgain_Warning"));
    MsgBoxF::CloseAll();
    server.command("clock 700");
    gHORDailyRegisterDate[row] = DateToStr(localNow());
    game->wait(1100);
    ASSERT_TRUE(tapAndWait("Lang/btn_continue_eng"));
    EXPECT_EQ(CheckNoofTrain(gHORTrainList[row]), 16);
}

TEST_F(Hub, ALumarIsNamedOnce) {
    enterStable();
    gHORName[gSelectHorseNo] += ' ';                             // an earlier game let her have it
    requests();
    ASSERT_TRUE(game->tap("UserInfo/btn_edit"));
    game->wait(700);
    ASSERT_TRUE(tapAndWait("Pub/btn_tick_on"));                  // as she is: that names nobody
    EXPECT_FALSE(MsgBoxF::gShowInputBox || MsgBoxF::gShowMsgBox);
    EXPECT_EQ(requests(), "");
    ASSERT_TRUE(game->tap("UserInfo/btn_edit"));
    game->wait(700);
    game->tap(engine::Vec2{800, 680});
    game->key("end");
    for (int i = 0; i < 20; ++i) game->key("backspace");
    const std::string name = asTyped("<i>Etoile");               // a mark of hers is shown, not followed
    game->type("<i>Etoile");
    ASSERT_TRUE(tapAndWait("Pub/btn_tick_on"));
    EXPECT_EQ(gHORName[gSelectHorseNo], name);
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Horse_ChangeNameFinish", {name}));
    const std::int64_t id = gHORID[gSelectHorseNo];
    openAgain();
    EXPECT_EQ(gHORName[MainScrF::rosterRow(id)], name);
    EXPECT_NE(gHORChangeName[MainScrF::rosterRow(id)], 0);
}

// The server refuses to tell the result of a race and to pay a bet: the player hears of each once, and the hub goes on.
TEST_F(Hub, WhatIsRefusedIsntAskedForAgainAtOnce) {
    server.command("R04 refuse 9");
    server.command("E02 refuse 9");
    gHORRegisterRaceCount[2] = RaceF::gRAICount - 1;
    gHORRegisterRaceNo[2] = 5;
    SaveDataF::SaveBetting(gUserRegion, RaceF::gRAICount - 1, 7, 1, "1~10~", "", "", "", "", "", "");
    SaveDataF::getBettingNoPayRecord(gUserRegion);
    for (const std::string& message : {TxtF::getMsg("RacingResult_ReturnHorse", {gHORName[2]}), TxtF::getMsg("Bet_PayReady")}) {
        ASSERT_TRUE(game->waitFor([&] { return MsgBoxF::gShowMsgBox && MsgBoxF::gMessage == message; })) << message;
        game->wait(700);
        ASSERT_TRUE(game->tap("Pub/btn_close"));
        game->frames(3);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    }
    EXPECT_EQ(sent(), "R04 E02 ");
    game->wait(5000);
    EXPECT_EQ(sent(), "");
    ASSERT_TRUE(idle());
    enterStable();
}

// The one-time offer waits until the shop has told what is in it, and any tap closes it.
TEST_F(Hub, TheOfferOpensOnceItIsThere) {
    using namespace NewShopF;
    gShopOneTime3_ArrNo = 0;
    MainScrF::wantOffer();
    game->wait(300);
    tables::clear(packages);
    tables::push(packages);
    gPAS_Amount[1] = 4.99f;
    gPAS_Coin[1] = 300;
    gPAS_Credits[1] = 2000;
    gPAS_ItemStr[1] = "2~10~3~12~5~";
    gShopOneTime3_ArrNo = 1;
    game->wait(500);
    EXPECT_FALSE(MainScrF::gShowBigSales);              // nobody waits for it any more
    MainScrF::wantOffer();
    ASSERT_TRUE(game->waitFor([&] { return game->shows("\"USD\""); })) << game->list();
    EXPECT_TRUE(game->shows("\"x2000\""));
    game->tap(engine::Vec2{960, 500});
    game->wait(300);
    EXPECT_FALSE(MainScrF::gShowBigSales);
    EXPECT_FALSE(gSystemProcessing);
    gShopOneTime3_ArrNo = 0;
}

// Banners show for whom they are meant, and lead to their pages.
TEST_F(Hub, EventLinksLeadToTheirPages) {
    gEVK_Link = {"", "https://example.org/1.png", "https://example.org/2.png"};
    gEVK_Call = {"", "https://example.org/purchase", "https://example.org/event"};
    gEVK_EndDate = {"", "", DateToStr(NowAddSec(3600))};
    gEVK_Type = {0, 9, 4};                              // the first only for those who have bought something
    for (const int row : {1, 2}) {
        gEVK_GetPicStatus[row] = 3;                     // it is there
        gEVK_Tex[row] = Texwinner_bar;
    }
    gEVK_StartGetPic = false;
    MainScrF::Start_EventLink();
    game->wait(300);
    EXPECT_FALSE(game->shows("\"1st purchase\""));
    ASSERT_TRUE(game->tap("\"Competitions\"")) << game->list();
    EXPECT_EQ(engine::services::lastLink(), "https://example.org/event");
    game->tap(engine::Vec2{23, 23});
    game->wait(100);
    EXPECT_FALSE(gSystemProcessing);
}

// After a "no" the hub goes on trying in silence.
TEST_F(Hub, AVisitAsksOnceWhetherToTryAgain) {
    game->setFrameRate(10);
    server.command("U09 damaged");
    gEventRacCount = 0;
    for (int visit = 1; visit <= 2; ++visit) {
        ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; })) << visit;
        MsgBoxF::answerMsgBox(0);
        sent();
        game->wait(100'000);
        EXPECT_EQ(sent(), "U09 U09 ") << "after 30 and 60 seconds";
        EXPECT_FALSE(MsgBoxF::gShowMsgBox);
        home();
    }
    server.command("behave");
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    answer("\"Confirm\"");
    EXPECT_TRUE(game->waitFor([] { return gEventRacCount == RaceF::gRAICount; }));
}

// Ten minutes, over the end of a block of four hours.
TEST_F(Hub, AnIdleHubAsksOnceABlock) {
    constexpr std::int64_t block = 4 * 3600, day = 24 * 3600;
    std::int64_t toNext = block - getCurDateTime() % block;
    if ((getCurDateTime() + toNext) % day == 0) toNext += block;   // a new day wants a new login
    server.command("clock " + CStr(toNext - 600));
    openAgain();
    game->setFrameRate(10);
    engine::clock::setLocalTime(engine::clock::localTime());   // it goes with the frames
    game->wait(3000);
    ASSERT_NE(sent().find("U09 "), std::string::npos);
    game->wait(270'000);
    EXPECT_EQ(sent(), "");
    server.command("clock " + CStr(toNext + 10));       // its clock goes at the usual pace
    game->wait(600'000);
    EXPECT_EQ(sent(), "U09 ");

    server.command("U09 refuse 1");
    gEventRacCount = 0;
    game->wait(300'000);
    EXPECT_EQ(sent(), "U09 U09 U09 U09 ") << "at once and after 30, 60 and 120 seconds";
    engine::clock::resetLocalTime();
}

// The top bars of other screens show it.
TEST_F(Hub, TheHubKnowsTheWeatherAllDay) {
    for (int hours = 2; hours <= 6; hours += 2) {
        passTime(2 * 3600);
        const auto known = [] { return getRaceWeather(RaceF::gRAICount, RaceF::gRAIRacNo).has_value(); };
        EXPECT_TRUE(game->waitFor(known)) << hours;
    }
}

// On a slow line the gift is there at once, and the weather comes while the player looks at it. The shop waits its turn.
TEST_F(Hub, TheGiftOfTheDayDoesntWaitForTheWeather) {
    server.command("R10 delay 1000");
    MainScrF::gGetRaceInfoNext_Region = 0;
    MainScrF::gFirstDispEvents = 0;
    MainScrF::gPopUpShop = false;
    gPackageOneTime.clear();
    ASSERT_TRUE(game->waitFor([] { return DailyGiftF::gShowDailyGift; }, 500));
    EXPECT_FALSE(MainScrF::weatherIsKnown());
    EXPECT_TRUE(game->waitFor(MainScrF::weatherIsKnown));
    EXPECT_EQ(sent(), "R10 ");
    game->wait(700);
    ASSERT_TRUE(game->tap("Pub/btn_close"));
    EXPECT_TRUE(game->waitFor([] { return NewShopF::gShowNewShop; }));
}

}  // namespace
