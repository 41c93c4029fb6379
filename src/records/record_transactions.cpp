// Rankings. Each reply fills the ranking of its code (records/rankings.h).
#include "net/reply.h"
#include "records/all_ranking.h"
#include "records/race_events.h"
#include "records/rankings.h"

using namespace PubF;

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

RecordF::Ranking& served() { return *RecordF::rankingOf(gServed->code); }

void pageStart(RecordWriter& own) { own.field(served().start); }
void syndicateAndPage(RecordWriter& own) { own.field(gGRPID).field(served().start); }
void roomNumber(RecordWriter& own) { own.field(ChatF::gUserRoomNo); }
void seriesNumber(RecordWriter& own) { own.field(RecordF::gRecordRaceSeries_No); }
void raceNumber(RecordWriter& own) { own.field(RecordF::gRecordSelectIntRaceNo); }

bool Result_Ranking() { return RecordF::fill(served(), gArr); }

// The jackpots come before the rows, one for each of the first places. At least 50 places are shown.
bool Result_RecordCurBet() {
    using namespace RecordF;
    constexpr int fewest = 50;
    const int count = rowsEnd(0, 1);
    if (!replyHolds(rowsEnd(count, columnsCurBet))) return false;
    empty(rankingCurBet);
    const int jackpots = rowsAt(0);
    for (const int row : ReplyReader{count}.countedRows(columnsCurBet))
        if (row <= jackpots) gRecordCurBet_Jackpot[row] = ArrayInt64(gArr, row);
    while (rankingCurBet.rows() < fewest) tables::push(columnsCurBet);
    stampNow(rankingCurBet);
    return true;
}

void RecordBuyHorse(RecordWriter& own) {
    using namespace BuyHorseF;
    own.field(gBuyHorse_TotalPoint).field(gBuyHorse_TotalCoin).field(gBuyHorse_LastBuyDate);
    own.field(gBuyHorseRecord_Gift_Get);
}

bool Result_RecordBuyHorse() {
    using namespace BuyHorseF;
    constexpr int count = 3, prizeFields = 6;
    const int prize = rowsEnd(count, recruiters);
    const bool prizeComes = gBuyHorseRecord_Gift_Get == 0;
    if (!replyHolds(prizeComes ? fieldsEnd(prize, prizeFields) : prize)) return false;
    RecordF::empty(rankingBuyHorse);
    ReplyReader in;
    in.read(gBuyHorse_TotalPoint, gBuyHorse_TotalCoin, gBuyHorse_LastBuyDate).countedRows(recruiters);
    if (prizeComes) {
        in.read(gBuyHorseRecord_GiftList).text(gBuyHorseRecord_Name);
        in.read(gBuyHorseRecord_Grade, gBuyHorseRecord_Born, gBuyHorseRecord_HR, gBuyHorseRecord_Sex);
        gBuyHorseRecord_Gift_Get = 1;
    }
    RecordF::stampNow(rankingBuyHorse);
    SortBuyHorseRecord();
    return true;
}

// The race events' times and gifts, and the player's ranks in them.

void RaceEvents(RecordWriter& own) { own.field(gUserChampLevel).field(gGRPID); }

bool Result_RaceEvents() {
    constexpr int rowFields = 19;
    const int ranking = rowsEnd(0, rowFields);
    if (!replyHolds(rankingEnd(ranking))) return false;
    RecordF::InitRaceEvents();
    const int rows = rowsAt(0);
    for (int row = 0; row < rows; ++row) {
        ReplyReader in{1 + row * rowFields};
        int event;
        in.read(event);
        if (event < 1 || event > RecordF::gNoofRaceEvents) continue;
        using namespace RecordF;
        gRaceEvents_StartDate[event] = in.date(ReplyReader::NoDate::Minus9999);
        gRaceEvents_EndDate[event] = in.date(ReplyReader::NoDate::Minus9999);
        in.skip(1);
        gRaceEvents_NextStartDate[event] = in.date(ReplyReader::NoDate::Minus9999);
        in.skip(8).read(gRaceEvents_GiftList[event]).skip(4).read(gRaceEvents_Group[event]);
    }
    if (rows > 0) RecordF::gRaceEvents_RefreshTime = DateToStr(NowAddHour(1));
    FillAllRanking(ranking);
    AllRankingF::gAllRankingDue = true;
    return true;
}

