// A player is never lost: whatever happens to replies, disks and files, the next start finds the same one.
#include "engine/prefs.h"
#include "engine/settings.h"
#include "records/race_events.h"
#include "road.h"
#include "screen/dialogs.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/region.h"
#include "store/store.h"
#include "text/txtf.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>

namespace {

struct Accounts : Road {
    std::int64_t id = 0;
    std::string password;

    std::filesystem::path store() const { return data->path() + "/data"; }
    void remember() {
        id = PubF::gUserID;
        password = PubF::gPWD;
        EXPECT_GE(id, 100'000'000);
    }
    void comeBack() {
        openTitle();
        ASSERT_TRUE(game->tap("Lang/btn_start_eng"));
        ASSERT_TRUE(inHub());
        EXPECT_EQ(PubF::gUserID, id);
        EXPECT_EQ(PubF::gPWD, password);
    }
    // A notice is up and says this; the player closes it.
    void readNotice(std::string_view key) {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; })) << key;
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key));
        answer("Pub/btn_close");
        game->wait(100);
    }
};

}  // namespace

TEST_F(Accounts, ADeviceThatCantStoreSaysSoAndStoresLater) {
    std::filesystem::create_directories(store() / "prefs.new");      // in the way of every save
    openTitle();
    readNotice("Sys_CannotSave");
    signUp("Anna Lee");
    ASSERT_TRUE(inHub());
    readNotice("Sys_CannotSave");                                    // now there is an account to lose
    remember();
    game->wait(1000);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox) << "told again and again";
    std::filesystem::remove(store() / "prefs.new");
    for (int i = 0; i < 1000 && engine::prefs::failing(); ++i) game->wait(10);
    comeBack();
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
}

TEST_F(Accounts, DamagedAndUnreadableFilesLoseNobody) {
    startAsNewPlayer("Bella Doe");
    ASSERT_TRUE(inHub());
    remember();
    for (const char* file : {"prefs", "prefs.twin"}) {
        game.reset();
        std::ofstream(store() / file) << "damaged";
        comeBack();
    }
    // Nobody can open either: a new player is warned, and the old one is there again with the files.
    game.reset();
    const std::filesystem::path away = data->path() + "/away";
    std::filesystem::rename(store(), away);
    std::filesystem::create_directory(store());
    for (const char* file : {"prefs", "prefs.twin"}) std::filesystem::create_symlink(file, store() / file);
    openTitle();
    readNotice("Sys_CannotSave");
    signUp("Carla Fox");
    ASSERT_TRUE(inHub());
    game.reset();
    for (const char* file : {"prefs", "prefs.twin"}) std::filesystem::rename(away / file, store() / file);
    comeBack();
}

TEST_F(Accounts, ASecondClientOnTheSameDataEnds) {
    openTitle();
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::string command = "'" + (folder / "galvory").string() + "' --settings '" + server.settings() + "' --data '" +
                                store().string() + "' 2>&1";
    FILE* second = popen(command.c_str(), "r");
    ASSERT_NE(second, nullptr);
    std::string said(1000, '\0');
    said.resize(std::fread(said.data(), 1, said.size(), second));
    EXPECT_NE(pclose(second), 0);
    EXPECT_NE(said.find("running already"), said.npos) << said;
    signUp("Dora May");
    ASSERT_TRUE(inHub());
    remember();
    comeBack();
}

// The server ends between booking a new player and answering, and so does the game: the name is taken, and still hers.
TEST_F(Accounts, AFirstLoginsLostAnswerLosesNobody) {
    server.command("U01 drop times 1");
    startAsNewPlayer("Emma Ray");
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }, 120'000));
    game.reset();
    server.restart();
    startAsNewPlayer("Emma Ray");
    ASSERT_TRUE(inHub());
    remember();
    EXPECT_EQ(PubF::gUserName, "Emma Ray");
    comeBack();
}

// Another account comes in the place of the one on the device only when the player has said yes, and with a sound reply.
TEST_F(Accounts, ARecoveryTakesNothingAwayUnasked) {
    startAsNewPlayer("Fiona Bee");
    ASSERT_TRUE(inHub());
    remember();
    const auto recover = [&] {
        openTitle();
        server.command("requests");
        enterOldFriend();
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Setting_Reset"));
    };
    recover();
    answer("\"Cancel\"");
    game->wait(300);
    EXPECT_EQ(server.command("requests"), "");
    comeBack();
    server.command("U02 empty");
    recover();
    answer("\"Confirm\"");
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    comeBack();
    server.command("behave");
    recover();
    answer("\"Confirm\"");
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserID, 123456789);
    remember();
    game.reset();
    server.restart();
    comeBack();
}

