// The rules of syndicates.
#include "social/syndicate.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "state/prices.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <algorithm>
#include <initializer_list>

using namespace PubF;

namespace UserGroupF {
namespace {

// Checks what the player wants to do with a syndicate against the local state, and keeps the local
// lists in order. The asking functions refuse early with a notice, or put what the request carries
// into globals and raise a numbered transaction, often from the callback of a dialog. Table rows
// count from 1, so row 0 is skipped throughout and can stand for "not found". Changes to the lists
// also update the counts, the selection or the order that depend on them.
constexpr int mostSubLeaders = 3, mostSeniors = 8, g1WinsOfSubLeader = 10, winsOfSenior = 3, g1WinsOfFounder = 3;

// Starts behind row 0, which holds no member.
std::int64_t inPosition(int position) {
    return std::count(&gGroupMember_Position[0] + 1, &gGroupMember_Position[0] + gGroupMember_Position.size(), position);
}

// The key of a member's place in the record that is shown. The leader stands first where she is no competitor.
std::string sortKey(int row) {
    // The figures are joined by weight and each has the same width for all members, so a later one
    // decides only where the earlier ones are equal. The leader's key begins with "1" and all
    // others with "0", which outweighs any figure.
    const auto join = [row](std::initializer_list<const List<std::int64_t>*> figures) {
        std::string key = gGroupMember_Position[row] == Leader ? "1" : "0";
        for (const auto* figure : figures) key += sortDigits((*figure)[row], 8);
        return key;
    };
    switch (gField_Group_Record) {
    // Here and in ThisSeason the key has no leading digit for the leader, who is ranked like
    // everyone else. Gold and coin are added one for one and weigh more than credits.
    case Contributions: {
        constexpr std::int64_t most = 9'999'999'999;
        return sortDigits(std::min(gGroupMember_GoldIn[row], most) + std::min(gGroupMember_CoinIn[row], most), 10) +
               sortDigits(gGroupMember_CreditsIn[row], 10);
    }
    case OwnersRecord: return join({&gGroupMember_UserG1, &gGroupMember_UserG2, &gGroupMember_UserG3});
    case ThisSeason: {
        std::string key;
        for (const auto* figure : {&gGroupMember_CurPoint, &gGroupMember_CurG1, &gGroupMember_CurG2, &gGroupMember_CurG3,
                                   &gGroupMember_CurSecond, &gGroupMember_CurThird, &gGroupMember_CurFourth})
            key += sortDigits((*figure)[row], 5);
        return key;
    }
    default:
        return join({&gGroupMember_G1, &gGroupMember_G2, &gGroupMember_G3, &gGroupMember_Second, &gGroupMember_Third,
                     &gGroupMember_Fourth});
    }
}

// ids must be a column of the same table, since both are read by the same row. Going from the last
// row down means that a row moving up after an erase has already been looked at; duplicates go
// too.
void eraseById(tables::Columns table, const List<std::int64_t>& ids, std::int64_t id) {
    for (int row = tables::size(table) - 1; row > 0; --row) {
        if (ids[row] == id) tables::erase(table, row);
    }
}

// The size includes row 0: size 5 means 4 entries. A table of size 0 gives 0 and not -1.
int rowsOf(tables::Columns table) { return std::max(tables::size(table) - 1, 0); }

// A leader's payment to all others.
void confirmPayment() {
    // A negative entry counts as 0, so a payment can't take anything from the members.
    const auto amount = [](int number) { return std::max<std::int64_t>(toInt64(MsgBoxF::gInputBoxText[number]), 0); };
    // The leader gets nothing. With 5 members and 10 gold each, others is 4 and the total is 40.
    const std::int64_t others = std::max(gGroupInfo_Member - 1, 0);
    gGroupLeaderPaidMember_Gold = amount(1);
    gGroupLeaderPaidMember_Coin = amount(2);
    gGroupLeaderPaidMember_Credits = amount(3);
    gGroupLeaderPaidMember_TotalGold = gGroupLeaderPaidMember_Gold * others;
    gGroupLeaderPaidMember_TotalCoin = gGroupLeaderPaidMember_Coin * others;
    gGroupLeaderPaidMember_TotalCredits = gGroupLeaderPaidMember_Credits * others;
    // At least one of the three amounts must be above 0. After that the first one that the
    // syndicate can't cover is the one reported, in the order gold, coin, credits.
    if (gGroupLeaderPaidMember_Gold + gGroupLeaderPaidMember_Coin + gGroupLeaderPaidMember_Credits < 1) {
        MsgBoxF::notice("Group_InputCreditsorCoin");
    } else if (gGroupInfo_Gold < gGroupLeaderPaidMember_TotalGold) {
        MsgBoxF::notice("Group_GoldNotEnough", {gGroupInfo_Gold});
    } else if (gGroupInfo_Coin < gGroupLeaderPaidMember_TotalCoin) {
        MsgBoxF::notice("Group_CoinNotEnough", {gGroupInfo_Coin});
    } else if (gGroupInfo_Credits < gGroupLeaderPaidMember_TotalCredits) {
        MsgBoxF::notice("Group_CreditsNotEnough", {gGroupInfo_Credits});
    } else {
        NetProcessF::raise("N12");
    }
}

}  // namespace

// The way in, and lists.

void PrepareUserGroupList() {
    // The fetched data serves only while no action or message is counted and its time hasn't run
    // out. ClearUserGroupData sets that time to 0, which forces a new N01.
    const bool holds = gGroupAction + gGroupMsg < 1 && localNow() <= gGroup_UpdateTime;
    if (holds) LoadingBoxF::GoScene("UserGroup");
    else NetProcessF::raise("N01");
}

void PrepareGroupRequestList() {
    if (gGroupInfo_InviteMemberRefresh) gUserGroupInfo = Requests;
    else NetProcessF::raise("N04");
}

void PrepareMemberList(bool lChat) {
    // Set before the request is raised, so that it already tells whom the members are for when the
    // reply comes.
    gGroupInfo_isChatConnect = lChat;
    if (!gGroupInfo_GroupMemberRefresh) NetProcessF::raise("N08");
    else if (!lChat) gUserGroupInfo = Members;
}

int memberRow(std::int64_t user) {
    for (int row = 1; row < tables::size(members); ++row) {
        if (gGroupMember_UserID[row] == user) return row;
    }
    return 0;
}

// Keys are built anew for all rows first, because figures or positions may have changed. Sorting
// moves rows, so don't keep a row number across this call; the selection is held as a member's id
// for that reason.
void SortGroupMemberList() {
    if (gField_Group_Record == Competition) return;        // it keeps the order of the record before
    for (int row = 1; row < tables::size(members); ++row) gGroupMember_SortKey[row] = sortKey(row);
    tables::sort(members, gGroupMember_SortKey, 2);
}

void DeleteGroupMemberList(std::int64_t lUserID) {
    eraseById(members, gGroupMember_UserID, lUserID);
    gGroupInfo_Member = rowsOf(members);
    // The selection must not name a member who is gone; 0 makes the first one show.
    if (gSelectGroupMember == lUserID) gSelectGroupMember = 0;
}

void DeleteUserGroupRequest(std::int64_t lUserID) {
    eraseById(joinRequests, gGroupRequest_UserID, lUserID);
    gGroupInfo_InviteMember = rowsOf(joinRequests);
}

void DeleteUserGroupList(std::int64_t lGRPID) { eraseById(syndicatesToJoin, gGroupList_ID, lGRPID); }

void setPosition(std::int64_t user, int position) {
    // Row 0 means that the user isn't in the list, and then no position changes. The sort follows
    // because the position is part of the key in some records.
    if (const int row = memberRow(user)) gGroupMember_Position[row] = position;
    SortGroupMemberList();
}

// What the player asks for.

void PrepareInputGroupName() {
    if (gUserG1 < g1WinsOfFounder) return MsgBoxF::notice("Group_Create3G1");
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::GroupName, "", "", "");
    MsgBoxF::explainInput(TxtF::getMsg("Group_CreatePrice", {gCreateGroupCoin}));
    MsgBoxF::whenEntered([] {
        gInputGroupName = MsgBoxF::gInputBoxText[1];
        // The price is checked only once a name has been entered, against the coin held at that
        // moment.
        if (gCoin < gCreateGroupCoin) MsgBoxF::NoCoin();
        else NetProcessF::raise("N02");
    });
}

