// Syndicates.
#include "net/reply.h"
#include "programme/timetable.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "social/syndicate.h"
#include "state/region.h"

#include <algorithm>

using namespace PubF;

namespace NetProcessF {

// Reads one syndicate's record from field lNo of gArr into the globals and returns the index after
// the last field. The reader moves on with each value, so the order of the calls is the order of
// the reply, and a field left out would shift the ones after it. The callers check beforehand that
// the reply is long enough.
int FillGroupInfo(int lNo) {
    using namespace UserGroupF;
    // Must come before the reading, which overwrites gGRPID: afterwards the old and new ids could
    // no longer be compared.
    if (gGRPID != ArrayInt64(gArr, lNo)) ClearUserGroupData();       // another one's members and requests
    ReplyReader in{lNo};
    in.read(gGRPID, gGRPPosition, gGroupInfo_UserID)
        .text(gGroupInfo_UserName)
        .text(gGroupInfo_Name)
        .read(gGroupInfo_Region, gGroupInfo_Level, gGroupInfo_CreateDate, gGroupInfo_Member, gGroupInfo_MaxMember)
        .read(gGroupInfo_InviteMember, gGroupInfo_WorldRank)
        .read(gGroupInfo_INT, gGroupInfo_G1, gGroupInfo_G2, gGroupInfo_G3)
        .read(gGroupInfo_First, gGroupInfo_Second, gGroupInfo_Third, gGroupInfo_Fourth, gGroupInfo_Lost)
        .read(gGroupInfo_CurPoint, gGroupInfo_CurINT, gGroupInfo_CurG1, gGroupInfo_CurG2, gGroupInfo_CurG3)
        .read(gGroupInfo_CurFirst, gGroupInfo_CurSecond, gGroupInfo_CurThird, gGroupInfo_CurFourth, gGroupInfo_CurLost)
        .read(gGroupInfo_NoofTopGroup, gGroupInfo_InviteOpen)
        .text(gGroupInfo_PrivateNotice)
        .read(gGroupInfo_Gold, gGroupInfo_Credits, gGroupInfo_Coin);
    // The two dates are read with -9999 for no date, the value Result_GroupCreate() writes for a
    // syndicate without a competition.
    gGroupInfo_ChampStartDate = in.date(ReplyReader::NoDate::Minus9999);
    gGroupInfo_ChampEndDate = in.date(ReplyReader::NoDate::Minus9999);
    in.read(gGroupInfo_ChampType, gGroupInfo_ChanpPrize);
    // This changes the view as well. A caller that wants to keep the old view has to save it
    // first, as Result_GroupList() does.
    gUserGroupInfo = gGRPID != 0 ? Own : ToJoin;
    return in.at;
}

bool FillGroupChampFightList(int lNo) {
    using namespace UserGroupF;
    // Checked before the table is cleared, so a reply that is too short leaves the old fights
    // standing.
    if (!replyHolds(rowsEnd(lNo, groupFights))) return false;
    tables::clear(groupFights);
    for (int row : ReplyReader{lNo}.countedRows(groupFights)) {
        // The time of the race isn't in the reply: it is worked out from the race count and cut to
        // 16 characters.
        gGroupChampFight_RaceCountStr[row] =
            Left(DateToStr(RaceF::getDateTimeFromRacCount(gGroupChampFight_RaceCount[row])), 16);
        // An empty first name stands for the player's own syndicate.
        if (gGroupChampFight_GRP_Name1[row].empty()) gGroupChampFight_GRP_Name1[row] = gGroupInfo_Name;
    }
    return true;
}

namespace {

using namespace UserGroupF;

// What several refusals mean.

void hasLeft() {
    notice("Group_QuitAlready");
    QuitGroupProcess();
}

void isInAnother() {
    notice("Group_ChangeGroup");
    // The refusal may carry the record of the syndicate the player really belongs to, from field 1
    // on. Without it there is just the message.
    if (replyHolds(fieldsEnd(1, groupInfoFields))) FillGroupInfo(1);
}

void joinedAlready() {
    notice("Group_Exists");
    if (replyHolds(fieldsEnd(1, groupInfoFields))) FillGroupInfo(1);
}

// The player's position, which the reply has brought, is too low.
void showsOwnPosition() { setPosition(gUserID, gGRPPosition); }
// For a player whose position no longer lets her deal with requests: the view of them is closed.
void backToOwn() { gUserGroupInfo = Own; }

// The syndicate's id, which most requests carry.
void syndicate(RecordWriter& own) { own.field(gGRPID); }
// The global is a template argument, so each use becomes a plain function that fits the table of
// transactions, and the id is read when the request is written.
template <auto& id>
void syndicateAndUser(RecordWriter& own) { own.field(gGRPID).field(id); }

// Joining.

bool Result_GroupList() {
    // Field 0 tells which of two replies this is. Other than 0, one syndicate's record follows
    // from field 1; with 0, a counted list of those to join.
    const bool inOne = ArrayInt64(gArr, 0) != 0;
    if (!replyHolds(inOne ? fieldsEnd(1, groupInfoFields) : rowsEnd(1, syndicatesToJoin))) return false;
    // Saved because FillGroupInfo() goes to the first page, which would throw the player out of,
    // say, the member list when N01 runs again within the scene.
    const int view = gUserGroupInfo;
    tables::clear(syndicatesToJoin);
    if (inOne) {
        FillGroupInfo(1);
    } else {
        // Nothing else clears the id on this path, as FillGroupInfo() isn't called.
        gGRPID = 0;
        gUserGroupInfo = ToJoin;
        ReplyReader{1}.countedRows(syndicatesToJoin);
    }
    // Neither list is up to date any more. The flags turn true again when the lists arrive.
    gGroupInfo_InviteMemberRefresh = gGroupInfo_GroupMemberRefresh = false;
    gGroupAction = gGroupMsg = 0;
    gGroup_UpdateTime = localNow() + 1800;
    // Asked for by its own scene, it changes no view.
    if (LoadingBoxF::gCurrentScene != "UserGroup") LoadingBoxF::GoScene("UserGroup");
    else if (inOne) gUserGroupInfo = view;
    return true;
}

void GroupCreate(RecordWriter& own) { own.text(gInputGroupName); }

bool Result_GroupCreate() {
    // Field 0 is the new syndicate's id, field 1 the coins left to the player and field 2 the most
    // members it may have.
    if (!replyHolds(3, {0, 1})) return false;
    // The record of a syndicate that has only just begun.
    const Fields reply = gArr;
    // The reply is too short for FillGroupInfo(), so a full record is put together in the order
    // that function reads. A field added there must be added here as well.
    RecordWriter fresh;
    fresh.field(reply[0]).field(int(Leader)).field(gUserID).text(gUserName).text(gInputGroupName);
    // Level 0, today's date, and one member, the founder, out of the limit from the reply.
    fresh.field(gUserRegion).field(0).field(Left(DateToStr(localNow()), 10)).field(1).field(reply[2]);
    // Fields 0 to 9 are written by now. These 22 zeros are fields 10 to 31, from the number of
    // requests to gGroupInfo_NoofTopGroup.
    for (int field = 10; field < 32; ++field) fresh.field(0);              // no requests, ranks or races yet
    // Field 32 opens the syndicate to requests. Then come an empty notice, three empty funds, two
    // missing dates, and a competition without type or prize.
    fresh.field(1).field("").field(0).field(0).field(0).field(-9999).field(-9999).field(0).field("");
    // FillGroupInfo() reads gArr, so the made-up record takes its place for the call and the reply
    // is put back after it.
    gArr = getData2(fresh.record, gSep);
    FillGroupInfo(0);
    gArr = reply;
    // Needs the real reply again: in the made-up record, field 1 is the position.
    gCoin = ArrayInt64(gArr, 1);
    gGroupAction = 0;
    gGroup_UpdateTime = localNow() + 1800;
    notice("Group_CreateSuccess");
    return true;
}

void GroupAddRequest(RecordWriter& own) { own.field(gGroupAddRequestID); }
// Shared by the success and by several refusals, after which asking again would lead nowhere.
void forgetAsked() { DeleteUserGroupList(gGroupAddRequestID); }

bool Result_GroupAddRequest() {
    notice("Group_InviteSend");
    forgetAsked();
    return true;
}

// Those who want to join.

bool Result_GroupRequestList() {
    if (!replyHolds(rowsEnd(0, joinRequests))) return false;
    tables::clear(joinRequests);
    ReplyReader().countedRows(joinRequests);
    // The number on the request button follows the rows that came, not the earlier count. Row 0 is
    // taken off, and the maximum keeps an empty table from giving -1.
    gGroupInfo_InviteMember = std::max(tables::size(joinRequests) - 1, 0);
    gGroupInfo_InviteMemberRefresh = true;
    gUserGroupInfo = Requests;
    return true;
}

// Uses the id set at the tap, so it works for the refusals too, whose replies needn't name the
// applicant.
void forgetApplicant() { DeleteUserGroupRequest(gGroupRequestAccept_UserID); }

bool Result_GroupRequestAccept() {
    if (!replyHolds(1)) return false;
    notice("Group_RequestAcceptSuccess", {ArrayText(gArr, 0)});
    forgetApplicant();
    // Never above the limit: with 30 of 30 members the count stays at 30.
    gGroupInfo_Member = std::min(gGroupInfo_Member + 1, gGroupInfo_MaxMember);
    // The list in memory lacks the new member, so it counts as out of date.
    gGroupInfo_GroupMemberRefresh = false;
    return true;
}

bool Result_GroupRequestDelete() {
    DeleteUserGroupRequest(gGroupRequestDelete_UserID);
    return true;
}

void GroupChangeInfo(RecordWriter& own) {
    // Notice and recruiting state are both sent, whichever was changed; the type says which one is
    // meant.
    own.field(gGRPID).field(gGroupChangeInfo_Type).text(gGroupChangeInfo_PrivateNotice).field(gGroupChangeInfo_InviteOpen);
}

bool Result_GroupChangeInfo() {
    // The reply needn't repeat the new value: it is taken from what was sent, and just for the
    // setting that was changed.
    if (gGroupChangeInfo_Type == Notice) {
        gGroupInfo_PrivateNotice = gGroupChangeInfo_PrivateNotice;
        notice("Group_ChangeInfoSuccess");
    } else if (gGroupChangeInfo_Type == Recruiting) {
        gGroupInfo_InviteOpen = gGroupChangeInfo_InviteOpen;
        notice(gGroupInfo_InviteOpen == 1 ? "Group_ChangeInviteOpen_1" : "Group_ChangeInviteOpen_2");
    }
    return true;
}

// Members.

bool Result_GroupMemberList() {
    // As with the other lists, a reply that is too short is turned down before anything is
    // cleared.
    if (!replyHolds(rowsEnd(0, members))) return false;
    tables::clear(members);
    ReplyReader().countedRows(members);
    gGroupInfo_GroupMemberRefresh = true;
    SortGroupMemberList();
    // With gGroupInfo_isChatConnect set, the list is taken in but the view stays.
    if (!gGroupInfo_isChatConnect) gUserGroupInfo = Members;
    return true;
}

// The name is handed in from the request's own globals, since the member's row is deleted before
// the message is written.
void hasQuit(std::int64_t user, const std::string& name) {
    DeleteGroupMemberList(user);
    notice("Group_MemberQuitAlready", {name});
}

bool Result_GroupLeaderQuitMember() {
    DeleteGroupMemberList(gGroupLeaderQuitMember_UserID);
    notice("Group_LeaderQuitMemberSuccess", {gGroupLeaderQuitMember_UserName});
    return true;
}

bool Result_GroupMemberQuit() {
    QuitGroupProcess();
    return true;
}

bool Result_GroupChangeLeader() {
    // The former leader becomes sub-leader. Her position is held twice, in gGRPPosition, which
    // decides about her buttons, and in her row of the list, so both are set.
    gGRPPosition = SubLeader;
    setPosition(gUserID, SubLeader);
    setPosition(gGroupChangeLeader_UserID, Leader);
    // The first page takes the leader's name and portrait from these two, not from the member
    // list.
    gGroupInfo_UserID = gGroupChangeLeader_UserID;
    gGroupInfo_UserName = gGroupChangeLeader_UserName;
    notice("Group_NewLeader", {gGroupChangeLeader_UserName});
    return true;
}

void GroupChangePosition(RecordWriter& own) {
    own.field(gGRPID).field(gGroupChangePosition_UserID).field(gGroupChangePosition_Position);
}

bool Result_GroupChangePosition() {
    setPosition(gGroupChangePosition_UserID, gGroupChangePosition_Position);
    // The position is also the index of its name among the grades.
    notice("Group_ChangePosFinish", {gGroupChangePosition_UserName, TxtF::Group_Grade[gGroupChangePosition_Position]});
    return true;
}

// Funds and records.

void GroupLeaderMemberPaid(RecordWriter& own) {
    own.field(gGRPID).field(gGroupLeaderPaidMember_Gold);
    own.field(gGroupLeaderPaidMember_Credits).field(gGroupLeaderPaidMember_Coin);
}

bool Result_GroupLeaderMemberPaid() {
    // Three funds, then the number of rows in field 3, then rows of four fields.
    if (!replyHolds(rowsEnd(3, 4), {0, 1, 2})) return false;
    ReplyReader in;
    in.read(gGroupInfo_Gold, gGroupInfo_Coin, gGroupInfo_Credits);     // another order than in the request
    // Takes the count and steps over it, so the reader stands on the first row.
    for (int left = rowsAt(in.at++); left > 0; --left) {
        std::int64_t user, gold, coin, credits;
        // The whole row is read before the member is looked up. Skipping an unknown user earlier
        // would leave the reader in the middle of a row and spoil those after it.
        in.read(user, gold, coin, credits);
        const int row = memberRow(user);
        if (row == 0) continue;
        // The rows bring what was paid this time, which is added to the totals of what the member
        // has received.
        add(gGroupMember_GoldOut[row], gold);
        add(gGroupMember_CoinOut[row], coin);
        add(gGroupMember_CreditsOut[row], credits);
    }
    gUserGroupInfo = Own;
    MsgBoxF::CloseInputBox();
    notice("Group_PaidSuccess");
    return true;
}

void GroupDeleteRecord(RecordWriter& own) { own.field(gGRPID).field(gGroupDeleteRecordType); }

// It shows on the syndicate's page and among its members.
bool Result_GroupDeleteRecord() {
    // The deleted figures also count on the syndicate's own page, so its record is fetched anew.
    chain("N01");
    // Set before the list is asked for, so that the members held in memory aren't taken for up to
    // date.
    gGroupInfo_GroupMemberRefresh = false;
    PrepareMemberList(false);
    return true;
}

// Competitions: among the members, and against another syndicate.

void GroupChampInAdd(RecordWriter& own) { own.field(gGRPID).field(gGroupTempChampIn_Count); }

bool Result_GroupChampInList() {
    if (!replyHolds(rowsEnd(0, championshipEntries))) return false;
    tables::clear(championshipEntries);
    ReplyReader().countedRows(championshipEntries);
    gUserGroupInfo = Championship;
    return true;
}

bool Result_GroupChampInDelete() {
    // Goes back to the competition's page; the entries are left as they are.
    gUserGroupInfo = Championship;
    return true;
}

bool Result_GroupChampFightList() {
    if (!FillGroupChampFightList()) return false;
    gUserGroupInfo = Fights;
    return true;
}

void GroupChampFightAdd(RecordWriter& own) {
    own.field(gGRPID).field(gGroupTempChampFight_Count);
    // The stakes are still the text the player typed, so they are turned into numbers here and
    // once more when they are taken from the funds.
    own.field(toInt64(gInputChampFight_Credits)).field(toInt64(gInputChampFight_Coin)).field(gGroupTempChampFight_MemberList);
}

void takeStakes(std::int64_t credits, std::int64_t coin) {
    // An amount below zero counts as zero, so a stake can't raise the funds: 500 takes 500, -9999
    // takes nothing.
    add(gGroupInfo_Credits, -std::max<std::int64_t>(credits, 0));
    add(gGroupInfo_Coin, -std::max<std::int64_t>(coin, 0));
}

bool Result_GroupChampFightAdd() {
    // The stakes are taken once the new list has proved readable; otherwise the funds stay as they
    // were.
    if (!FillGroupChampFightList()) return false;
    takeStakes(toInt64(gInputChampFight_Credits), toInt64(gInputChampFight_Coin));
    return true;
}

void GroupChampFightAccept(RecordWriter& own) {
    own.field(gGRPID).field(gGroupTempChampFight_Count);
    own.field(gGroupTempChampFight_GRP_ID).field(gGroupTempChampFight_MemberList);
}

bool Result_GroupChampFightAccept() {
    for (int row = 1; row < tables::size(groupFights); ++row) {
        // A fight is known by its race and by the syndicate that proposed it; neither is enough
        // alone. Its stakes come from the row, because the accepting side typed none.
        const bool accepted = gGroupChampFight_RaceCount[row] == gGroupTempChampFight_Count &&
                              gGroupChampFight_GRP_ID1[row] == gGroupTempChampFight_GRP_ID;
        if (accepted) takeStakes(gGroupChampFight_Credits[row], gGroupChampFight_Coin[row]);
    }
    return true;
}

bool Result_GroupChampFightDetail() {
    // Field 7 holds the number of rows, after the stakes and the two ids and names from fields 1
    // to 6. A row is the side's id followed by one fighter's record.
    constexpr int count = 7, fields = 1 + tables::recordFields(fighters1);
    if (!replyHolds(rowsEnd(count, fields))) return false;
    tables::clear(fighters1);
    tables::clear(fighters2);
    ReplyReader in{1};
    in.read(gChampFightDetail_Credits, gChampFightDetail_Coin, gChampFightDetail_GRP_ID_1).text(gChampFightDetail_GRP_Name_1);
    in.read(gChampFightDetail_GRP_ID_2).text(gChampFightDetail_GRP_Name_2);
    for (int left = rowsAt(in.at++); left > 0; --left) {
        std::int64_t side;
        in.read(side);
        const bool first = side == gChampFightDetail_GRP_ID_1, second = side == gChampFightDetail_GRP_ID_2;
        // A fighter of neither side would be given the second team here, but the test below keeps
        // her out.
        const tables::Columns team = first ? tables::Columns(fighters1) : tables::Columns(fighters2);
        // The size includes row 0, so a row is added while the team has fewer than mostFighters.
        // Otherwise the rest of the row is skipped, one field fewer because the side has been
        // read, and the reader stays in step.
        if ((first || second) && tables::size(team) <= mostFighters) in.rows(team, 1);
        else in.skip(fields - 1);
    }
    gUserGroupInfo = FightDetail;
    return true;
}

// Refusals. Most transactions number the first two alike.

constexpr Refusal left{"1", "", {}, hasLeft}, another{"2", "", {}, isInAnother};

constexpr Refusal creationRefusals[] = {
    {"3", "", {}, joinedAlready}, {"4", "Group_Create3G1"}, {"5", "Group_NameExists"}, {"6", "", {&gCoin}, MsgBoxF::NoCoin}};
// The last entry lists four numbers again, so that beside their messages the syndicate also leaves
// the list. Number 3 isn't among them: there the player turns out to have a syndicate already.
constexpr Refusal joiningRefusals[] = {
    {"1", "Group_NotInviteMember"},
    {"2", "", {}, [] { notice("Group_MemberFull", {ArrayInt(gArr, 1)}); }},
    {"3", "", {}, joinedAlready},
    {"4", "Group_InviteAlready"},
    {"5", "Group_InviteMemberFull"},
    {"1,2,4,5", "", {}, forgetAsked},
};
// The numbers differ from the usual ones here: 1 is about the player's rights, and having left or
// joined another comes at 4 and 5. So left and another can't be used.
constexpr Refusal admissionRefusals[] = {
    {"1", "Group_LeaderAcceptNew", {&gGRPPosition}, backToOwn},
    {"2", "Group_UserAddOtherGroup", {}, forgetApplicant},
    {"3", "", {}, [] { notice("Group_MemberFull", {ArrayInt(gArr, 1)}); }},
    {"4", "", {}, hasLeft},
    {"5", "", {}, isInAnother},
    {"6", "", {}, [] { notice("Group_UserinGroup", {ArrayText(gArr, 1)}); }},
    {"7", "User_UserIDNotFound"},
    {"6,7", "", {}, forgetApplicant},
};
constexpr Refusal changeRefusals[] = {left, another, {"3", "Group_ChangeInfoRight", {&gGRPPosition}, showsOwnPosition}};
constexpr Refusal rejectionRefusals[] = {
    {"1", "Group_LeaderDeleteNew", {&gGRPPosition}, backToOwn}, {"2", "", {}, hasLeft}, {"3", "", {}, isInAnother}};
constexpr Refusal removalRefusals[] = {
    left, another,
    {"3", "Group_DeleteRight", {&gGRPPosition}, showsOwnPosition},
    {"4", "", {}, [] { hasQuit(gGroupLeaderQuitMember_UserID, gGroupLeaderQuitMember_UserName); }},
    {"5", "Group_DeleteRight2"},
};
constexpr Refusal quittingRefusals[] = {left, another, {"3", "Group_LeaderQuitMemberFirst"}};
constexpr Refusal leaderRefusals[] = {
    left, another,
    {"3", "Group_ChangeLeaderRight", {&gGRPPosition}, showsOwnPosition},
    {"4", "", {}, [] { hasQuit(gGroupChangeLeader_UserID, gGroupChangeLeader_UserName); }},
    {"5", "Group_ChangeLeader3G1"},
    {"6", "Group_SubLeaderToLeader"},
};
constexpr Refusal positionRefusals[] = {
    left, another,
    {"3", "Group_ChangePositionRight", {&gGRPPosition}, showsOwnPosition},
    {"4", "", {}, [] { hasQuit(gGroupChangePosition_UserID, gGroupChangePosition_UserName); }},
    {"7", "Group_NoofSubLeader"},
    {"8", "Group_NoofSenior"},
    {"9", "Group_SubLeaderWin10G1"},
    {"10", "Group_SeniorWin3Races"},
    {"11", "Group_CannotChangePos"},
};
// Names the amount the syndicate has, which the refusal has just brought up to date. Used for
// payments and for fights.
void fewCredits() { notice("Group_CreditsNotEnough", {gGroupInfo_Credits}); }
void littleCoin() { notice("Group_CoinNotEnough", {gGroupInfo_Coin}); }
constexpr Refusal paymentRefusals[] = {
    left, another,
    {"3", "Group_DeleteRight"},
    {"5", "Group_InputCreditsorCoin"},
    {"6", "", {&gGroupInfo_Credits}, fewCredits},
    {"7", "", {&gGroupInfo_Coin}, littleCoin},
    {"8", "", {&gGroupInfo_Gold}, [] { notice("Group_GoldNotEnough", {gGroupInfo_Gold}); }},
};
constexpr Refusal recordRefusals[] = {left, another, {"3", "Group_DeleteRecordRight"}};
constexpr Refusal competitionRefusals[] = {left, another};
// The same two shortages as for payments, but under the numbers 7 and 8 instead of 6 and 7.
constexpr Refusal fightRefusals[] = {
    left, another,
    {"5", "Group_ChampFightAlready"},
    {"7", "", {&gGroupInfo_Credits}, fewCredits},
    {"8", "", {&gGroupInfo_Coin}, littleCoin},
};

using enum Server;
using enum Number;

// Ties each request to the function that writes its fields, the one that takes its reply and its
// refusals. The first text is the name given to raise() and chain(), so the two must agree. Null
// stands where there is nothing to do: N01 has no fields of its own to write and N15 has no result
// function. A result function returns false when the reply is too short for it.
constexpr Transaction rows[] = {
    {"N01", Group, None, "fvldupk", nullptr, Result_GroupList},
    {"N02", Group, Resent, "vldupk+n", GroupCreate, Result_GroupCreate, creationRefusals},
    {"N03", Group, Resent, "ffvldupk+n", GroupAddRequest, Result_GroupAddRequest, joiningRefusals},
    {"N04", Group, None, "fvldup+k", syndicate, Result_GroupRequestList},
    {"N05", Group, Resent, "ffvldupk+n", syndicateAndUser<gGroupRequestAccept_UserID>, Result_GroupRequestAccept,
     admissionRefusals},
    {"N06", Group, Resent, "vldupk+n", GroupChangeInfo, Result_GroupChangeInfo, changeRefusals},
    {"N07", Group, Resent, "ffvldupk+n", syndicateAndUser<gGroupRequestDelete_UserID>, Result_GroupRequestDelete,
     rejectionRefusals},
    {"N08", Group, None, "fvldup+k", syndicate, Result_GroupMemberList},
    {"N10", Group, Resent, "ffvldupk+n", syndicateAndUser<gGroupLeaderQuitMember_UserID>, Result_GroupLeaderQuitMember,
     removalRefusals},
    {"N11", Group, Resent, "ffvldupk+n", syndicate, Result_GroupMemberQuit, quittingRefusals},
    {"N12", Group, Resent, "fvldupk+n", GroupLeaderMemberPaid, Result_GroupLeaderMemberPaid, paymentRefusals},
    {"N13", Group, Resent, "fvfldupk+n", syndicateAndUser<gGroupChangeLeader_UserID>, Result_GroupChangeLeader, leaderRefusals},
    {"N14", Group, None, "ffvldupk+", GroupDeleteRecord, Result_GroupDeleteRecord, recordRefusals},
    {"N15", Group, Resent, "fvldupk+n", GroupChampInAdd, nullptr, competitionRefusals},
    {"N16", Group, None, "fvldup+k", syndicate, Result_GroupChampInList},
    {"N17", Group, Resent, "fvldupk+n", syndicate, Result_GroupChampInDelete, competitionRefusals},
    {"N18", Group, None, "fvldup+k", syndicate, Result_GroupChampFightList},
    {"N19", Group, Resent, "fvldupk+n", GroupChampFightAdd, Result_GroupChampFightAdd, fightRefusals},
    {"N21", Group, Resent, "fvldupk+n", GroupChampFightAccept, Result_GroupChampFightAccept, fightRefusals},
    {"N22", Group, None, "fvldup+k", syndicate, Result_GroupChampFightDetail},
    {"N23", Group, Resent, "fvfldupk+n", GroupChangePosition, Result_GroupChangePosition, positionRefusals},
};

}  // namespace

// A const at this level would be private to its file; extern makes it visible to others. With
// constinit it is ready before any initialisation at run time, whatever the order of the files.
extern constinit const Family syndicateTransactions{rows};

}  // namespace NetProcessF
