// All rankings, with their columns. Each has the lists gRecordNAME_COLUMN, the ranking itself, and the calls that load and
// draw it: RecordF::Load_RecordUserChampG1().
#pragma once
#include "programme/programme.h"
#include "records/ranking.h"
#include "social/chat.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/region.h"

namespace RecordF {
inline int gRecordRaceSeries_No = 1;         // the series to load, 1 to 10
inline int gRecordSelectIntRaceNo = 0;       // the international race to load, 61 to 64
inline std::int64_t raceSeries() {
    return gRecordRaceSeries_No >= 1 && gRecordRaceSeries_No <= 10 ? gRecordRaceSeries_No : 0;
}
inline std::int64_t internationalRace() {
    return RaceF::isIntRace(gRecordSelectIntRaceNo) ? gRecordSelectIntRaceNo : 0;
}
}  // namespace RecordF

namespace ChatF {
inline std::int64_t roomPlayed() { return PubF::gUserRegion * std::int64_t(1'000'000'000) + gUserRoomNo; }
}

// Groups of columns, in the order of the replies. P is the prefix of the lists' names, R the name of the first column: a
// rank, or the past edition that was won. FBID is the number of the owner's portrait, as text.
#define NUMBER(X, P, name) X(std::int64_t, P##name)
#define OWNER(X, P) X(std::int64_t, P##UserID) X(std::string, P##FBID) X(std::string, P##UserName, Text)
#define OWNER_UNSEEN(X, P) X(std::int64_t, P##UserID) X(std::string, P##FBID, Own)     // the reply brings no portrait
#define GRADES(X, P) NUMBER(X, P, G1) NUMBER(X, P, G2) NUMBER(X, P, G3)
#define PLACES(X, P)                                                                                                    \
    NUMBER(X, P, First) NUMBER(X, P, Second) NUMBER(X, P, Third) NUMBER(X, P, Fourth) NUMBER(X, P, Lost)
#define RESULTS(X, P) NUMBER(X, P, INT) GRADES(X, P) PLACES(X, P)
#define LUMAR(X, P) X(int, P##Grade) X(int, P##GradePer) X(int, P##Up) X(int, P##Region) X(int, P##PicNo)
#define GROUP(X, P)                                                                                                     \
    X(int, P##Count) NUMBER(X, P, GRPID) X(std::string, P##GRPName, Text) NUMBER(X, P, Region) NUMBER(X, P, Level)      \
    OWNER(X, P)
#define SCORES(X, P) NUMBER(X, P, Point) NUMBER(X, P, CurPoint)          // of the event, and of the season that runs

#define WINS(X, P, R) X(int, P##R) OWNER(X, P) GRADES(X, P) PLACES(X, P)
#define POINTS_NOW(X, P, R) X(int, P##R) OWNER(X, P) SCORES(X, P) RESULTS(X, P)
#define POINTS(X, P, R) X(int, P##R) OWNER(X, P) NUMBER(X, P, Point) RESULTS(X, P)
#define GOLD(X, P, R)                                                                                                   \
    X(int, P##R) OWNER_UNSEEN(X, P) X(int, P##Region) X(std::string, P##UserName, Text) GRADES(X, P)                    \
    NUMBER(X, P, First) NUMBER(X, P, Second) NUMBER(X, P, Third) NUMBER(X, P, Lost)
#define DAY_NOW(X, P, R) X(int, P##R) OWNER(X, P) X(int, P##Region) SCORES(X, P) RESULTS(X, P)
#define DAY(X, P, R) X(int, P##R) OWNER(X, P) X(int, P##Region) NUMBER(X, P, Point) RESULTS(X, P)
#define INTERNATIONAL(X, P, R)                                                                                          \
    X(int, P##R) OWNER_UNSEEN(X, P) X(int, P##Region) X(std::string, P##UserName, Text) NUMBER(X, P, Point) PLACES(X, P)
#define WORLD(X, P, R)                                                                                                  \
    X(int, P##R) NUMBER(X, P, UserID) X(int, P##GirlNo) X(std::string, P##UserName, Text) NUMBER(X, P, INT) GRADES(X, P)
#define REGION(X, P, R) X(int, P##R) OWNER(X, P) NUMBER(X, P, INT) GRADES(X, P)

#define LUMAR_WINS(X, P, R)                                                                                             \
    X(int, P##R) NUMBER(X, P, HORID) X(std::string, P##HORName, Text) LUMAR(X, P) OWNER_UNSEEN(X, P)                    \
    X(std::string, P##UserName, Text) GRADES(X, P) PLACES(X, P)
#define NAMED(X, P, R) X(int, P##R) X(std::string, P##HorseName, Text)
#define LUMAR_POINTS_NOW(X, P, R) NAMED(X, P, R) OWNER(X, P) SCORES(X, P) RESULTS(X, P)
#define LUMAR_POINTS(X, P, R) NAMED(X, P, R) OWNER(X, P) NUMBER(X, P, Point) RESULTS(X, P)
#define LUMAR_RACE_NOW(X, P, R)                                                                                         \
    NAMED(X, P, R) OWNER(X, P) X(int, P##Region) NUMBER(X, P, Group) SCORES(X, P) RESULTS(X, P)
#define LUMAR_RACE(X, P, R)                                                                                             \
    NAMED(X, P, R) OWNER(X, P) X(int, P##Region) NUMBER(X, P, Group) NUMBER(X, P, Point) RESULTS(X, P)
#define BORN_NOW(X, P, R) NAMED(X, P, R) OWNER(X, P) X(int, P##Region) SCORES(X, P) RESULTS(X, P)
#define BORN(X, P, R) NAMED(X, P, R) OWNER(X, P) X(int, P##Region) NUMBER(X, P, Point) RESULTS(X, P)
#define KING(X, P, R)                                                                                                   \
    NAMED(X, P, R) NUMBER(X, P, UserID) X(int, P##Region) X(std::string, P##FBID) X(std::string, P##UserName, Text)     \
    X(int, P##Point) X(int, P##INT) X(int, P##G1) X(int, P##G2) X(int, P##G3)                                           \
    X(int, P##First) X(int, P##Second) X(int, P##Third) X(int, P##Fourth) X(int, P##Lost)

#define GROUP_WINS(X, P, R) GROUP(X, P) GRADES(X, P) PLACES(X, P)
#define GROUP_POINTS_NOW(X, P, R) GROUP(X, P) SCORES(X, P) RESULTS(X, P)
#define GROUP_POINTS(X, P, R) GROUP(X, P) NUMBER(X, P, Point) RESULTS(X, P)
#define GROUP_ALL(X, P, R)                                                                                              \
    X(int, P##Count) NUMBER(X, P, GRPID) X(std::string, P##GRPName, Text) NUMBER(X, P, UserID)                          \
    X(std::string, P##UserName, Text) NUMBER(X, P, Region) NUMBER(X, P, Level) NUMBER(X, P, Member)                     \
    NUMBER(X, P, MaxMember) NUMBER(X, P, NoofTopGroup) RESULTS(X, P)                                                    \
    NUMBER(X, P, Gold) NUMBER(X, P, Credits) NUMBER(X, P, Coin)

#define ACC_BETS_PAST(X, P, R) OWNER(X, P) NUMBER(X, P, AccWinCredits) NUMBER(X, P, NoofWin)
#define ACC_BETS(X, P, R) NUMBER(X, P, R) ACC_BETS_PAST(X, P, R)
#define BETS_OF(X, P, Type)                                                                                             \
    X(std::string, P##DateTime) OWNER(X, P) X(Type, P##BetType)                                                         \
    NUMBER(X, P, BetCredits) NUMBER(X, P, WinCredits) NUMBER(X, P, NetWin)
#define BETS(X, P, R) NUMBER(X, P, Count) BETS_OF(X, P, int)
#define BETS_PAST(X, P, R) BETS_OF(X, P, std::int64_t)
#define JACKPOTS(X, P, R) OWNER(X, P) NUMBER(X, P, Point) X(std::int64_t, P##Jackpot, Own)

#define INT_HISTORY(X, P, R)                                                                                            \
    NUMBER(X, P, Count) NUMBER(X, P, RacCount) NUMBER(X, P, RacNo) NUMBER(X, P, RIN_No)                                 \
    X(std::string, P##HorseName, Text) OWNER(X, P) NUMBER(X, P, JOC_ID) NUMBER(X, P, Region)
#define INT_RACE(X, P, R)                                                                                               \
    NUMBER(X, P, Count) X(std::string, P##HorseName, Text) OWNER(X, P) X(int, P##Region) X(int, P##RoomNo)              \
    X(int, P##CurPoint) X(int, P##CurG1) X(int, P##CurG2) X(int, P##CurG3) X(int, P##CurFirst) X(int, P##CurSecond)     \
    X(int, P##CurThird) X(int, P##CurFourth) X(int, P##CurLost) X(int, P##Sort)
#define SERIES(X, P, R) X(std::string, P##DateTime, Text) OWNER(X, P) X(std::string, P##HorseName, Text)
#define FULL_WINS(X, P, R) NUMBER(X, P, NoofRacCount) X(std::string, P##DateTime) OWNER(X, P)

#define ROOM_TRAINERS(X, P, R) OWNER(X, P) NUMBER(X, P, Point) RESULTS(X, P)
#define ROOM_LUMARS(X, P, R)                                                                                            \
    OWNER_UNSEEN(X, P) X(std::string, P##UserName, Text) X(std::string, P##HorseName, Text) LUMAR(X, P)                 \
    NUMBER(X, P, Point) RESULTS(X, P)
#define ROOM_LUMARS_PAST(X, P, R) OWNER(X, P) X(std::string, P##HorseName, Text) NUMBER(X, P, Point) RESULTS(X, P)
#define SYNDICATE(X, P) NUMBER(X, P, GRPID) X(std::string, P##GRPName, Text) OWNER(X, P)
#define ROOM_GROUPS(X, P, R) SYNDICATE(X, P) NUMBER(X, P, Point) RESULTS(X, P)

#define TOP_TRAINERS(X, P, R) OWNER(X, P) RESULTS(X, P)
#define TOP_TRAINERS_ALL(X, P, R) TOP_TRAINERS(X, P, R) NUMBER(X, P, RacGroup)
#define TOP_LUMARS(X, P, R) OWNER(X, P) X(std::string, P##HorseName, Text) RESULTS(X, P)
#define TOP_LUMARS_ALL(X, P, R) TOP_LUMARS(X, P, R) NUMBER(X, P, RacGroup)
#define TOP_GROUPS(X, P, R) SYNDICATE(X, P) RESULTS(X, P)
#define TOP_GROUPS_ALL(X, P, R) TOP_GROUPS(X, P, R) NUMBER(X, P, RacGroup)
#define TITLES(X, P, R) OWNER(X, P) NUMBER(X, P, NoofTop)                // how often they were the best

#define RANKING(SPACE, NAME, COLUMNS, FIRST, CODE, REPLY, HOLDS, ...)                                                   \
    namespace SPACE {                                                                                                   \
    COLUMNS(COLUMN_LIST, gRecord##NAME##_, FIRST)                                                                       \
    inline constexpr Column columns##NAME[] = {COLUMNS(COLUMN_ENTRY, gRecord##NAME##_, FIRST)};                         \
    inline RecordF::Ranking ranking##NAME{.code = CODE, .table = columns##NAME, .users = &gRecord##NAME##_UserID,       \
                                          .reply = RecordF::Ranking::REPLY, .holds = RecordF::Ranking::HOLDS,           \
                                          __VA_ARGS__};                                                                 \
    inline void PushRecord##NAME() { tables::push(columns##NAME); }                                                     \
    inline void Load_Record##NAME(bool lFirst = true) { RecordF::load(ranking##NAME, lFirst); }                         \
    inline void Draw_Record##NAME() { RecordF::draw(ranking##NAME); }                                                   \
    }
#include "records/rankings.inc"
#undef RANKING

// Who has recruited most: the points, what comes back of the coin spent, and the prize Lumar.
namespace BuyHorseF {
#define BUY_POINTS(X)                                                                                                   \
    X(std::int64_t, gBuyHorseRecord_UserID) X(std::int64_t, gBuyHorseRecord_Point)                                      \
    X(std::string, gBuyHorseRecord_LastBuyDate) X(std::string, gBuyHorseRecord_UserName, Own)                           \
    X(std::int64_t, gBuyHorseRecord_ReturnCoin, Own) X(int, gBuyHorseRecord_ReturnPer, Own)
BUY_POINTS(COLUMN_LIST)
inline constexpr Column recruiters[] = {BUY_POINTS(COLUMN_ENTRY)};
inline RecordF::Ranking rankingBuyHorse{.code = "D33", .table = recruiters, .users = &gBuyHorseRecord_UserID,
                                        .reply = RecordF::Ranking::OwnForm, .holds = RecordF::Ranking::OneMinute};

inline std::int64_t gBuyHorse_TotalPoint = -1, gBuyHorse_TotalCoin = -1;   // the player's; -1 until they are known
inline std::string gBuyHorse_LastBuyDate;
inline std::string gBuyHorseRecord_GiftList;                               // "rank~percent~" of the coin spent
inline std::string gBuyHorseRecord_Name, gBuyHorseRecord_Sex;
inline int gBuyHorseRecord_Grade = 0, gBuyHorseRecord_Born = 0, gBuyHorseRecord_HR = 0;
inline int gBuyHorseRecord_Gift_Get = 0;                                   // 1: the last seven are here

void forgetOwnRecruitment();
void SortBuyHorseRecord();                                                 // the player in place, and what each gets back
}  // namespace BuyHorseF
