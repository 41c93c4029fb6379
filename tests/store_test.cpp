// What the game keeps on the phone: mail, races and bets, through restarts, damage, kills and changes of the account.
#include "engine/prefs.h"
#include "engine/settings.h"
#include "harness/harness.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "social/mail.h"
#include "state/account.h"
#include "state/region.h"
#include "store/bets.h"
#include "store/mail.h"
#include "store/races.h"
#include "store/store.h"

#include <csignal>
#include <functional>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace SaveDataF;

struct Store : testing::Test {
    harness::TemporaryFolder folder;
    static constexpr int region = 2;
    static constexpr std::int64_t now = 500;

    void SetUp() override {
        engine::setSetting("keys_file", harness::writeKeys(folder));
        ASSERT_TRUE(engine::prefs::open(folder.path()));
        PubF::gUserID = 1001;
        PubF::gDeleteOldRecord = false;
        RaceF::gRAICount = now;
    }
    void TearDown() override { engine::prefs::close(); }

    void restart() {
        saveNow();
        ASSERT_TRUE(engine::prefs::open(folder.path()));
    }
    // As a login does.
    static void loadMail() {
        getMailSystemList();
        for (int row = 1; row < MailF::gMASID.size(); ++row) getMailSystemDetail(row);
    }
    static void addMail(std::int64_t id, const std::string& text) {
        MailF::PushMailSystem();
        const int row = MailF::gMASID.size() - 1;
        MailF::gMASID[row] = id;
        MailF::gMASText[row] = text;
        SaveMailSystemDetail(row);
        SaveMailSystemList();
    }
    static void bet(std::int64_t block, int race, int server = 4) {
        SaveBetting(region, block, race, server, "7/100", "", "1-2/50", "", "", "", "1-2-3/10");
    }
    static std::vector<std::int64_t> unpaid() {
        getBettingNoPayRecord(region);
        std::vector<std::int64_t> slots;
        for (int i = 0; i < gSaveBetRegion.size(); ++i) slots.push_back(gSaveBetRaceCount[i] * 100 + gSaveBetRacNo[i]);
        return slots;
    }
};

