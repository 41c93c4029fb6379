// The player's syndicate.
#pragma once
#include "state/account.h"
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace UserGroupF {

inline int gUserGroupInfo = 0;               // 1: the player is in one, and its record is here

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
inline std::string gGroupChangeInfo_PrivateNotice;                                      // the notice to store

// Both ask the player first; no control leads there yet.
void askForPayment();
void askForNotice();

// A leader's payment: what a member gets, and what that takes from the syndicate.
inline std::int64_t gGroupLeaderPaidMember_Gold = 0, gGroupLeaderPaidMember_Coin = 0, gGroupLeaderPaidMember_Credits = 0;
inline std::int64_t gGroupLeaderPaidMember_TotalGold = 0, gGroupLeaderPaidMember_TotalCoin = 0,
                    gGroupLeaderPaidMember_TotalCredits = 0;

// Fights between two syndicates in one block of the timetable, with what is at stake. Row 0 is a placeholder.
#define GROUP_FIGHT_COLUMNS(X) \
    X(std::int64_t, gGroupChampFight_RaceCount) X(std::string, gGroupChampFight_RaceCountStr, Own) /* its start */ \
    X(std::int64_t, gGroupChampFight_Credits) X(std::int64_t, gGroupChampFight_Coin) \
    X(std::int64_t, gGroupChampFight_GRP_ID1) X(std::string, gGroupChampFight_GRP_Name1, Text) \
    X(std::int64_t, gGroupChampFight_GRP_ID2) X(std::string, gGroupChampFight_GRP_Name2, Text)
GROUP_FIGHT_COLUMNS(COLUMN_LIST)
inline constexpr Column groupFights[] = {GROUP_FIGHT_COLUMNS(COLUMN_ENTRY)};

inline void PushGroupChampFightList() { tables::push(groupFights); }
inline void ClearGroupChampFightList() { tables::clear(groupFights); }

inline void ClearUserGroupData() {         // the player is in none, or another player comes
    PubF::gGRPID = 0;
    PubF::gGRPPosition = 0;
    gUserGroupInfo = gGroupInfo_Member = 0;
    gGroupInfo_UserID = 0;
    gGroupInfo_UserName.clear();
    gGroupInfo_Name.clear();
}

}  // namespace UserGroupF

// Read from a reply as other records are (net/reply_records.h).
namespace NetProcessF {
int FillGroupInfo(int lNo);
inline constexpr int groupInfoFields = 41;
bool FillGroupChampFightList(int lNo = 0);   // a whole reply: the fights between syndicates
}
