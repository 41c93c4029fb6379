// Syndicates: the player's own with its members, those that can be joined, and what they compete for.
#pragma once
#include "state/account.h"
#include "state/but.h"
#include "state/columns.h"
#include "state/dates.h"
#include "state/tables.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace UserGroupF {

// Positions, as the requests and the texts of TxtF::Group_Grade number them.
enum Position { PlainMember = 0, Senior = 1, SubLeader = 8, Leader = 9 };

// What the scene "UserGroup" shows. Replies bring the player there.
enum View {
    ToJoin = 0, Own, Requests, Members,
    Championship = 6,
    Fights = 8, FightDetail, Ranking, Help
};
inline int gUserGroupInfo = ToJoin;

inline std::int64_t gGroupInfo_UserID = 0;   // the leader
inline std::string gGroupInfo_UserName, gGroupInfo_Name, gGroupInfo_CreateDate, gGroupInfo_PrivateNotice;
inline int gGroupInfo_Region = 0, gGroupInfo_Level = 0, gGroupInfo_InviteOpen = 0, gGroupInfo_NoofTopGroup = 0;
inline int gGroupInfo_Member = 0, gGroupInfo_MaxMember = 0, gGroupInfo_InviteMember = 0;
inline std::int64_t gGroupInfo_WorldRank = 0;
// Wins by class and places: all, and of the season.
inline std::int64_t gGroupInfo_INT = 0, gGroupInfo_G1 = 0, gGroupInfo_G2 = 0, gGroupInfo_G3 = 0;
inline std::int64_t gGroupInfo_First = 0, gGroupInfo_Second = 0, gGroupInfo_Third = 0, gGroupInfo_Fourth = 0;
inline std::int64_t gGroupInfo_Lost = 0;
inline int gGroupInfo_CurPoint = 0, gGroupInfo_CurINT = 0, gGroupInfo_CurG1 = 0, gGroupInfo_CurG2 = 0;
inline int gGroupInfo_CurG3 = 0, gGroupInfo_CurFirst = 0, gGroupInfo_CurSecond = 0, gGroupInfo_CurThird = 0;
inline int gGroupInfo_CurFourth = 0, gGroupInfo_CurLost = 0;
// Its championship; the dates are date strings, "" for none.
inline std::string gGroupInfo_ChampStartDate, gGroupInfo_ChampEndDate, gGroupInfo_ChanpPrize;
inline int gGroupInfo_ChampType = 0;

inline std::int64_t gGroupInfo_Gold = 0, gGroupInfo_Coin = 0, gGroupInfo_Credits = 0;   // what it owns

// What has been fetched and still holds.
inline PubF::DateTime gGroup_UpdateTime = 0;             // until then the syndicate needn't be asked for
inline bool gGroupInfo_InviteMemberRefresh = false, gGroupInfo_GroupMemberRefresh = false;

// Those that take members.
#define GROUP_LIST_COLUMNS(X) \
    X(std::int64_t, gGroupList_ID) X(std::int64_t, gGroupList_UserID) X(std::string, gGroupList_UserName, Text) \
    X(std::string, gGroupList_Name, Text) X(int, gGroupList_Region) X(int, gGroupList_Level) X(int, gGroupList_Member) \
    X(int, gGroupList_MaxMember) X(std::int64_t, gGroupList_INT) X(std::int64_t, gGroupList_G1) \
    X(But, ButGroupList_Invite)
GROUP_LIST_COLUMNS(COLUMN_LIST)
inline constexpr Column syndicatesToJoin[] = {GROUP_LIST_COLUMNS(COLUMN_ENTRY)};

// Who would like to join the player's. FBID is the portrait's number, here and below.
#define GROUP_REQUEST_COLUMNS(X) \
    X(std::int64_t, gGroupRequest_UserID) X(std::string, gGroupRequest_FBID) X(int, gGroupRequest_Region) \
    X(int, gGroupRequest_Level) X(std::string, gGroupRequest_UserName, Text) X(std::int64_t, gGroupRequest_INT) \
    X(std::int64_t, gGroupRequest_G1) X(std::int64_t, gGroupRequest_G2) \
    X(But, ButGroupRequest_Accept) X(But, ButGroupRequest_Delete)