// N05 takes its player from gGroupRequestAccept_UserID, which has to be set before this call.
void PrepareRequestAccept() {
    if (gGroupInfo_Member >= gGroupInfo_MaxMember) return MsgBoxF::notice("Group_MemberFull", {gGroupInfo_MaxMember});
    NetProcessF::raise("N05");
}

void PrepareInviteFromGRPID() {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::MemberId, "", "", "");
    MsgBoxF::whenEntered([] {
        gGroupRequestAccept_UserID = toInt64(MsgBoxF::gInputBoxText[1]);
        NetProcessF::raise("N05");
    });
}

void askForPayment() {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::LeaderPayment, "", "", "");
    MsgBoxF::whenConfirmed(confirmPayment);
}

void askForNotice() {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::Notice, gGroupInfo_PrivateNotice, "", "");
    MsgBoxF::whenEntered([] {
        // Set only when the text is entered, so closing the box leaves the values of the last
        // change alone. The type tells N06 that the notice is meant and not the recruiting.
        gGroupChangeInfo_Type = Notice;
        gGroupChangeInfo_PrivateNotice = asTyped(MsgBoxF::gInputBoxText[1]);
        NetProcessF::raise("N06");
    });
}

void askToQuit() {
    const bool leads = gGRPPosition == Leader;
    // A leader can leave only as the last member, and is then asked a question of her own.
    if (leads && gGroupInfo_Member >= 2) return MsgBoxF::notice("Group_LeaderQuitMemberFirst");
    MsgBoxF::ask(TxtF::getMsg(leads ? "Group_LeaderQuit" : "Group_MemberQuit"), [] { NetProcessF::raise("N11"); });
}

