// The race card: the runners of the one race that the player looks at or is about to run, as the replies bring them.
// One table per column, indexed by runner number 1 to RunV::gNoofRacingHorse.
#pragma once
#include "simulation/state.h"

namespace RaceF {

#define RACE_CARD_COLUMNS(X) \
    X(int, gRAC_No)   /* the exception: by row of the latest reply, the runner number */ \
    /* owner */ \
    X(std::int64_t, gRAC_USR_ID) X(std::string, gRAC_FBID) X(std::string, gRAC_USR_Name) \
    X(std::int64_t, gRAC_USR_INT) X(std::int64_t, gRAC_USR_G1) X(std::int64_t, gRAC_USR_First) \
    X(std::int64_t, gRAC_USR_NoofRace) X(std::int64_t, gRAC_USR_NoofTopHorse) X(int, gRAC_RoomNo) \
    X(int, gRAC_USR_BodyStyle) X(int, gRAC_USR_BodyColour0) X(int, gRAC_USR_BodyColour1) X(int, gRAC_USR_BodyColour2) \
    X(int, gRAC_USR_SleeveStyle) X(int, gRAC_USR_SleeveColour0) X(int, gRAC_USR_SleeveColour1) \
    X(int, gRAC_USR_SleeveColour2) X(int, gRAC_USR_CapStyle) X(int, gRAC_USR_CapColour0) X(int, gRAC_USR_CapColour1) \
    X(int, gRAC_USR_CapColour2) \
    /* the owner's syndicate */ \
    X(std::int64_t, gRAC_GRP_ID) X(int, gRAC_GRP_Position) X(std::string, gRAC_GRP_Name) X(int, gRAC_GRP_Level) \
    X(int, gRAC_GRP_NoofTopGroup) X(int, gRAC_GRP_INT) X(int, gRAC_GRP_G1) \
    /* the race: stall, weight in the odds, the server's place (0 undecided) and margin in hundredths of a length */ \
    X(int, gRAC_DrawNo) X(int, gRAC_BetPoint) X(int, gRAC_Result) X(float, gRAC_WinDistance) X(float, gRAC_BetWin) \
    /* the Lumar */ \
    X(std::int64_t, gRAC_HOR_ID) X(std::string, gRAC_HOR_Name) X(int, gRAC_HOR_Point) X(int, gRAC_HOR_NoofRace) \
    X(std::string, gRAC_HOR_Sex) X(int, gRAC_HOR_SpeedPer) X(int, gRAC_HOR_Power) X(int, gRAC_HOR_Heart) \
    X(int, gRAC_HOR_Green) X(int, gRAC_HOR_Dirt) X(int, gRAC_HOR_Distance) X(int, gRAC_HOR_Starting) \
    X(int, gRAC_HOR_TurnRound) X(int, gRAC_HOR_Control) X(std::int64_t, gRAC_HOR_TotalLevel) \
    X(std::int64_t, gRAC_HOR_Level) X(int, gRAC_HOR_Distance1) X(int, gRAC_HOR_Distance2) X(int, gRAC_HOR_Distance3) \
    X(int, gRAC_HOR_Distance4) X(int, gRAC_HOR_Fit) X(int, gRAC_HOR_Condition) X(int, gRAC_HOR_WT) \
    X(int, gRAC_HOR_Age) X(int, gRAC_HOR_Weight) X(int, gRAC_HOR_NoofTrain1) X(std::string, gRAC_HOR_Father) \
    X(std::string, gRAC_HOR_Mother) X(int, gRAC_HOR_NoofBornGen) X(std::string, gRAC_HOR_Detail) \
    X(int, gRAC_HOR_TopHorse) X(int, gRAC_HOR_INT) X(int, gRAC_HOR_G1) X(int, gRAC_HOR_First) \
    X(std::string, gRAC_HOR_ResultList) X(int, gRAC_HOR_PredNo) X(int, gRAC_HOR_Region) X(int, gRAC_HOR_PicNo) \
    X(int, gRAC_HOR_Grade) X(int, gRAC_HOR_GradePer) X(int, gRAC_HOR_Up) \
    /* speeds: MaxSpeed is the top speed, TopSpeed the speed RESERVE, a number held as text */ \
    X(int, gRAC_HOR_MaxSpeed) X(int, gRAC_HOR_MinSpeed) X(std::string, gRAC_HOR_TopSpeed) \
    /* strategy: method 1 to 4 in its first character, the player's four choices, the server's values of them */ \
    X(std::string, gRAC_HOR_RunningMethod) X(int, gRAC_HOR_RMPos) X(int, gRAC_HOR_ChangeRunningMethod) \
    X(int, gRAC_HOR_F100) X(int, gRAC_HOR_L800) X(int, gRAC_HOR_Pos) X(int, gRAC_HOR_Adj1) X(int, gRAC_HOR_Adj2) \
    X(int, gRAC_HOR_Adj3) X(int, gRAC_HOR_Adj4) \
    /* looks */ \
    X(int, gRAC_HOR_HR) X(int, gRAC_HOR_Hair) X(int, gRAC_HOR_Hair2) X(int, gRAC_HOR_HA) X(int, gRAC_HOR_HB) \
    X(int, gRAC_HOR_HBColor) X(int, gRAC_HOR_HC) X(int, gRAC_HOR_HD) X(int, gRAC_HOR_HEColor1) \
    X(int, gRAC_HOR_HEColor2) X(int, gRAC_HOR_HFColor1) X(int, gRAC_HOR_HFColor2) X(int, gRAC_HOR_HGColor1) \
    X(std::string, gRAC_HOR_ItemGood) X(std::string, gRAC_HOR_Shoe) \
    /* the fire effect, and where the race scene stands with it */ \
    X(int, gRAC_HOR_Fire) X(int, gRAC_HOR_FireOn) X(float, gRAC_HOR_FireDistance) X(float, gRAC_HOR_FireStart) \
    X(int, gRAC_HOR_FireParticleStart) X(float, gRAC_HOR_FireParticleInterval) X(bool, gRAC_HOR_Fire2DStart)
#define X(type, name) inline RunV::PerRunner<type> name;
RACE_CARD_COLUMNS(X)
#undef X

// Odds, which a new card overwrites.
inline RunV::PerRunner<float> gRAC_BetPlace;
inline Grid<float, RunV::gMaxRacingHorse + 1, RunV::gMaxRacingHorse + 1> gRAC_BetQ, gRAC_BetPQ, gRAC_BetSQ;

inline bool gRAC_HOR_HaveFireParticle = false;
inline int gRaceWeather = 0;                          // of the card's race
inline int gRaceCurWeather = 0, gRaceCurWeather_Region = 0, gRaceCurWeather_RacNo = 0;   // of the upcoming race
inline std::int64_t gRaceCurWeather_Count = 0;
inline int gRaceTierceOpen = 0;
inline std::int64_t gRaceTierceJackpot = 0;
inline int gRaceFCR_Region = 0;

int runnerInStall(int stall);                         // 0: nobody
// Before a new card is read. Closes the jockey guide too.
void ClearRacingData();
// 1 when the race can start: its seed has come, and the server's places are 1 to N, each once. Else 0, with a log line.
int CheckRacingStart();
// Turns the server's places and margins into the targets of the race. Draws 2N - 1 numbers of the seed, in two halves.
void Prepare_Winner();
void drawSteeringStarts();
void drawMargins();

}  // namespace RaceF

// The race that the card belongs to.
namespace RaceCardF {
inline int gCur_RaceInt = 0, gCur_RaceClass = 0, gCur_RaceSeries = 0;
inline int gCur_RaceDistance = 0;                     // metres
inline int gCur_RaceLand = 0;                         // course 1 to 17
inline int gCur_RaceLeftRightTurn = 1;                // 1 clockwise, 2 counter-clockwise
inline int gCur_RaceTurnRoundLevel = 0;               // bend level; 0: a straight course
inline int gCur_RaceGround = 0;                       // 1 turf, 2 dirt
inline bool gJockeyGuideOpen = false;
}  // namespace RaceCardF