GROUP_REQUEST_COLUMNS(COLUMN_LIST)
inline constexpr Column joinRequests[] = {GROUP_REQUEST_COLUMNS(COLUMN_ENTRY)};

// The members, in the order of the record that is shown.
#define GROUP_MEMBER_COLUMNS(X) \
    X(std::int64_t, gGroupMember_UserID) X(std::string, gGroupMember_FBID) X(std::string, gGroupMember_UserName, Text) \
    X(int, gGroupMember_Position) X(int, gGroupMember_Region) \
    /* racing silks: style and three colours each */ \
    X(int, gGroupMember_BodyStyle) X(int, gGroupMember_BodyColour0) X(int, gGroupMember_BodyColour1) \
    X(int, gGroupMember_BodyColour2) X(int, gGroupMember_SleeveStyle) X(int, gGroupMember_SleeveColour0) \
    X(int, gGroupMember_SleeveColour1) X(int, gGroupMember_SleeveColour2) X(int, gGroupMember_CapStyle) \
    X(int, gGroupMember_CapColour0) X(int, gGroupMember_CapColour1) X(int, gGroupMember_CapColour2) \
    /* as an owner */ \
    X(std::int64_t, gGroupMember_UserINT) X(std::int64_t, gGroupMember_UserG1) X(std::int64_t, gGroupMember_UserG2) \
    X(std::int64_t, gGroupMember_UserG3) X(std::int64_t, gGroupMember_RegionTopTrainer) \
    X(std::int64_t, gGroupMember_RegionTopHorse) X(std::int64_t, gGroupMember_WorldTopTrainer) \
    X(std::int64_t, gGroupMember_WorldTopHorse) \
    /* for the syndicate */ \
    X(std::int64_t, gGroupMember_INT) X(std::int64_t, gGroupMember_G1) X(std::int64_t, gGroupMember_G2) \
    X(std::int64_t, gGroupMember_G3) X(std::int64_t, gGroupMember_First) X(std::int64_t, gGroupMember_Second) \
    X(std::int64_t, gGroupMember_Third) X(std::int64_t, gGroupMember_Fourth) X(std::int64_t, gGroupMember_Lost) \
    /* in the running season */ \
    X(int, gGroupMember_CurPoint) X(int, gGroupMember_CurINT) X(int, gGroupMember_CurG1) X(int, gGroupMember_CurG2) \
    X(int, gGroupMember_CurG3) X(int, gGroupMember_CurFirst) X(int, gGroupMember_CurSecond) \
    X(int, gGroupMember_CurThird) X(int, gGroupMember_CurFourth) X(int, gGroupMember_CurLost) \
    /* in the competition among the members */ \
    X(std::int64_t, gGroupMember_Point_Champ) X(std::int64_t, gGroupMember_INT_Champ) \
    X(std::int64_t, gGroupMember_G1_Champ) X(std::int64_t, gGroupMember_G2_Champ) X(std::int64_t, gGroupMember_G3_Champ) \
    X(std::int64_t, gGroupMember_First_Champ) X(std::int64_t, gGroupMember_Second_Champ) \
    X(std::int64_t, gGroupMember_Third_Champ) X(std::int64_t, gGroupMember_Fourth_Champ) \
    X(std::int64_t, gGroupMember_Lost_Champ) \
    /* in fights against others */ \
    X(std::int64_t, gGroupMember_G1_FC) X(std::int64_t, gGroupMember_G2_FC) X(std::int64_t, gGroupMember_G3_FC) \
    X(std::int64_t, gGroupMember_First_FC) X(std::int64_t, gGroupMember_Second_FC) X(std::int64_t, gGroupMember_Third_FC) \
    X(std::int64_t, gGroupMember_Fourth_FC) X(std::int64_t, gGroupMember_Lost_FC) \
    /* paid to the syndicate and got from it */ \
    X(std::int64_t, gGroupMember_GoldIn) X(std::int64_t, gGroupMember_GoldOut) X(std::int64_t, gGroupMember_CreditsIn) \
    X(std::int64_t, gGroupMember_CreditsOut) X(std::int64_t, gGroupMember_CoinIn) X(std::int64_t, gGroupMember_CoinOut) \
    X(int, gGroupMember_Online, Own) X(std::string, gGroupMember_SortKey, Own) \
    X(But, ButGroupMember_Mail) X(But, ButGroupMember_Select)