TEST_F(Store, MailSurvivesARestart) {
    const std::string texts[] = {"Your prize has arrived.\nOpen the \"gift box\" / \x1f\x1d!", "你好，露瑪 🏇", ""};
    // The game's own colours, and marks that people have typed, which are none.
    const std::string title = "<color=#0000ff>ルマー</color>\n" + PubF::asTyped("<b>A"), sender = PubF::asTyped("<i>Élan");
    MailF::ClearMailSystem();
    PubF::gLastMailUserNo = 9'000'000'000;
    for (int i = 0; i < 3; ++i) addMail(8'000'000'000 + i, texts[i]);
    MailF::gMASTitle[2] = title;
    MailF::gMASFromUserName[2] = sender;
    MailF::gMASFromUserID[2] = 7'000'000'001;
    MailF::gMASStatus[2] = 1;
    SaveMailSystemDetail(2);
    restart();
    PubF::gLastMailUserNo = 0;
    loadMail();
    ASSERT_EQ(MailF::gMASID.size(), 4);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(MailF::gMASText[i + 1], texts[i]);
    EXPECT_EQ(MailF::gMASID[3], 8'000'000'002);
    EXPECT_EQ(MailF::gMASTitle[2], title);
    EXPECT_EQ(MailF::gMASFromUserName[2], sender);
    EXPECT_EQ(MailF::gMASFromUserID[2], 7'000'000'001);
    EXPECT_EQ(MailF::gMASStatus[2], 1);
    EXPECT_EQ(PubF::gLastMailUserNo, 9'000'000'000);
    DeleteMailSystemDetail(1);
    EXPECT_FALSE(HasKey("MD8000000000"));
}

TEST_F(Store, AnotherAccountNeitherSeesNorLosesRecords) {
    const auto play = [](std::int64_t id, const std::string& mail, const std::string& place) {
        PubF::gUserID = id;
        MailF::ClearMailSystem();
        addMail(5, mail);
        SaveRaceServerNo(region, now, 7, int(id));
        SaveRaceResult(region, now, 7, place + "\x1f" "31\x1f" "Star\x1f" "12\x1f");
        bet(now, 7, int(id));
    };
    play(1001, "to the first", "1");
    play(1002, "to the second", "2");
    restart();
    for (const auto& [id, mail, place] : {std::tuple(1001, "to the first", 1), {1002, "to the second", 2}}) {
        PubF::gUserID = id;
        loadMail();
        EXPECT_EQ(MailF::gMASText[1], mail);
        EXPECT_EQ(getRaceServerNo(region, now, 7), id);
        getCurRaceResult(region, now);
        EXPECT_EQ(PubF::gCurRunNo[0][7], place);
        EXPECT_EQ(unpaid(), std::vector<std::int64_t>{now * 100 + 7});
        EXPECT_EQ(gSaveBetServerNo[0], id);
    }
    DeleteAll();
    restart();
    for (const int id : {1001, 1002}) {
        PubF::gUserID = id;
        EXPECT_FALSE(HasKey("MList") || HasKey("MD5") || HasKey("2/500/S") || HasKey("2/500/R") || HasKey("500/7/2/B"));
    }
}

TEST_F(Store, DamagedRecordsReadAsMissing) {
    MailF::ClearMailSystem();
    PubF::gLastMailSysNo = 5;
    addMail(5, "text");
    bet(now, 7);
    const auto flipEachByte = [](const std::string& key, const std::function<void()>& check) {
        const std::string whole = getPlainKey(key);
        for (std::size_t at = 0; at < whole.size(); ++at) {
            SCOPED_TRACE(key + ", byte " + std::to_string(at));
            std::string damaged = whole;
            damaged[at] = char(damaged[at] ^ 1);
            SavePlainKey(key, damaged);
            check();
        }
        SavePlainKey(key, whole);
    };
    flipEachByte("MD5", [] {
        loadMail();
        EXPECT_EQ(MailF::gMASID[1], 5);
        EXPECT_EQ(MailF::gMASText[1] + MailF::gMASDateTime[1], "");
    });
    flipEachByte("MList", [] {
        loadMail();
        EXPECT_EQ(MailF::gMASID.size(), 1);   // the placeholder: the next request brings every mail
        EXPECT_EQ(PubF::gLastMailSysNo, 0);
    });
    flipEachByte("500/7/2/B", [] {
        UpdateBettingPaid(region, now, 7, 4);
        EXPECT_TRUE(unpaid().empty());
        EXPECT_FALSE(HasKey("500/7/2/B"));
    });
    // A count beyond the numbers that are there, such as no sound index has.
    SaveKey("MList", "M\x1f" "2000000000\x1f" "5\x1f" "1\x1f" "1\x1f" "1\x1f");
    loadMail();
    EXPECT_EQ(MailF::gMASID.size(), 1);
}

TEST_F(Store, WithoutItsKeyFileTheGameKeepsWhatItCantRead) {
    SaveKey("MList", "M\x1f");
    const std::string stored = getPlainKey("MList");
    engine::setSetting("keys_file", folder.path() + "/none");
    SaveKey("MList", "other\x1f");
    EXPECT_EQ(getPlainKey("MList"), stored);
}

TEST_F(Store, AKillLeavesNoMailWithoutItsText) {
    for (int round = 0; round < 8; ++round) {
        engine::prefs::close();
        int saved[2];
        ASSERT_EQ(pipe(saved), 0);
        const pid_t child = fork();
        if (child == 0) {
            if (!engine::prefs::open(folder.path())) _exit(1);
            loadMail();
            for (std::int64_t id = MailF::gMASID.size();; ++id) {
                addMail(id, "text " + std::to_string(id));
                DataSave();
                if (id % 5 != 0) continue;
                saveNow();
                if (write(saved[1], "", 1) != 1) _exit(1);
            }
        }
        char first = 1;
        ASSERT_EQ(read(saved[0], &first, 1), 1);
        usleep(useconds_t(2300 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        for (const int end : saved) close(end);
        ASSERT_TRUE(engine::prefs::open(folder.path()));
        loadMail();
        for (int row = 1; row < MailF::gMASID.size(); ++row) {
            ASSERT_EQ(MailF::gMASText[row], "text " + std::to_string(MailF::gMASID[row]));
        }
    }
    EXPECT_GT(MailF::gMASID.size(), 1);
}

TEST_F(Store, RacesKeepTheirFirstEntryForFourBlocks) {
    SaveRaceServerNo(region, now, 13, 8);
    SaveRaceServerNo(region, now, 3, 6);
    SaveRaceServerNo(region, now, 3, 7);
    EXPECT_EQ(getRaceServerNo(region, now, 3), 6);
    EXPECT_EQ(getRaceServerNo(region, now, 13), 8);
    EXPECT_EQ(getRaceServerNo(region, now, 1), 0);
    EXPECT_EQ(getRaceServerStr(region, now), "~1001~13~8/~1001~3~6/");
    for (const int block : {399, 400, 496, 497}) {
        SaveRaceServerNo(5, block, 1, 1);
        SaveRaceResult(5, block, 1, "1\x1f");
    }
    DeleteOldRaceServerNo();
    DeleteOldRaceResult();
    for (const std::string kind : {"/S", "/R"}) {
        EXPECT_TRUE(HasKey("5/399" + kind) && HasKey("5/497" + kind));
        EXPECT_FALSE(HasKey("5/400" + kind) || HasKey("5/496" + kind));
    }
}

TEST_F(Store, AResultIsMissingUntilItComesOrForTwoDays) {
    const auto missing = [](int from) {
        std::string all;
        for (const MissingResult& each : missingResults(from))
            all += PubF::CStr(each.lumar) + " " + PubF::CStr(each.block) + "/" + PubF::CStr(each.race) + ", ";
        return all;
    };
    constexpr int longAgo = 200;                         // she has been away
    for (const int race : {3, 13}) EXPECT_TRUE(noteAsked(region, longAgo, race, 31 + race));
    RaceF::gRAICount = now + 11;
    EXPECT_FALSE(noteAsked(region, longAgo, 13, 44));
    EXPECT_TRUE(noteAsked(region, now + 10, 13, 44));
    forgetAsked(region, longAgo, 3);
    restart();
    EXPECT_EQ(missing(region), "44 200/13, 44 510/13, ");
    EXPECT_EQ(missing(region + 1), "");
    RaceF::gRAICount = now + 12;
    EXPECT_EQ(missing(region), "44 510/13, ");
    RaceF::gRAICount = now;                              // the clock was set back
    EXPECT_EQ(missing(region), "44 200/13, ");
}

TEST_F(Store, TalliesGoByTheBlocksOwnProgramme) {
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) RaceF::getRaceList(group);
#define X(type, name) name = {0, 0, 0, 0};
    using namespace RaceF;
    CHAMPION_POINT_COLUMNS(X)
#undef X
    gCAP_Run1 = {0, 1, 20, 300};       // by class, and for 12 players at least
    gCAP_MinHorse = {0, 12, 12, 12};
    // A race whose class in the block's group isn't that in the group with the region's number.
    const std::int64_t block = now - 2;
    const int group = getRaceGroup(block);
    ASSERT_NE(group, region);
    int race = 1;
    while (race < gNoofRaceList && (gRaceClass[group][race] == gRaceClass[region][race] || gRaceInt[group][race])) ++race;
    ASSERT_LT(race, gNoofRaceList);
    const int other = race == 1 ? 2 : 1;
    const auto save = [&](int number, int place) {
        PubF::RecordWriter result;
        result.field(place).field(9'000'000'000).text("露瑪").field(12);
        SaveRaceResult(region, block, number, result.record);
    };
    save(race, 1);
    save(other, 5);
    for (int again = 0; again < 2; ++again) getCurRaceResult(region, block);
    const int wins[] = {PubF::gCurUserG3[2], PubF::gCurUserG2[2], PubF::gCurUserG1[2]};
    for (int level = 6; level <= 8; ++level) EXPECT_EQ(wins[level - 6], level == gRaceClass[group][race]) << level;
    EXPECT_EQ(PubF::gCurUserFirst[2], 1);
    EXPECT_EQ(PubF::gCurUserLost[2], 1);
    EXPECT_EQ(PubF::gCurUserPoint[2], gCAP_Run1[gRaceClass[group][race] - 5]);
    EXPECT_EQ(PubF::gCurHORID[2][race], 9'000'000'000);
    EXPECT_EQ(PubF::gCurHORName[2][race], "露瑪");
    EXPECT_EQ(PubF::gCurNoofRegisterUser[2][race], 12);
    getCurRaceResult(region, now - 3);   // no longer counted
    getCurRaceResult(region, now + 1);
    EXPECT_EQ(PubF::gCurUserFirst[2], 1);
}

TEST_F(Store, BetsWaitUntilTheyArePaid) {
    bet(now, 9);
    bet(now - 30, 1);
    bet(now - 31, 2);
    bet(now - 100, 3);
    bet(now - 101, 4);
    SaveBetting(region + 1, now, 9, 4, "", "", "", "", "", "", "");
    EXPECT_EQ(unpaid(), (std::vector<std::int64_t>{40003, 46902, 47001, 50009}));
    EXPECT_EQ(getBetting(region, now, 9, 4), "7/100\x1f\x1f" "1-2/50\x1f\x1f\x1f\x1f" "1-2-3/10\x1f");
    EXPECT_EQ(getBetting(region, now, 9, 5), "");
    for (const int back : {0, 30, 31}) UpdateBettingPaid(region, now - back, back == 0 ? 9 : back - 29, 4);
    EXPECT_EQ(gSaveBetRegion.size(), 1);
    PubF::gDeleteOldRecord = true;       // the run has cleared up already
    EXPECT_EQ(unpaid(), std::vector<std::int64_t>{40003});
    EXPECT_TRUE(HasKey("469/2/2/B"));
    PubF::gDeleteOldRecord = false;
    gNeedSaveData = false;
    unpaid();
    EXPECT_FALSE(HasKey("469/2/2/B"));   // paid more than 30 blocks ago
    EXPECT_TRUE(HasKey("470/1/2/B") && HasKey("500/9/2/B") && HasKey("399/4/2/B"));
    EXPECT_TRUE(gNeedSaveData);
    getCurBet(region, now);
    EXPECT_TRUE(PubF::gCurHaveBet[0][9] && !PubF::gCurHaveBet[0][8]);
}