void askForNewLeader(int member) {
    if (gGroupMember_UserID[member] == gUserID) return MsgBoxF::notice("Group_ChangeLeaderToOther");
    // Id and name are copied now: the request goes out after the answer, and by then a sort may
    // have moved the row.
    gGroupChangeLeader_UserID = gGroupMember_UserID[member];
    gGroupChangeLeader_UserName = gGroupMember_UserName[member];
    MsgBoxF::ask(TxtF::getMsg("Group_ConfirmChangeLeader", {gGroupChangeLeader_UserName}), [] { NetProcessF::raise("N13"); });
}

void askToRemove(int member) {
    gGroupLeaderQuitMember_UserID = gGroupMember_UserID[member];
    gGroupLeaderQuitMember_UserName = gGroupMember_UserName[member];
    MsgBoxF::ask(TxtF::getMsg("Group_LeaderQuitMember", {gGroupLeaderQuitMember_UserName}), [] { NetProcessF::raise("N10"); });
}

void askForPosition(int member, int position) {
    // Positions rise with rank (0, 1, 8, 9), so a larger number is a promotion.
    const bool up = position > gGroupMember_Position[member];
    if (position == SubLeader) {
        if (gGroupMember_G1[member] < g1WinsOfSubLeader) return MsgBoxF::notice("Group_SubLeaderWin10G1");
        // Counted before the change: with 2 sub-leaders a third may follow, with 3 the request is
        // refused.
        if (inPosition(SubLeader) >= mostSubLeaders) return MsgBoxF::notice("Group_NoofSubLeader");
    }
    if (position == Senior) {
        // Only a rise to senior needs the wins. A sub-leader stepping down from 8 to 1 is spared
        // them, but still needs a free place among the eight.
        if (up && gGroupMember_First[member] < winsOfSenior) return MsgBoxF::notice("Group_SeniorWin3Races");
        if (inPosition(Senior) >= mostSeniors) return MsgBoxF::notice("Group_NoofSenior");
    }
    gGroupChangePosition_UserID = gGroupMember_UserID[member];
    gGroupChangePosition_UserName = gGroupMember_UserName[member];
    gGroupChangePosition_Position = position;
    MsgBoxF::ask(TxtF::getMsg(up ? "Group_ChangePositionUp" : "Group_ChangePositionDown",
                              {gGroupChangePosition_UserName, TxtF::Group_Grade[position]}),
                 [] { NetProcessF::raise("N23"); });
}

void askToDeleteRecord(int type) {
    // The empty first entry lets type, which runs from 1 to 3, serve directly as the index.
    constexpr std::string_view questions[] = {"", "Group_DeleteRecordG1", "Group_DeleteTotalRecord", "Group_DeleteCupRecord"};
    gGroupDeleteRecordType = type;
    MsgBoxF::ask(TxtF::getMsg(questions[type]), [] { NetProcessF::raise("N14"); });
}