GROUP_MEMBER_COLUMNS(COLUMN_LIST)
inline constexpr Column members[] = {GROUP_MEMBER_COLUMNS(COLUMN_ENTRY)};

// Which record of the members is shown; TxtF::Group_Title1 to 5 name them.
enum Record { RaceResults = 1, Contributions, OwnersRecord, ThisSeason, Competition };
inline int gField_Group_Record = RaceResults;
inline std::int64_t gSelectGroupMember = 0;              // a member's id; 0: none, and the first shows

// Those who have entered the competition among the members.
#define GROUP_CHAMP_COLUMNS(X) \
    X(std::int64_t, gGroupChampIn_UserID) X(std::string, gGroupChampIn_FBID) X(std::string, gGroupChampIn_UserName, Text) \
    X(std::int64_t, gGroupChampIn_Point) X(std::int64_t, gGroupChampIn_INT) X(std::int64_t, gGroupChampIn_G1) \
    X(std::int64_t, gGroupChampIn_G2) X(std::int64_t, gGroupChampIn_G3) X(std::int64_t, gGroupChampIn_First) \
    X(std::int64_t, gGroupChampIn_Second) X(std::int64_t, gGroupChampIn_Third) X(std::int64_t, gGroupChampIn_Fourth) \
    X(std::int64_t, gGroupChampIn_Lost)
GROUP_CHAMP_COLUMNS(COLUMN_LIST)
inline constexpr Column championshipEntries[] = {GROUP_CHAMP_COLUMNS(COLUMN_ENTRY)};

// Fights between two syndicates in one block of the timetable, with what is at stake.
#define GROUP_FIGHT_COLUMNS(X) \
    X(std::int64_t, gGroupChampFight_RaceCount) X(std::string, gGroupChampFight_RaceCountStr, Own) /* its start */ \
    X(std::int64_t, gGroupChampFight_Credits) X(std::int64_t, gGroupChampFight_Coin) \
    X(std::int64_t, gGroupChampFight_GRP_ID1) X(std::string, gGroupChampFight_GRP_Name1, Text) \
    X(std::int64_t, gGroupChampFight_GRP_ID2) X(std::string, gGroupChampFight_GRP_Name2, Text)
GROUP_FIGHT_COLUMNS(COLUMN_LIST)
inline constexpr Column groupFights[] = {GROUP_FIGHT_COLUMNS(COLUMN_ENTRY)};