// Two copies of the game share a folder, each with scrambling keys of its own: both players are there again.
TEST_F(Accounts, OtherKeysFindTheirOwnPlayer) {
    const std::string keys = data->path() + "/keys";
    const auto useOwnKeys = [&] {
        std::ofstream file(keys);
        for (int i = 0; i < 50; ++i) file << std::string(66, char('A' + i % 26)) << '\n';
        file.close();
        engine::setSetting("keys_file", keys);
    };
    startAsNewPlayer("Greta Low");
    ASSERT_TRUE(inHub());
    remember();
    game.reset();
    game.emplace(gameConfig(server.settings(), data->path() + "/data"));
    useOwnKeys();
    EXPECT_TRUE(SaveDataF::CheckNewSave().empty());
    PubF::gUserID = 555'555'555;
    PubF::gPWD = "others";
    SaveDataF::SaveSetting();
    SaveDataF::saveNow();
    comeBack();
    game.reset();
    game.emplace(gameConfig(server.settings(), data->path() + "/data"));
    useOwnKeys();
    EXPECT_EQ(PubF::ArrayInt64(SaveDataF::CheckNewSave(), SaveDataF::MemberId), 555'555'555);
}

TEST_F(Accounts, ARefusedLoginSaysWhy) {
    startAsNewPlayer("Hanna Lee");
    ASSERT_TRUE(inHub());
    remember();
    openTitle();
    for (const auto& [reason, notice] : {std::pair("9", "Sys_DeviceFull"), {"55", "Sys_SystemError"}}) {   // full, unknown
        server.command(std::string("U01 refuse ") + reason + " times 1");
        game->tap("Lang/btn_start_eng");
        readNotice(notice);
    }
    comeBack();
}

TEST_F(Accounts, AnEndlessReplyHoldsNoFrame) {
    startAsNewPlayer("Gina Hay");
    ASSERT_TRUE(inHub());
    server.command("U24 long");
    MsgBoxF::gGetCreditsType = 2;
    NetProcessF::raise("U24");
    // The main thread's own time: that of a busy machine proves nothing.
    const auto worked = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    double slowest = 0;
    for (int i = 0; i < 3000 && !NetProcessF::gConnectRetry; ++i) {
        const double before = worked();
        game->frame();
        slowest = std::max(slowest, worked() - before);
    }
    EXPECT_TRUE(NetProcessF::gConnectRetry);
    EXPECT_LT(slowest, 0.5);
    EXPECT_EQ(PubF::gCredits, 5000);
}

// What the last account had seen and ranked doesn't count for the next one on this device.
TEST_F(Accounts, AnotherLoginBeginsWithoutTheLastOnesMarks) {
    startAsNewPlayer("Helen Day");
    ASSERT_TRUE(inHub());
    PubF::gLegHorseListConnected = true;
    PubF::gUserFullTime_RaceNo = 12;
    RecordF::gRaceEvents_RankNo[4] = RecordF::gRaceEvents_OldRankNo[4] = 3;
    game.reset();
    data.emplace();                                                  // another player's phone
    startAsNewPlayer("Ines Ray");
    ASSERT_TRUE(inHub());
    EXPECT_FALSE(PubF::gLegHorseListConnected);
    EXPECT_EQ(PubF::gUserFullTime_RaceNo, 0);
    EXPECT_EQ(RecordF::gRaceEvents_RankNo[4], 0);
    EXPECT_EQ(RecordF::gRaceEvents_OldRankNo[4], 0);

    // Who comes back herself sees how her ranks have changed meanwhile.
    RecordF::gRaceEvents_RankNo[4] = RecordF::gRaceEvents_OldRankNo[4] = 3;
    LoadingBoxF::BackScene(0);
    ASSERT_TRUE(game->waitForScene("LoginScr"));
    ASSERT_TRUE(game->waitFor([&] { return game->tap("Lang/btn_start_eng"); }));
    ASSERT_TRUE(inHub());
    EXPECT_EQ(RecordF::gRaceEvents_RankNo[4], 3);
    EXPECT_EQ(RecordF::gRaceEvents_OldRankNo[4], 3);
}
