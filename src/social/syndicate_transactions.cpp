// Syndicates.
#include "net/reply.h"
#include "programme/timetable.h"
#include "social/syndicate.h"

using namespace PubF;

namespace NetProcessF {

int FillGroupInfo(int lNo) {
    using namespace UserGroupF;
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
    gGroupInfo_ChampStartDate = in.date(ReplyReader::NoDate::Minus9999);
    gGroupInfo_ChampEndDate = in.date(ReplyReader::NoDate::Minus9999);
    in.read(gGroupInfo_ChampType, gGroupInfo_ChanpPrize);
    gUserGroupInfo = gGRPID != 0;
    return in.at;
}

bool FillGroupChampFightList(int lNo) {
    using namespace UserGroupF;
    if (!replyHolds(rowsEnd(lNo, groupFights))) return false;
    ClearGroupChampFightList();
    for (int row : ReplyReader{lNo}.countedRows(groupFights)) {
        gGroupChampFight_RaceCountStr[row] =
            Left(DateToStr(RaceF::getDateTimeFromRacCount(gGroupChampFight_RaceCount[row])), 16);
        if (gGroupChampFight_GRP_Name1[row].empty()) gGroupChampFight_GRP_Name1[row] = gGroupInfo_Name;
    }
    return true;
}

namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"N01", Group, None},
    {"N02", Group, Resent},
    {"N03", Group, Resent},
    {"N04", Group, None},
    {"N05", Group, Resent},
    {"N06", Group, Resent},
    {"N07", Group, Resent},
    {"N08", Group, None},
    {"N10", Group, Resent},
    {"N11", Group, Resent},
    {"N12", Group, Resent},
    {"N13", Group, Resent},
    {"N14", Group, None},
    {"N15", Group, Resent},
    {"N16", Group, None},
    {"N17", Group, Resent},
    {"N18", Group, None},
    {"N19", Group, Resent},
    {"N21", Group, Resent},
    {"N22", Group, None},
    {"N23", Group, Resent},
};

}  // namespace

extern constinit const Family syndicateTransactions{rows};

}  // namespace NetProcessF