bool isOpen(Action action, int position) {
    const bool leads = gGRPPosition == Leader;
    // Plain members and seniors may do nothing, and nobody may act on an equal or higher position:
    // a sub-leader (8) can remove a senior (1) but not another sub-leader.
    if (gGRPPosition < SubLeader || position >= gGRPPosition) return false;
    switch (action) {
    // Leadership passes only to a sub-leader, so a plain member or senior has to be promoted
    // first.
    case Action::ChangeLeader:
    case Action::DownSenior: return leads && position == SubLeader;
    case Action::UpSubLeader: return leads && position < SubLeader;
    case Action::UpSenior: return position == PlainMember;
    case Action::DownNormal: return position > PlainMember;
    case Action::Remove: return true;
    }
    return false;
}

// The message board.

void InsertMessage(std::string_view lDateTime, std::string_view lDetail, std::int64_t lUserID, std::string_view lUserName) {
    // The ring fills downwards, so older messages have the higher numbers: from 1 the next place
    // is 100, then 99. The 101st message lands on 100 again and replaces the oldest.
    gMessage_CurNo = gMessage_CurNo > 1 ? gMessage_CurNo - 1 : gMessage_Max;
    gMessage_Detail[gMessage_CurNo] =
        RecordWriter().field(lDateTime).field(lDetail).field(lUserID).field(lUserName).record;
}

void ClearMessage() {
    gMessage_Detail.clear();
    gMessage_CurNo = 1;
}

void getGroupNewLevel(int lLevel) {
    struct Level {
        int wins, credits, coin, gold;
    };
    constexpr Level levels[] = {
        {50, 1000, 0, 0},          {100, 2000, 0, 0},         {200, 3000, 100, 0},       {400, 4000, 200, 0},
        {600, 5000, 300, 0},       {800, 6000, 400, 0},       {1000, 8000, 500, 10},     {1200, 8000, 500, 20},
        {1400, 10000, 500, 30},    {1700, 10000, 500, 40},    {2000, 10000, 500, 50},    {2500, 15000, 700, 70},
        {3500, 15000, 700, 70},    {5000, 15000, 700, 70},    {7500, 20000, 1000, 100},  {10000, 20000, 1000, 100},
        {15000, 20000, 1000, 100}, {20000, 20000, 1000, 100}, {25000, 30000, 2000, 200}};
    constexpr int roomAtFirst = 11;
    // The table covers levels 0 to 18. Level 3 gives 400 wins, 4000 credits, 200 coin, no gold and
    // room for 11 + 3 = 14 members; level 19 or a negative one gives 0 throughout.
    const bool known = lLevel >= 0 && lLevel < int(std::size(levels));
    const Level level = known ? levels[lLevel] : Level{};
    gGroupUp_NoofG1 = level.wins;
    gGroupUp_MaxMember = known ? roomAtFirst + lLevel : 0;
    gGroupUp_Credits = level.credits;
    gGroupUp_Coin = level.coin;
    gGroupUp_Gold = level.gold;
}

// Leaving.

void ClearUserGroupData() {
    gGRPID = 0;
    gGRPPosition = PlainMember;
    gUserGroupInfo = ToJoin;
    gGroupInfo_Member = 0;
    gGroupInfo_UserID = 0;
    gGroupInfo_UserName.clear();
    gGroupInfo_Name.clear();
    gGroup_UpdateTime = 0;
    // With both flags down, the next visit to requests or members fetches them again instead of
    // showing the emptied tables.
    gGroupInfo_InviteMemberRefresh = gGroupInfo_GroupMemberRefresh = false;
    gSelectGroupMember = 0;
    // The column arrays differ in length and so in type; converting each to tables::Columns lets
    // one loop take them all.
    for (const tables::Columns table : {tables::Columns(syndicatesToJoin), tables::Columns(joinRequests),
                                        tables::Columns(members), tables::Columns(championshipEntries),
                                        tables::Columns(groupFights), tables::Columns(fighters1), tables::Columns(fighters2)})
        tables::clear(table);
    ClearMessage();
}

void QuitGroupProcess() {
    ClearUserGroupData();
    // No scene changes here; the flag only signals that the screen is to be left.
    gConfirmQuitGroupProcess = true;
}

}  // namespace UserGroupF
