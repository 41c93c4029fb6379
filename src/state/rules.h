// The game's small shared rules. They never fail: a value outside a rule's table gives its default.
#pragma once
#include "engine/types.h"
#include "state/dates.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace PubF {

// Abilities, in this order everywhere: 1 speed, 2 power, 3 starting, 4 heart, 5 turn round.
//
// A training board is a text of N by N cells, N from 3 to 7, row by row: "1" to "5" a cell to train in that ability,
// "A" to "E" a trained one. Its lines are the rows, the columns and the two diagonals.

// Counts lines, or with -1 cells:
//   (board)              trained in one ability throughout
//   (board, 0, "A")      all cells are that character
//   (board, 0, "F")      without a cell to train
//   (board, cell, "F")   that training this cell completes
//   (board, cell, "A")   through the cell, all others are that character
//   (board, cell)        through the cell, all cells of one ability, trained or not
//   (board, -1, "AB")    not lines but cells whose character is one of these
//   (board, -2, "AB")    of such cells only
int CheckTrainSuccess(std::string_view lTrainList, int lPosNo = 0, std::string_view lTrain = {});
bool CheckFullTraining(std::string_view lTrainList);   // nothing is left to train
int CheckNoofTrain(std::string_view lTrainList);       // cells left to train
// The abilities that are weak for the best distance band, as digits.
std::string CheckBase5Value(int lHOR_TopDistance, int lSpeedPer, int lPower, int lStarting, int lHeart, int lTurnRound,
                            int lMaxValue);
int getTrainEatCredits(int lType, int lNo);

// Lumars. Distance bands: 1 up to 1400 m, 2 up to 1800, 3 up to 2200, 4 from 2000 m.
int getTopDistance(int lHorseNo);                      // best band of a roster row; the shorter one of equals
std::string_view getTopDistanceRange(int lTopDistance);   // "1000-1400m"
int getDistanceNo(int lDistance);                      // 1 to 7 by metres
void getGirlMaxValue(int lTopDistance, int lMaxValue, int& lMaxSpeed, int& lMaxPower, int& lMaxStarting, int& lMaxHeart,
                     int& lMaxTurnRound);
int getMaxTopSpeed(int lRunningMethod);
std::string_view getGreenGrade(int lGreen);            // "S", "A+", "A", "B" or "C": turf, dirt, wet going
std::string_view getDirtGrade(int lDirt);
std::string_view getRainGrade(int lRain);
bool isAbilityChange(int lAbility, int lNewAbility);   // they lie in different bands
bool isFitChange(int lFit, int lNewFit);
int getCondition(int lSpeedPer, int lPower, int lFit); // 1, the best, to 5
// 1 before her racing period, 2 in it, 3 past it.
int CheckHorseStatus(std::string_view lPeriod, int lAge, int lAgeCount, int lSkill_11);
std::array<std::string, 2> AdjuctEngName(std::string_view lOldEngName, int lEachLineLen);   // a name on two lines
int getResultNo(std::string_view lTempRunNo);          // "1" to "9", "A" to "K": place 1 to 20; else 0
int getStoryRetry(int lStoryMode);                     // retries that a chapter allows
int getActWeight(int lWeight);                         // pounds in the player's unit
int getSeriesColour(std::string_view lSeries);

// The account.
std::int64_t getCurActionPoint();                      // one comes back with each race of the timetable
int BetMaxBet();                                       // for the race card on show
bool isCreditsBet(int lLocal);
engine::Color BetColor(int lRacNo);
bool CheckNewUser();                                   // has neither raced nor a Lumar
void AddCoin(std::int64_t lCoin);
void AddCredits(std::int64_t lCredits);
void ReduceCoin(std::int64_t lCoin);                   // never below 0
void ReduceCredits(std::int64_t lCredits);
bool CheckRegionOpenRanch(int lTempRegion);
int getItemCreditsDiamond(int lItemLevel);
bool CheckRacePrizeX2(int lRacNo, DateTime lRaceStartTime);

}  // namespace PubF
