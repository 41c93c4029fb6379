// Mail, chat and gifts.
#include "net/reply_records.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "social/chat.h"
#include "social/friends.h"
#include "social/gifts.h"
#include "social/mail.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/region.h"
#include "store/mail.h"
#include "store/store.h"

#include <algorithm>
#include <utility>

using namespace PubF;

namespace NetProcessF {
namespace {

// Gifts.

bool Result_GiftList() {
    if (!replyHolds(rowsEnd(0, GiftF::gifts))) return false;
    GiftF::ClearUserGift();
    ReplyReader().countedRows(GiftF::gifts);
    gNewGift = 0;
    gUserGiftConnected = true;
    MailF::gMailScreen = MailF::GiftBox;
    return true;
}

void GiftGet(RecordWriter& own) { own.field(GiftF::gUGT_ID[GiftF::gCurUGTArrNo]); }

bool Result_GiftGet() {
    if (!replyHolds(5, {0, 1})) return false;
    std::int64_t credits;
    int coin;
    std::string items;
    ReplyReader().read(gCredits, gCoin, credits, coin, items);
    GiftF::gUGT_Status[GiftF::gCurUGTArrNo] = 1;
    ReadyEffectItem(credits, coin, items, "~");
    showEffectItems("Gift_Get_Success");
    return true;
}

// Mail.

void MailSystemList(RecordWriter& own) { own.field(gLastMailSysNo).field(gLastMailUserNo).field(gLastMailGroupNo); }

// A letter that the phone holds already is brought up to date and counts as new.
int mailRow(std::int64_t id) {
    for (int row = 1; row < MailF::gMASID.size(); ++row) {
        if (MailF::gMASID[row] == id) return row;
    }
    const int row = tables::push(MailF::mails);
    MailF::gMASID[row] = id;
    return row;
}

bool Result_MailSystemList() {
    using namespace MailF;
    constexpr int count = 4, fields = 8;
    constexpr std::int64_t longAgo = 10'000 * 86'400LL;
    if (!replyHolds(rowsEnd(count, fields))) return false;
    const bool more = ArrayInt(gArr, 0) == 1;
    ReplyReader in{1};
    in.read(gNewMail, gNewUserMail, gNewGroupMail);
    gMailQty = gNewMail;
    gMailUserQty = gNewUserMail;
    gMailGroupQty = gNewGroupMail;

    std::int64_t newest[3]{};                // by type
    const int rows = rowsAt(in.at++);
    for (int i = 0; i < rows; ++i) {
        std::int64_t id, age;
        in.read(id);
        if (id < 1) {
            in.skip(fields - 1);
            continue;
        }
        const int row = mailRow(id);
        in.read(age, gMASRegion[row], gMASType[row], gMASTitle[row], gMASDetail[row], gMASFromUserID[row])
            .text(gMASFromUserName[row]);
        gMASDateTime[row] = DateToStr(getCurDateTime() + std::clamp<std::int64_t>(age, -longAgo, 0));   // as its age is told
        gMASTitle[row] = TxtF::ChangeSystemMessage(gMASTitle[row], gMASFromUserID[row]);
        gMASStatus[row] = 0;
        SaveDataF::SaveMailSystemDetail(row);
        if (gMASType[row] >= 1 && gMASType[row] <= 3) newest[gMASType[row] - 1] = std::max(newest[gMASType[row] - 1], id);
    }
    bool progress = false;                   // without it the next page would be this one again
    std::int64_t* const last[] = {&gLastMailSysNo, &gLastMailUserNo, &gLastMailGroupNo};
    for (int type = 0; type < 3; ++type) {
        if (newest[type] > 0 && std::exchange(*last[type], newest[type]) != newest[type]) progress = true;
    }
    if (rows > 0) {
        SortMailSystem();
        SaveDataF::SaveMailSystemList();
        SaveDataF::gNeedSaveData = true;
    }
    if (more && progress) {
        chain("M01");
        return true;
    }
    gConnectMail = true;
    gMailScreen = gMailDefaultScreen;
    LoadingBoxF::GoScene("Mail");
    return true;
}

void MailSystemRead(RecordWriter& own) { own.field(MailF::gMASID[MailF::gMailSystemArrNo]); }

bool Result_MailSystemRead() {
    using namespace MailF;
    const int row = gMailSystemArrNo;
    if (!replyHolds(1)) return false;
    if (row < 1 || row >= gMASID.size()) return true;        // it isn't open any more
    gMASText[row] = TxtF::ChangeSystemMessage(ArrayStr(gArr, 0), gMASFromUserID[row]);
    gMASStatus[row] = 1;
    SaveDataF::SaveMailSystemDetail(row);
    SaveDataF::gNeedSaveData = true;
    return true;
}

void MailSystemSend(RecordWriter& own) {
    own.field(toInt64(MsgBoxF::gInputBoxText[1])).text(MsgBoxF::gInputBoxText[3]);
}

bool Result_MailSystemSend() {
    notice("Mail_SendSuccess");
    return true;
}

// Chat.

// The date of the last line that has come.
std::string_view markOf(const ChatF::Talk& talk) { return talk.current > 0 ? std::string_view(talk.mark[talk.current]) : ""; }

void takeLines(ChatF::Talk& talk) {
    RecordWriter lines;
    for (const std::string& field : gArr) lines.field(field);
    ChatF::PushMsg(talk, lines.record);
    ChatF::gInputRefreshInterval = 10000;
}

void RoomMsgSend(RecordWriter& own) {
    own.field(ChatF::gUserRoomNo).field(markOf(ChatF::roomTalk)).field(gUserID).text(gUserName).text(ChatF::gSentText);
}
void GroupMsgSend(RecordWriter& own) {
    own.field(ChatF::gUserRoomNo).field(gGRPID).field(markOf(ChatF::syndicateTalk));
    own.field(gUserID).text(gUserName).text(ChatF::gSentText);
}

// The player may be writing the next one already.
void lineHasArrived() {
    if (ChatF::gInputText == ChatF::gSentText) ChatF::gInputText.clear();
    ChatF::gSentText.clear();
}

template <ChatF::Talk& talk>
bool Result_MsgSend() {
    lineHasArrived();
    ChatF::gInputInterval = 8000;
    takeLines(talk);
    talk.toEnd = true;
    return true;
}

void RoomMsgGet(RecordWriter& own) { own.field(ChatF::gUserRoomNo).field(markOf(ChatF::roomTalk)); }
void GroupMsgGet(RecordWriter& own) { own.field(gGRPID).field(markOf(ChatF::syndicateTalk)); }

template <ChatF::Talk& talk>
bool Result_MsgGet() {
    for (std::size_t at = 0; at < gArr.size(); at += 4) {    // her line is among them when its own answer was lost
        const bool isOwn = ArrayInt64(gArr, std::int64_t(at) + 1) == gUserID;
        if (isOwn && ArrayText(gArr, std::int64_t(at) + 3) == asTyped(ChatF::gSentText)) lineHasArrived();
    }
    takeLines(talk);
    return true;
}

// Who of these is online: their ids, each with "~" behind it.
void addUsers(RecordWriter& own, const List<std::int64_t>& users) {
    RecordWriter ids{.record = {}, .separator = "~"};
    for (int row = 1; row < users.size(); ++row) {
        if (users[row] > 0) ids.field(users[row]);
    }
    own.field(ChatF::gUserRoomNo).field(ids.record);
}
void markOnline(const List<std::int64_t>& users, List<int>& online) {
    const Fields there = getData2(ArrayStr(gArr, 0), "~");
    for (int row = 1; row < users.size(); ++row) online[row] = std::ranges::count(there, CStr(users[row])) > 0;
}

void FriendOnline(RecordWriter& own) { addUsers(own, FriendF::gFriend_UserID); }

bool Result_FriendOnline() {
    markOnline(FriendF::gFriend_UserID, FriendF::gFriend_Online);
    FriendF::SortFriendList();
    ChatF::gGetFriendOnlineRefreshTime = DateToStr(NowAddSec(60));
    return true;
}

void GroupOnline(RecordWriter& own) { addUsers(own, UserGroupF::gGroupMember_UserID); }

bool Result_GroupOnline() {
    markOnline(UserGroupF::gGroupMember_UserID, UserGroupF::gGroupMember_Online);
    ChatF::gGetGroupOnlineRefreshTime = DateToStr(NowAddSec(60));
    return true;
}

void RoomUserGet(RecordWriter& own) { own.field(ChatF::gUserRoomNo); }

bool Result_RoomUserGet() {
    using namespace ChatF;
    constexpr int ownFields = 5;
    const int own = rowsEnd(0, roomUsers);
    if (!replyHolds(own)) return false;
    tables::clear(roomUsers);
    bool listed = false;
    ReplyReader in;
    for (int row : in.countedRows(roomUsers)) listed = listed || gRoom_UserID[row] == gUserID;
    if (!listed) {
        const int row = tables::push(roomUsers);
        gRoom_UserID[row] = gUserID;
        gRoom_UserName[row] = gUserName;
        gRoom_FBID[row] = CStr(gGirlNo);
        if (replyHolds(fieldsEnd(own, ownFields))) {
            in.read(gRoom_WorldTopTrainer[row], gRoom_WorldTopHorse[row], gRoom_RegionTopTrainer[row],
                    gRoom_RegionTopHorse[row], gRoom_NoofCup[row]);
        }
        gRoom_INT[row] = gUserINT;
        gRoom_G1[row] = gUserG1;
    }
    SortRoomUser();
    gGetRoomUserRefreshTime = DateToStr(NowAddSec(60));
    return true;
}

// The chat rooms: three lists, shown as one.
int roomsEnd(int first) { return rowsEnd(rowsEnd(rowsEnd(first, 3), 3), 3); }

int FillRoomList(int lNo) {
    tables::clear(RoomListF::rooms);
    ReplyReader in{lNo};
    for (int list = 0; list < 3; ++list) in.countedRows(RoomListF::rooms);
    return in.at;
}

bool Result_UserRoomList() {
    if (!replyHolds(roomsEnd(0))) return false;
    FillRoomList(0);
    RoomListF::gUserGetRoomRefreshTime = DateToStr(NowAddSec(60));
    ChatF::gShowSelectRoom = true;
    return true;
}

void UserChangeRoom(RecordWriter& own) { own.field(RoomListF::gRoomList_SelectRoomNo); }

bool Result_UserChangeRoom() {
    if (!replyHolds(roomsEnd(1))) return false;
    ChatF::gUserRoomNo = ArrayInt(gArr, 0);
    ChatF::gRoomFirstLoadData = false;
    ChatF::gGetRoomUserRefreshTime.clear();              // also when it is the room that the player was in
    RoomListF::gUserGetRoomRefreshTime.clear();
    FillRoomList(1);
    ChatF::Reset_ChatRoom();
    ChatF::gShowSelectRoom = false;
    return true;
}

// After a poll that has failed in whatever way the chat is quiet for a while. The player hears of it once, unless she is
// busy with something else.
void Ended_Poll(std::string_view status) {
    ChatF::gPollPause = status.empty() ? 0 : 10000;
    if (status.empty() || status == "E" || ChatF::gFailureTold || !popup::hasTouch("Chat")) return;
    ChatF::gFailureTold = true;
    CheckStandardError(status);
}

constexpr Refusal giftRefusals[] = {
    {"1", "Gift_Expired"},
    {"2", "Gift_Get", {}, [] { GiftF::gUGT_Status[GiftF::gCurUGTArrNo] = 1; }},
};
constexpr Refusal mailRefusals[] = {
    {"1", "Mail_BoxFull"},
    {"0,2-", "", {}, [] { MsgBoxF::Start_MsgBox(TxtF::getMsg("Sys_AccountErrorRelogin"), MsgBoxF::MsgBox::ToTitle); }},
};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"U19", Record, None, "vld", nullptr, Result_UserRoomList},
    {"U20", Care, Resent, "vldupk+n", UserChangeRoom, Result_UserChangeRoom},
    {"G01", Game, None, "fvldupk", nullptr, Result_GiftList},
    {"G02", Game, Resent, "ffvldupk+n", GiftGet, Result_GiftGet, giftRefusals},
    {"M01", Care, None, "fvldfupk+", MailSystemList, Result_MailSystemList},
    {"M02", Care, None, "vfffld+", MailSystemRead, Result_MailSystemRead},
    {"M03", Care, None, "vldupk+", MailSystemSend, Result_MailSystemSend, mailRefusals},
    {"MSG1", Message, None, "+", RoomMsgSend, Result_MsgSend<ChatF::roomTalk>},
    {"MSG2", Message, None, "+", RoomMsgGet, Result_MsgGet<ChatF::roomTalk>, {}, Ended_Poll},
    {"MSG3", Message, None, "+", RoomUserGet, Result_RoomUserGet, {}, Ended_Poll},
    {"MSG6", Message, None, "+", FriendOnline, Result_FriendOnline, {}, Ended_Poll},
    {"MSG7", Message, None, "+", GroupMsgSend, Result_MsgSend<ChatF::syndicateTalk>},
    {"MSG8", Message, None, "+", GroupMsgGet, Result_MsgGet<ChatF::syndicateTalk>, {}, Ended_Poll},
    {"MSG9", Message, None, "+", GroupOnline, Result_GroupOnline, {}, Ended_Poll},
};

}  // namespace

extern constinit const Family messageTransactions{rows};

}  // namespace NetProcessF
