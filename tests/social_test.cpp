// Chat, mail, gift box and profile, played by taps against the local server.
#include "engine/gui.h"
#include "game/reset.h"
#include "hub/home.h"
#include "in_hub.h"
#include "net/transaction.h"
#include "programme/programme.h"
#include "records/rankings.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/panels.h"
#include "social/chat.h"
#include "social/gifts.h"
#include "social/mail.h"
#include "social/profile.h"
#include "state/account.h"
#include "state/region.h"
#include "text/txtf.h"
#include "text/worded.h"
#include "world/letters.h"
#include "world/rankings.h"
#include "world/sayings.h"

#include <algorithm>
#include <map>
#include <set>

using namespace PubF;

namespace {

struct Social : InHub {
    void openChat() {
        ASSERT_TRUE(tap("Chat/btn_chat"));
        ASSERT_TRUE(quiet());
        game->wait(900);
    }
    bool quiet() {
        return game->waitFor([] {
            return !ChatF::gRoomFirstLoadData && tables::size(ChatF::roomUsers) > 1 && !NetProcessF::gNetProcessStart;
        });
    }
    void enterRoom(int row) {
        ASSERT_TRUE(tap("Chat/btn_room"));
        ASSERT_TRUE(game->waitFor([] { return ChatF::gShowSelectRoom && !NetProcessF::gNetProcessStart; }));
        game->frames(3);
        const engine::Rect button = RoomListF::ButRoomList_Enter[row];
        game->tap(engine::Vec2{button.x + 50, button.y + 30});
        ASSERT_TRUE(game->waitFor([&] { return ChatF::gUserRoomNo == RoomListF::gRoomList_No[row]; }));
        ASSERT_TRUE(quiet());
    }
    void openOthers() {                      // the bar with mail and profile
        MainScrF::gShowOtherFunc = false;
        game->frames(2);
        ASSERT_TRUE(tap("Main/icon_Other"));
        game->wait(900);
    }
    void openMail() {
        openOthers();
        ASSERT_TRUE(tap("Main/icon_mailbox"));
        ASSERT_TRUE(game->waitForScene("Mail"));
        ASSERT_TRUE(idle());
        game->wait(900);
    }
    void openGifts() {
        openMail();
        ASSERT_TRUE(tap("Lang/btn_giftbox_eng"));
        ASSERT_TRUE(idle());
        game->wait(900);
    }
    void toHub() {
        ASSERT_TRUE(tap("Pub/btn_back"));
        arrive();
    }
    // Writes into the chat's input line.
    void write(std::string_view text) {
        game->tap(engine::Vec2{900, 1000});
        game->type(text);
    }
    int unread() { return int(std::ranges::count(std::vector(&MailF::gMASStatus[0], &MailF::gMASStatus[0] + MailF::gMASStatus.size()), 0)) - 1; }
};

TEST_F(Social, LinesComeAndGo) {
    openChat();
    EXPECT_GE(ChatF::gMsgText.size() - 1, 5);
    const auto others = std::ranges::count(::server::owners(), ChatF::gUserRoomNo, &::server::Owner::room);
    EXPECT_EQ(tables::size(ChatF::roomUsers) - 1, others + 2) << "all who are there, with the player and the old friend";
    write("Hello 你好 👋");
    ASSERT_TRUE(tap("Chat/btn_send"));
    ASSERT_TRUE(game->waitFor([] { return ChatF::gInputInterval > 0; }));
    EXPECT_TRUE(game->shows("\"Hello 你好 👋\""));
    EXPECT_EQ(ChatF::gInputText, "");

    // What is typed while a line is on its way stays.
    game->wait(8500);
    server.command("MSG1 delay 400 times 1");
    write("One");
    ASSERT_TRUE(tap("Chat/btn_send"));
    write(" more");
    ASSERT_TRUE(game->waitFor([] { return ChatF::gInputInterval > 0; }));
    EXPECT_EQ(ChatF::gInputText, "One more");
    EXPECT_TRUE(game->shows("\"One\""));
    ChatF::gInputText.clear();
    const int lines = ChatF::gMsgText.size();
    passTime(10);
    EXPECT_TRUE(game->waitFor([&] { return ChatF::gMsgText.size() > lines; })) << "nobody has answered";

    // Another room, and back: its lines are still there, and nothing comes twice.
    const std::string mine = ChatF::gMsgDateTime[lines - 1];
    const int room = ChatF::gUserRoomNo;
    enterRoom(2);
    EXPECT_NE(ChatF::gUserRoomNo, room);
    EXPECT_FALSE(game->shows("\"Hello 你好 👋\""));
    enterRoom(1);
    EXPECT_EQ(ChatF::gUserRoomNo, room);
    std::vector<std::string> dates;
    for (int row = 1; row < ChatF::gMsgDateTime.size(); ++row) dates.push_back(ChatF::gMsgDateTime[row]);
    EXPECT_TRUE(std::ranges::is_sorted(dates));
    EXPECT_EQ(std::ranges::count(dates, mine), 1);

    ASSERT_TRUE(tap("Mail/btn_del"));
    answer("\"Confirm\"");
    game->wait(500);
    EXPECT_LE(ChatF::gMsgText.size(), 1);
    EXPECT_FALSE(game->shows("Mail/btn_del"));
    ASSERT_TRUE(tap("Pub/btn_close"));
    game->wait(200);
    EXPECT_FALSE(ChatF::gShowChat);
}

// Whether the player has it sent again or not. What she says twice on purpose stands there twice.
TEST_F(Social, ALineWhoseAnswerWasLostStandsThereOnce) {
    openChat();
    const auto say = [&](std::string_view line) {
        game->wait(8500);
        write(line);
        ASSERT_TRUE(tap("Chat/btn_send"));
    };
    const auto said = [](std::string_view line) {
        return std::ranges::count(std::vector(&ChatF::gMsgText[0], &ChatF::gMsgText[0] + ChatF::gMsgText.size()), asTyped(line));
    };
    std::string longest;
    while (Len(longest) < 100) longest += "愛👋<";
    for (const std::string& line : {std::string("Hello"), std::string("I <3 you"), std::string(" <b>{1}</b> | ~ \\ "), longest}) {
        for (const char* button : {"\"Confirm\"", "\"Cancel\""}) {
            SCOPED_TRACE(line + button);
            const auto before = said(line);
            server.command("MSG1 damaged times 1");
            say(line);
            ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
            answer(button);
            game->wait(500);
            ChatF::gInputRefreshInterval = 0;
            EXPECT_TRUE(game->waitFor([] { return ChatF::gInputText.empty(); })) << "it could be sent again";
            EXPECT_EQ(said(line), before + 1);
            say(line);
            EXPECT_TRUE(game->waitFor([&] { return said(line) == before + 2; }));
        }
    }
}

TEST_F(Social, NewLinesDontMoveWhatIsRead) {
    openChat();
    EXPECT_FALSE(game->shows("Chat/CH_btm_lastest_msg")) << "the first load shows the last line";
    const int before = ChatF::gMsgText.size();
    server.command("lines 5");
    ChatF::gInputRefreshInterval = 0;
    ASSERT_TRUE(game->waitFor([&] { return ChatF::gMsgText.size() >= before + 5; }));
    game->frames(3);
    EXPECT_TRUE(game->shows("\"" + ChatF::gMsgText[before - 1] + "\""));
    ASSERT_TRUE(tap("Chat/CH_btm_lastest_msg"));
    game->frames(3);
    EXPECT_FALSE(game->shows("Chat/CH_btm_lastest_msg"));
}

TEST_F(Social, TheNewestLineIsATapAwayWhileTheTalkGlides) {
    openChat();
    server.command("lines 40");
    ChatF::gInputRefreshInterval = 0;
    const int before = ChatF::gMsgText.size();
    ASSERT_TRUE(game->waitFor([&] { return ChatF::gMsgText.size() > before + 5; }));
    game->frames(3);
    ASSERT_TRUE(tap("Chat/CH_btm_lastest_msg"));
    game->frames(3);
    game->drag({1000, 500}, {1000, 800}, 300);
    game->frames(20);
    ASSERT_TRUE(game->shows("Chat/CH_btm_lastest_msg"));
    game->tap(engine::Vec2{1820, 840});
    game->frames(3);
    EXPECT_FALSE(game->shows("Chat/CH_btm_lastest_msg"));
}

TEST_F(Social, TheLockLastsEightSecondsAtAnyFrameRate) {
    openChat();
    for (const int rate : {30, 120}) {
        game->setFrameRate(rate);
        ChatF::gInputInterval = 8000;
        ChatF::gInputRefreshInterval = 1e6f;
        int frames = 0;
        for (; ChatF::gInputInterval > 0 && frames < 2000; ++frames) game->frame();
        EXPECT_NEAR(double(frames) / rate, 8.0, 0.05);
    }
}

TEST_F(Social, AChatServerThatFailsDisturbsNobody) {
    server.command("MSG2 refuse 1");
    server.command("MSG3A refuse 1");
    ASSERT_TRUE(tap("Chat/btn_chat"));
    game->wait(1000);
    requests();
    game->wait(40000);
    EXPECT_LE(codes().size(), 5u);
    ASSERT_TRUE(game->tap("Pub/btn_close"));
    game->frames(3);
    EXPECT_FALSE(ChatF::gShowChat);

    // A question stays, whatever fails behind it.
    server.command("behave");
    openChat();
    server.command("MSG2 close");
    const int lines = ChatF::gMsgText.size();
    ASSERT_TRUE(tap("Mail/btn_del"));
    game->wait(30000);
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Chat_DeleteMsg"));
    ASSERT_TRUE(tap("Pub/btn_close"));
    game->frames(3);
    EXPECT_EQ(ChatF::gMsgText.size(), lines);
}

TEST_F(Social, AnEmptyRoomTellsOnceThatItsFetchHasFailed) {
    server.command("MSG2 damaged");
    server.command("MSG3A damaged");
    ASSERT_TRUE(tap("Chat/btn_chat"));
    const auto told = [&](int ms = 30'000) { return game->waitFor([] { return MsgBoxF::gShowMsgBox; }, ms); };
    ASSERT_TRUE(told());
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Sys_DataTransferError"));
    answer("\"Cancel\"");
    EXPECT_FALSE(told(60'000));
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(tap("Chat/btn_chat"));                       // opened anew it tells again
    ASSERT_TRUE(told());
    server.command("behave");
    answer("\"Confirm\"");
    EXPECT_TRUE(game->waitFor([] { return ChatF::gMsgText.size() > 1; }, 8000)) << "the player has asked for it";
}

// The chat asks for news behind whatever the player does.
TEST_F(Social, ASilentChatServerHoldsNoTouch) {
    openChat();
    server.command("MSG2 silent");
    const auto polls = [&] {
        game->wait(500);                                     // its lines stand still
        ChatF::gInputRefreshInterval = 0;
        return game->waitFor([] { return NetProcessF::gInBackground; });
    };
    ASSERT_TRUE(polls());
    write("Hello");
    ASSERT_TRUE(tap("Chat/btn_send"));
    EXPECT_TRUE(game->waitFor([] { return ChatF::gInputInterval > 0; }, 10'000)) << "it waits for the silent one";

    server.command("behave");
    ChatF::gPollPause = 10000;                               // something has failed, but not in the next room
    enterRoom(2);
    EXPECT_EQ(ChatF::gPollPause, 0);

    server.command("MSG2 silent");
    ASSERT_TRUE(polls());
    ASSERT_TRUE(tap("Pub/btn_close"));
    game->frames(2);
    EXPECT_FALSE(ChatF::gShowChat);
    EXPECT_FALSE(busy());
}

TEST_F(Social, WhatPlayersWriteShowsAsItIs) {
    openChat();
    std::string emoji;
    for (int i = 0; i < 50; ++i) emoji += "🐴";
    const std::string texts[] = {"~", "STM~Ranch_Full~", "<color=red>red</color> <b>bold", "a\x1f" "b\x04\x1d", emoji, "{1} {blue}"};
    RecordWriter records;
    int minute = 10;
    for (const std::string& text : texts) records.field("2099010112" + CStr(minute++) + "00000").field(7).text("<i>" + text).text(text);
    const int first = ChatF::gMsgText.size();
    ChatF::PushMsg(ChatF::roomTalk, records.record);
    ChatF::gMsgMoveBottom = true;
    game->frames(3);
    ASSERT_EQ(ChatF::gMsgText.size(), first + int(std::size(texts)));
    for (int i = 0; i < int(std::size(texts)); ++i) {
        std::string shown = ChatF::gMsgText[first + i];
        for (std::size_t at; (at = shown.find("\u2060")) != shown.npos;) shown.erase(at, 3);
        EXPECT_EQ(shown, texts[i]);
        EXPECT_EQ(ChatF::gMsgUSR_ID[first + i], 7);
    }
    EXPECT_TRUE(game->shows("\"" + asTyped("<color=red>red</color> <b>bold") + "\""));
    // Colours of keyed messages stay, but not those in their fields.
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~UserChamp_Chatroom~<b>Bo~", 0), TxtF::getMsg("UserChamp_Chatroom", {asTyped("<b>Bo")}));
}

TEST_F(Social, AThousandLinesCostNoMoreThanFifty) {
    openChat();
    const auto drawn = [&] {
        game->frames(3);
        return std::ranges::count(game->list(), '\n');
    };
    server.command("lines 50");
    ChatF::gInputRefreshInterval = 0;
    ASSERT_TRUE(game->waitFor([] { return ChatF::gMsgText.size() > 50; }));
    ChatF::gMsgMoveBottom = true;
    const auto few = drawn();
    server.command("lines 1000");
    ChatF::gInputRefreshInterval = 0;
    ASSERT_TRUE(game->waitFor([] { return ChatF::gMsgText.size() > 1000; }));
    ChatF::gMsgMoveBottom = true;
    EXPECT_NEAR(double(drawn()), double(few), 25);
}

TEST_F(Social, LettersAreReadAndKept) {
    server.command("letters 45");
    openMail();
    EXPECT_EQ(MailF::gMASID.size() - 1, 46) << "three pages, and the welcome";
    EXPECT_EQ(std::ranges::count(codes(), std::string("M01")), 3);
    EXPECT_EQ(MailF::gMailQty + MailF::gMailUserQty, 0);

    // Three rows up, then the second in view: the fifth.
    game->drag({450, 800}, {450, 800 - 3 * 146}, 1500);
    game->wait(300);
    game->tap(engine::Vec2{450, 300 + 146 + 70});
    ASSERT_TRUE(game->waitFor([] { return MailF::gMailSystemArrNo > 0 && !NetProcessF::gNetProcessStart; }));
    const int fifth = MailF::gMASSortNo[5];
    EXPECT_EQ(MailF::gMailSystemArrNo, fifth);
    EXPECT_EQ(MailF::gMASStatus[fifth], 1);
    EXPECT_NE(MailF::gMASText[fifth], "");
    const std::int64_t read = MailF::gMASID[fifth];

    openAgain();
    openMail();
    EXPECT_EQ(MailF::gMASID.size() - 1, 46);
    const auto row = [&](std::int64_t id) {
        for (int i = 1; i < MailF::gMASID.size(); ++i) {
            if (MailF::gMASID[i] == id) return i;
        }
        return 0;
    };
    EXPECT_EQ(MailF::gMASStatus[row(read)], 1);
    EXPECT_EQ(unread(), 45);

    // "Delete all" takes what has been read of the tab's own type, and asks twice.
    const int type = MailF::gMASType[row(read)], other = type == MailF::SystemMail ? MailF::UserMail : MailF::SystemMail;
    for (const int tab : {other, type}) {
        MailF::gMailScreen = tab;
        ASSERT_TRUE(tap("Mail/btn_del"));
        answer("\"Confirm\"");
        answer("\"Confirm\"");
        if (tab != type) ::InHub::read("Mail_NoReadMail");
        game->wait(300);
        EXPECT_EQ(row(read) == 0, tab == type);
    }
    openAgain();
    openMail();
    EXPECT_EQ(MailF::gMASID.size() - 1, 45) << "a deleted letter has come back";
}

// The server counts letters as fetched even when their page got lost.
TEST_F(Social, LettersOfALostPageComeWithTheNextOpening) {
    openMail();
    toHub();
    for (const int letters : {10, 30}) {         // the only page gets lost, then the second of two
        SCOPED_TRACE(letters);
        const int before = MailF::gMASID.size();
        const auto firstPage = [before] { return MailF::gMASID.size() > before; };
        server.command("letters " + CStr(letters));
        ASSERT_TRUE(run("U01"));                 // as the hub does by itself
        arrive();
        openOthers();
        if (letters == 10) server.command("M01 damaged times 1");
        ASSERT_TRUE(tap("Main/icon_mailbox"));
        if (letters == 30 && game->waitFor(firstPage)) server.command("M01 damaged times 1");
        ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
        answer("\"Cancel\"");
        ASSERT_TRUE(run("U01"));
        arrive();
        EXPECT_EQ(gNewMail + gNewUserMail, 0);
        openMail();
        EXPECT_EQ(MailF::gMASID.size(), before + letters);
        toHub();
    }
}

TEST_F(Social, ALongLetterScrolls) {
    openMail();
    ASSERT_TRUE(tap("Mail/btn_mail_tapon"));
    ASSERT_TRUE(idle());
    std::string& text = MailF::gMASText[MailF::gMailSystemArrNo];
    text = "First";
    for (int line = 0; line < 40; ++line) text += "\nline";
    const auto top = [&] {
        game->frames(2);
        std::istringstream lines(game->list());
        for (std::string line; std::getline(lines, line);) {
            int x = 0, y = 0;
            const auto place = line.rfind("\"  ");
            if (line.starts_with("\"First") && std::sscanf(line.c_str() + place + 1, "%d,%d", &x, &y) == 2) return y;
        }
        return 0;
    };
    EXPECT_EQ(top(), 370);
    game->drag({1200, 800}, {1200, 500}, 1500);
    EXPECT_NEAR(top(), 70, 20);
    ASSERT_TRUE(tap("Mail/btn_mail_tapoff"));    // opened anew it begins at its top
    EXPECT_EQ(top(), 370);
}

// The server counts them as seen once it has sent them, though the client never got them.
TEST_F(Social, NewGiftsShowAfterALostReply) {
    openGifts();
    const int before = GiftF::gUGT_ID.size();
    server.command("gifts 2");
    ASSERT_TRUE(run("U01"));
    EXPECT_EQ(gNewGift, 2);
    server.command("G01 damaged times 1");
    ASSERT_TRUE(run("G01"));
    MsgBoxF::answerMsgBox(0);
    ASSERT_TRUE(run("U01"));
    EXPECT_EQ(gNewGift, 0);
    toHub();
    openGifts();
    EXPECT_EQ(GiftF::gUGT_ID.size(), before + 2);
}

TEST_F(Social, GiftsAreBookedOnce) {
    server.command("gifts 7");
    openGifts();
    EXPECT_EQ(gNewGift, 0);
    ASSERT_EQ(GiftF::gUGT_ID.size() - 1, 10);
    server.command("G02 wrong-key times 2");               // booked, but the client can't know
    game->drag({500, 900}, {500, 300}, 300);
    game->drag({500, 900}, {500, 300}, 300);
    game->wait(2000);
    const engine::Rect last = GiftF::ButGiftGetList[10];
    ASSERT_GT(last.width, 0) << "the last gift can't be reached";
    const std::int64_t items = gUserItem[1];
    game->tap(engine::Vec2{last.x + 100, last.y + 40});
    ASSERT_TRUE(game->waitFor([] { return EffectF::running(); }));
    EXPECT_EQ(gCredits, 5700);
    EXPECT_EQ(gCredits, holds("credits"));
    EXPECT_EQ(gUserItem[1], items + 7);
    EXPECT_EQ(gUserItem[1], holds("item1"));
    EXPECT_EQ(GiftF::gUGT_Status[10], 1);

    openAgain();
    openGifts();
    EXPECT_EQ(GiftF::gUGT_ID.size() - 1, 9);
}

TEST_F(Social, AnotherAccountFindsNothingOfTheFirst) {
    openChat();
    write("never sent");
    game->frames(3);
    ASSERT_EQ(ChatF::gInputText, "never sent");
    ASSERT_TRUE(tap("Pub/btn_close"));
    idle();
    openMail();
    ASSERT_TRUE(tap("Mail/btn_mail_tapon"));
    ASSERT_TRUE(idle());
    const std::int64_t first = gUserID;
    const std::string password = gPWD;
    const auto logIn = [&](std::int64_t id, const std::string& with) {
        LoginScrF::ResetAllData();
        MainScrF::gFirstDispEvents = 1;      // no daily gift over the hub
        gUserID = id;
        gPWD = with;
        NetProcessF::raise("U01");
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
        arrive();
    };
    logIn(234'567'891, "another123");
    EXPECT_EQ(gUserID, 234'567'891);
    EXPECT_EQ(ChatF::gInputText, "");
    EXPECT_EQ(MailF::gMailSystemArrNo, 0);
    EXPECT_EQ(MailF::gMASID.size(), 1);
    logIn(first, password);
    openMail();
    EXPECT_EQ(MailF::gMASID.size(), 2);
}

TEST_F(Social, TheProfileCountsTheRunningBlock) {
    const int group = RaceF::getRaceGroup(RaceF::gRAICount);
    gURG_RaceCount = RaceF::gRAICount;
    gURG_CurRecord = std::string(70, '0');
    gURG_CurPoint = 54321;              // no part of the player's id, which stands there too
    std::array<int, 4> expected{};
    for (const int race : {3, 20, 41, 70}) {
        gURG_CurRecord[std::size_t(race) - 1] = '1';
        expected[0] += RaceF::gRaceInt[group][race];
        for (int place = 1; place <= 3; ++place) expected[std::size_t(place)] += RaceF::gRaceClass[group][race] == 9 - place;
    }
    ASSERT_EQ(expected[1] + expected[2] + expected[3], 4);
    openOthers();
    ASSERT_TRUE(tap("Main/icon_owner"));
    ASSERT_TRUE(game->waitForScene("UserInfo"));
    ASSERT_TRUE(idle());
    game->wait(900);
    const auto numbers = [&] {               // those of the lower card, from left to right
        std::vector<std::string> found;
        std::istringstream lines(game->list());
        for (std::string line; std::getline(lines, line);) {
            int x = 0, y = 0;
            const auto place = line.find("  ");
            if (line[0] != '"' || std::sscanf(line.c_str() + place, "%d,%d", &x, &y) != 2 || y < 700 || y > 740) continue;
            found.push_back(line.substr(1, line.rfind('"') - 1));
        }
        return found;
    };
    std::vector<std::string> shown;
    for (const int wins : expected) shown.push_back(CStr(wins));
    EXPECT_EQ(numbers(), shown);
    EXPECT_TRUE(game->shows("\"54321\""));
    passTime(4 * 3600);
    EXPECT_EQ(numbers(), (std::vector<std::string>{"0", "0", "0", "0"}));
    EXPECT_FALSE(game->shows("\"54321\""));
}

TEST_F(Social, APasswordIsSetAndChangedAndNeverLogged) {
    testing::internal::CaptureStderr();
    openOthers();
    ASSERT_TRUE(tap("Main/icon_owner"));
    ASSERT_TRUE(game->waitForScene("UserInfo"));
    ASSERT_TRUE(idle());
    const auto enter = [&](std::initializer_list<const char*> words, int top, std::string_view key) {
        game->wait(900);
        ASSERT_TRUE(tap("UserInfo/btn_edit"));
        game->wait(900);
        for (const char* word : words) {
            game->tap(engine::Vec2{1000, float(top + 35)});
            game->type(word);
            top += 100;
        }
        game->wait(100);
        ASSERT_TRUE(tap("Pub/btn_tick_on"));
        ASSERT_TRUE(game->waitFor([&] { return MsgBoxF::gShowMsgBox && !NetProcessF::gNetProcessStart; }));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key));
        game->wait(700);
        ASSERT_TRUE(tap("Pub/btn_close"));
    };
    enter({"first1234", "other1234"}, 430, "User_PasswordNotMatch");
    EXPECT_FALSE(game->shows("\"********\"")) << "she would trust in a password that she doesn't have";
    enter({"first1234", "first1234"}, 430, "User_ChangePasswordSuccess");
    EXPECT_TRUE(game->shows("\"********\""));
    enter({"wrong1234", "next12345", "next12345"}, 380, "User_OldPasswordNotMatch");
    enter({"first1234", "next12345", "next12345"}, 380, "User_ChangePasswordSuccess");
    game->wait(300);
    toHub();
    openChat();
    write("a secret line");
    ASSERT_TRUE(tap("Chat/btn_send"));
    ASSERT_TRUE(game->waitFor([] { return ChatF::gInputInterval > 0; }));
    const std::string log = testing::internal::GetCapturedStderr();
    for (const std::string& secret : {gPWD, gLoginCode, std::string("first1234"), std::string("next12345"), std::string("secret line")})
        EXPECT_EQ(log.find(secret), log.npos);
}

TEST_F(Social, EnteringTheSameRoomAgainAsksWhoIsThere) {
    openChat();
    requests();
    enterRoom(1);
    ASSERT_TRUE(game->waitFor([] { return !ChatF::gShowSelectRoom && !ChatF::gGetRoomUserRefreshTime.empty(); }));
    EXPECT_EQ(std::ranges::count(codes(), std::string("MSG3A")), 1);
}

TEST_F(Social, TheRoomAndTheWorldsRankingTellTheSameWins) {
    openChat();
    ASSERT_TRUE(game->waitFor([] { return ChatF::gRoom_UserID.size() > 1 && !NetProcessF::gNetProcessStart; }));
    UserInfoF::Load_RecordUserWorldRank(true);
    ASSERT_TRUE(game->waitFor([] { return UserInfoF::gRecordUserWorldRank_UserID.size() > 1; }));
    int met = 0;
    for (int row = 1; row < ChatF::gRoom_UserID.size(); ++row) {
        for (int ranked = 1; ranked < UserInfoF::gRecordUserWorldRank_UserID.size(); ++ranked) {
            if (UserInfoF::gRecordUserWorldRank_UserID[ranked] != ChatF::gRoom_UserID[row]) continue;
            EXPECT_EQ(ChatF::gRoom_G1[row], UserInfoF::gRecordUserWorldRank_G1[ranked]);
            ++met;
        }
    }
    EXPECT_GT(met, 0);
}

TEST_F(Social, WithoutARoomOnlyThePickerAsks) {
    ChatF::leaveRoom();
    requests();
    ASSERT_TRUE(tap("Chat/btn_chat"));
    game->wait(15000);
    write("to nobody");
    ASSERT_TRUE(tap("Chat/btn_send"));
    game->wait(500);
    for (const std::string& code : codes()) EXPECT_FALSE(code.starts_with("MSG")) << code;
    ASSERT_TRUE(tap("Chat/btn_room"));
    ASSERT_TRUE(game->waitFor([] { return ChatF::gShowSelectRoom; }));
    ASSERT_TRUE(tap("\"Enter\""));
    ASSERT_TRUE(game->waitFor([] { return ChatF::gMsgText.size() > 1; }));
    EXPECT_GT(ChatF::gUserRoomNo, 0);
}

TEST_F(Social, MailNumbersAreThoseOfTheLastPage) {
    const auto page = [](std::string more, std::int64_t id) {
        gArr = {std::move(more), "0", "0", "0", "1", CStr(id), "-60", "1", "1", "text", "0", "0", ""};
        const NetProcessF::Transaction* transaction = NetProcessF::findTransaction("M01");
        NetProcessF::gServed = transaction;      // what it chains waits
        EXPECT_TRUE(transaction->result());
        NetProcessF::gServed = nullptr;
    };
    gLastMailSysNo = 50;
    page("1", 20);
    EXPECT_EQ(gLastMailSysNo, 20) << "a server may count anew";
    EXPECT_FALSE(MailF::gConnectMail);
    page("1", 20);
    EXPECT_TRUE(MailF::gConnectMail) << "a page without progress is the last one";
    const int rows = MailF::gMASID.size();
    page("0", -5);
    EXPECT_EQ(MailF::gMASID.size(), rows);

    NetProcessF::gServerDiffSec = 7 * 3600;      // a phone far from the server
    page("0", 99);
    int newest = MailF::gMASID.size() - 1;
    while (newest > 0 && MailF::gMASID[newest] != 99) --newest;
    EXPECT_EQ(TimeToRemindTime(MailF::gMASDateTime[newest]), "1" + TxtF::Mail_Min);
    NetProcessF::reset();
}

// The server's side: whoever ran in a race event finds the reward of the rank, once.
TEST(Post, RaceEventsPayTheirRanks) {
    using namespace server;
    const std::time_t today = firstBlock + 2000 * 86'400 + 3600;
    World world;
    Account& account = world.create(0, "Racer", "secret1234");
    deliver(world, account, today);
    const std::size_t welcome = account.gifts.size(), letters = account.letters.size();
    const Edition day = editionAt(5, today);
    for (Race race = day.first(); race < day.end(); ++race) account.results.push_back({race, 1, 1});
    deliver(world, account, today + 86'400);
    deliver(world, account, today + 86'400);
    const auto fromEvents = [](const Gift& gift) { return gift.event == 1005; };
    ASSERT_EQ(std::ranges::count_if(account.gifts, fromEvents), 1);
    EXPECT_GT(account.gifts.size(), welcome);
    const Gift& gift = *std::ranges::find_if(account.gifts, fromEvents);
    EXPECT_EQ(gift.credits, 500);
    EXPECT_EQ(gift.items, "1~12~1~");
    EXPECT_TRUE(std::ranges::count(account.letters, std::string("STM~UserChamp_Title~1~"), &Letter::title) == 1);
    EXPECT_GT(account.letters.size(), letters);
}

// No text comes again within a fortnight, nor from the same owner for months, and only a winner is congratulated.
TEST(Post, OwnersWriteWhatFits) {
    using namespace server;
    std::time_t now = firstBlock + 2000 * 86'400;
    World world;
    Account& account = world.create(0, "Racer", "secret1234");
    deliver(world, account, now);
    std::set<std::pair<std::int64_t, std::string>> written;  // by whom, and what
    const auto titles = [&](bool wins) {
        const auto isToWinner = [&](std::string_view title) {
            return std::ranges::any_of(lettersIn(account.language),
                                       [&](const LetterText& text) { return text.toWinner && text.title == title; });
        };
        std::map<std::string, std::time_t> last;
        int congratulations = 0;
        for (const std::time_t end = now + 60 * 86'400; now < end; now += 5 * 3600) {
            if (wins) account.results.push_back({upcoming(now) - 1, 1, 1});
            const std::int64_t before = account.post.lastId;
            deliver(world, account, now);
            for (Letter& letter : account.letters) {
                letter.read = true;
                if (letter.id <= before || letter.kind != Letter::Personal) continue;
                EXPECT_TRUE(!last.contains(letter.title) || last[letter.title] < now - 14 * 86'400) << letter.title;
                EXPECT_TRUE(written.emplace(letter.sender, letter.title).second) << letter.senderName << ": " << letter.title;
                EXPECT_EQ(letter.body.find('{'), letter.body.npos) << letter.body;
                last[letter.title] = now;
                congratulations += isToWinner(letter.title);
            }
        }
        EXPECT_EQ(congratulations > 0, wins) << congratulations;
        return last.size();
    };
    for (account.language = 1; account.language <= languages; ++account.language) {
        SCOPED_TRACE(account.language);
        account.results.clear();
        EXPECT_GE(titles(false), 10u);
        EXPECT_GE(titles(true), 12u);
    }
}

// Whether or not the player reads the letters, and whatever the clock does.
TEST(Post, SomebodyWritesEverySecondDay) {
    using namespace server;
    std::time_t now = firstBlock + 2000 * day;
    World world;
    Account& account = world.create(0, "Reader", "secret1234");
    for (const bool reads : {true, false}) {
        world.goOn(now + 40 * day);                          // set ahead, and back
        deliver(world, account, now + 40 * day);
        std::time_t newest = now;
        int count = 0;
        for (const std::time_t end = now + 45 * day; now < end; now += day / 4) {
            const std::int64_t before = account.post.lastId;
            world.goOn(now);
            deliver(world, account, now);
            for (Letter& letter : account.letters) {
                letter.read = reads;
                if (letter.id <= before || letter.kind != Letter::Personal) continue;
                newest = now;
                ++count;
            }
            EXPECT_LE(now - newest, 54 * 3600) << dateText(now);
        }
        EXPECT_LE(count, 30);
    }
}

}  // namespace