constexpr Transaction rows[] = {
    {"D02", Record, None, "vldu*", pageStart, Result_Ranking},
    {"D02H", Record, None, "vld", nullptr, Result_Ranking},
    {"D03", Record, None, "vldu*", pageStart, Result_Ranking},
    {"D03H", Record, None, "vld", nullptr, Result_Ranking},
    {"D06", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D06P", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D07", Record, None, "vld", nullptr, Result_Ranking},
    {"D08", Record, None, "vl*d", seriesNumber, Result_Ranking},
    {"D09", Record, None, "vld*", pageStart, Result_Ranking},
    {"D09H", Record, None, "vld", nullptr, Result_Ranking},
    {"D11", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D11P", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D12", Record, None, "vld**", syndicateAndPage, Result_Ranking},
    {"D12H", Record, None, "vld", nullptr, Result_Ranking},
    {"D13", Record, None, "vld**", syndicateAndPage, Result_Ranking},
    {"D13H", Record, None, "vld", nullptr, Result_Ranking},
    {"D15", Record, None, "vld", nullptr, Result_Ranking},
    {"D15H", Record, None, "vld", nullptr, Result_Ranking},
    {"D16", Record, None, "vldu", nullptr, Result_Ranking},
    {"D16H", Record, None, "vld", nullptr, Result_Ranking},
    {"D17", Record, None, "vld", nullptr, Result_Ranking},
    {"D18", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D18P", Record, None, "vldc*", roomNumber, Result_Ranking},
    {"D19", Record, None, "vld*", pageStart, Result_Ranking},
    {"D20", Record, None, "vld", nullptr, Result_Ranking},
    {"D21", Record, None, "vld", nullptr, Result_Ranking},
    {"D24", Record, None, "vld", nullptr, Result_Ranking},
    {"D24H", Record, None, "vld", nullptr, Result_Ranking},
    {"D25", Record, None, "vld", nullptr, Result_RecordCurBet},
    {"D33", Recruit, None, "vldu****", RecordBuyHorse, Result_RecordBuyHorse},
    {"D34", Record, None, "vldu", nullptr, Result_Ranking},
    {"D34H", Record, None, "vld", nullptr, Result_Ranking},
    {"D35", Record, None, "vldu", nullptr, Result_Ranking},
    {"D35H", Record, None, "vld", nullptr, Result_Ranking},
    {"D36", Record, None, "vldu", nullptr, Result_Ranking},
    {"D36H", Record, None, "vld", nullptr, Result_Ranking},
    {"D51", Rank, None, "vld*", pageStart, Result_Ranking},
    {"D52", Rank, None, "vld*", pageStart, Result_Ranking},
    {"D53", Record, None, "vld*", raceNumber, Result_Ranking},
    {"D54", Record, None, "vld*", pageStart, Result_Ranking},
    {"D55", Record, None, "vldu", nullptr, Result_Ranking},
    {"D55H", Record, None, "vld", nullptr, Result_Ranking},
    {"D56", Record, None, "vldu", nullptr, Result_Ranking},
    {"D56H", Record, None, "vld", nullptr, Result_Ranking},
    {"D57", Record, None, "vld*", pageStart, Result_Ranking},
    {"D57H", Record, None, "vld", nullptr, Result_Ranking},
    {"D58", Record, None, "vld*", pageStart, Result_Ranking},
    {"D58H", Record, None, "vld", nullptr, Result_Ranking},
    {"D59", Record, None, "vldu*", pageStart, Result_Ranking},
    {"D59H", Record, None, "vld", nullptr, Result_Ranking},
    {"D60", Record, None, "vld**", syndicateAndPage, Result_Ranking},
    {"D60H", Record, None, "vld", nullptr, Result_Ranking},
    {"R06", Record, None, "vfldku**", RaceEvents, Result_RaceEvents},
};

}  // namespace

extern constinit const Family recordTransactions{rows};

}  // namespace NetProcessF
