// Records of what the player shares with others: chat rooms, the syndicate, race events, the timetable.
#include "net/reply_records.h"

#include "hub/requests.h"
#include "race/programme/timetable.h"
#include "records/race_events.h"
#include "social/chat.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/region.h"
#include "state/slot.h"

using namespace PubF;

namespace NetProcessF {

int FillRoomList(int lNo) {
    tables::clear(RoomListF::rooms);
    ReplyReader in{lNo};
    for (int list = 0; list < 3; ++list) in.countedRows(RoomListF::rooms);
    return in.at;
}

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

bool RaceStarted(int lEventNo) {
    const std::string now = DateToStr(localNow());
    return RecordF::gRaceEvents_EndDate[lEventNo] > now && RecordF::gRaceEvents_StartDate[lEventNo] < now;
}

int FillAllRanking(int lNo) {
    using namespace RecordF;
    const PerRaceEvent<int> before = gRaceEvents_RankNo;
    gRaceEvents_RankNo.clear();
    gRaceEvents_Register.clear();
    ReplyReader in{lNo + 1};
    for (int row = rowsAt(lNo); row > 0; --row) {
        int event, rank;
        in.read(event, rank);
        if (event < 1 || event > gNoofRaceEvents) continue;
        gRaceEvents_RankNo[event] = rank;
        if (rank != before[event]) gRaceEvents_OldRankNo[event] = before[event];
    }
    gRegKingHorse = false;

    for (int event : {1, 2, 3}) {
        if (gUserChampLevel != 0) gRaceEvents_Register[event] = "5";
    }
    for (int event : {4, 5, 8, 20, 21}) {
        if (gUserChampLevel == 0 && gUserFirst <= 9) gRaceEvents_Register[event] = "4";
    }
    for (int event = 1; event <= gNoofRaceEvents; ++event) {
        std::string& state = gRaceEvents_Register[event];
        if (!state.empty()) continue;
        if ((event == 6 || event == 7) && gGRPID == 0) state = "6";
        else if (!RaceStarted(event)) state = "0";
        else if (event == 19) state = "1";
        else if (gRaceEvents_RankNo[event] == 0) state = "3";
    }
    return in.at;
}

int raceInfoNextEnd(int first) {
    // The first row has two fields more than the others.
    const int end = rowsEnd(first, 1);
    return end == first + 1 ? end : fieldsEnd(end, 2);
}

int UpdateRaceInfoNext(int lTempRegion, int lNo) {
    const int rows = rowsAt(lNo);
    ReplyReader in{lNo + 1};
    std::int64_t block = 0;
    int race = 0;
    if (rows > 0) in.read(block, race);
    for (int row = 1; row <= rows; ++row) {      // from the last race back
        std::string text;
        in.read(text);
        if (row < RaceF::gRaceInfoNext_Count[0].size()) {
            RaceF::gRaceInfoNext_Count[lTempRegion][row] = block;
            RaceF::gRaceInfoNext_RacNo[lTempRegion][row] = race;
            RaceF::gRaceInfoNext_Str[lTempRegion][row] = text;
        }
        if (--race >= 1) continue;
        race = RaceF::gNoofRaceList;
        add(block, -1);
    }
    RaceF::getCurRaceInfo();

    MainScrF::gGetRaceInfoNext_Region = gUserRegion;
    MainScrF::gGetRaceInfoNext_Count = RaceF::gRAICount;
    MainScrF::gGetRaceInfoNext_RacNo = RaceF::gRAIRacNo + 30;
    if (MainScrF::gGetRaceInfoNext_RacNo > RaceF::gNoofRaceList) {
        MainScrF::gGetRaceInfoNext_RacNo -= RaceF::gNoofRaceList;
        ++MainScrF::gGetRaceInfoNext_Count;
    }
    return in.at;
}

}  // namespace NetProcessF