// One of them in detail: up to six members of each side.
inline std::int64_t gChampFightDetail_Credits = 0, gChampFightDetail_Coin = 0;
inline std::int64_t gChampFightDetail_GRP_ID_1 = 0, gChampFightDetail_GRP_ID_2 = 0;
inline std::string gChampFightDetail_GRP_Name_1, gChampFightDetail_GRP_Name_2;
#define FIGHTER_COLUMNS(X, SIDE) \
    X(std::int64_t, gChampFightDetail_USR_ID_##SIDE) X(std::string, gChampFightDetail_FBID_##SIDE) \
    X(std::string, gChampFightDetail_USR_Name_##SIDE, Text) X(std::int64_t, gChampFightDetail_Point_##SIDE) \
    X(int, gChampFightDetail_INT_##SIDE) X(int, gChampFightDetail_G1_##SIDE) X(int, gChampFightDetail_G2_##SIDE) \
    X(int, gChampFightDetail_G3_##SIDE) X(int, gChampFightDetail_First_##SIDE) X(int, gChampFightDetail_Second_##SIDE) \
    X(int, gChampFightDetail_Third_##SIDE) X(int, gChampFightDetail_Fourth_##SIDE) X(int, gChampFightDetail_Lost_##SIDE)
FIGHTER_COLUMNS(COLUMN_LIST, 1)
FIGHTER_COLUMNS(COLUMN_LIST, 2)
inline constexpr Column fighters1[] = {FIGHTER_COLUMNS(COLUMN_ENTRY, 1)}, fighters2[] = {FIGHTER_COLUMNS(COLUMN_ENTRY, 2)};
inline constexpr int mostFighters = 6;

// The message board: a ring of records with date, text, author's id and name, the newest at gMessage_CurNo and the older
// ones behind it.
inline constexpr int gMessage_Max = 100;
inline Table<std::string, gMessage_Max + 1> gMessage_Detail;
inline int gMessage_CurNo = 1;
void InsertMessage(std::string_view lDateTime, std::string_view lDetail, std::int64_t lUserID, std::string_view lUserName);
void ClearMessage();

// What it takes to rise from a level, and what that brings; all 0 from the last one.
inline int gGroupUp_NoofG1 = 0, gGroupUp_MaxMember = 0;
inline std::int64_t gGroupUp_Credits = 0, gGroupUp_Coin = 0, gGroupUp_Gold = 0;
void getGroupNewLevel(int lLevel);

// What the requests carry.
inline std::string gInputGroupName;
inline std::int64_t gGroupAddRequestID = 0;              // the syndicate to join
inline std::int64_t gGroupRequestAccept_UserID = 0, gGroupRequestDelete_UserID = 0;
enum ChangeInfo { Notice = 1, Recruiting };
inline int gGroupChangeInfo_Type = Notice, gGroupChangeInfo_InviteOpen = 0;
inline std::string gGroupChangeInfo_PrivateNotice;
inline std::int64_t gGroupLeaderQuitMember_UserID = 0, gGroupChangeLeader_UserID = 0, gGroupChangePosition_UserID = 0;
inline std::string gGroupLeaderQuitMember_UserName, gGroupChangeLeader_UserName, gGroupChangePosition_UserName;
inline int gGroupChangePosition_Position = 0;
inline int gGroupDeleteRecordType = 0;                   // 1 G1 wins, 2 all results, 3 the competition
// A leader's payment: what a plain member gets, and the least that this takes from the syndicate.
inline std::int64_t gGroupLeaderPaidMember_Gold = 0, gGroupLeaderPaidMember_Coin = 0, gGroupLeaderPaidMember_Credits = 0;
inline std::int64_t gGroupLeaderPaidMember_TotalGold = 0, gGroupLeaderPaidMember_TotalCoin = 0,
                    gGroupLeaderPaidMember_TotalCredits = 0;
// Competitions: the block that they are for, the stakes, the other syndicate, and the members who run, each id with "~".
inline std::int64_t gGroupTempChampIn_Count = 0, gGroupTempChampFight_Count = 0, gGroupTempChampFight_GRP_ID = 0;
inline std::string gInputChampFight_Credits = "1000", gInputChampFight_Coin = "0", gGroupTempChampFight_MemberList;

// The way in, and the lists that it leads to. What is fetched and holds isn't asked for again.
void PrepareUserGroupList();
void PrepareGroupRequestList();
inline bool gGroupInfo_isChatConnect = false;            // the members are for the chat, which has no views
void PrepareMemberList(bool lChat);

// Each of these asks the player, or refuses, before it asks the server.
void PrepareInputGroupName();
void PrepareRequestAccept();
void PrepareInviteFromGRPID();                           // a player whose id is typed
void askForPayment();
void askForNotice();
void askToQuit();
void askForNewLeader(int member);
void askToRemove(int member);
void askForPosition(int member, int position);
void askToDeleteRecord(int type);

// Who may do what with a member of this position.
enum class Action { ChangeLeader, Remove, UpSubLeader, UpSenior, DownSenior, DownNormal };
bool isOpen(Action action, int position);

int memberRow(std::int64_t user);                        // 0: none
void SortGroupMemberList();
void DeleteGroupMemberList(std::int64_t lUserID);
void DeleteUserGroupRequest(std::int64_t lUserID);
void DeleteUserGroupList(std::int64_t lGRPID);
void setPosition(std::int64_t user, int position);

void ClearUserGroupData();                               // the player is in none
void QuitGroupProcess();                                 // the same, and the screen is left
inline bool gConfirmQuitGroupProcess = false;

}  // namespace UserGroupF

// Read from a reply as other records are (net/reply_records.h).
namespace NetProcessF {
int FillGroupInfo(int lNo);
inline constexpr int groupInfoFields = 41;
bool FillGroupChampFightList(int lNo = 0);   // a whole reply: the fights between syndicates
}
