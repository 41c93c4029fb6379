// The rules of a race, each for one runner: speed and stamina, room and movement, the computer's riding, its values
// before the race, times and orders. The race step applies them; none but those marked * changes the race, though whatever
// draws uses up its seed.
// Their code calls the runner h and another one that it meets j.
#pragma once
#include "simulation/state.h"

#include <string>

namespace RunF {

// What a runner covers of the course, along it and across.
inline constexpr float runnerLength = RunV::gRunHorseActualWidth, runnerWidth = RunV::gRunHorseActualHeight;

// Speed and stamina.
float getDefaultMaxPower(float distance);                        // stamina for a race over so many metres
void AddSpeed(int runner, float amount, float ceiling);          // * up to the ceiling; needs reserve and stamina
void ReduceSpeed(int runner, float amount, float final = 0);     // * final: becomes the speed, when not 0
void ReduceCurPower(int runner, float amount);                   // * stamina
void ReduceTopPower(int runner, float amount);                   // * speed reserve
void ChangeTopPowerDependonSpeed(int runner);                    // * a high speed takes reserve, a low one adds
void ChangeMaxSpeedDependonTopPower(int runner);                 // * the speed that the reserve allows
bool CheckHorseTooSlow(int runner, int very);                    // far below its top speed?
void BallOut(int runner);                                        // * drift outward at the end of the last bend
float ReduceSpeedRound(int runner, float advance);               // the way that counts on a bend, at least 20
int CheckisRound_HV(float hor);                                  // course 2: turn 1 to 6, 0 on a straight
int RoundReduceSpeedAdj(int runner);                             // course 2: what the turn takes from the speed
int CalMaxSpeedDependDistance(int course, int distance, int topSpeed);

// Room, in centimetres and at most as much as asked for; who limits it stands in RunV::gCRH, gCLH and gCFH.
int CheckRightHorse(int runner, int move);
int CheckLeftHorse(int runner, int move);
float CheckFrontHorse(int runner, float advance, float shift);   // in the lane so far out from its own
float CheckFrontHorseDistance(int runner);                       // nose to nose with the next ahead; 2000: none

// Movement.
void HorseFrontMove(int runner, float advance);                  // * as far as there is room, all three
void HorseRightMove(int runner, int move);                       // * draws one number from 3 cm on
void HorseLeftMove(int runner, int move);                        // *
void CalRightMove(int runner, int move);                         // * asks for a move, and up to four others for room
void CalLeftMove(int runner, int move);                          // *
void CalFrontMove(int runner, float advance);                    // * what happens behind a runner that is in the way
void HorseClick(int runner, float amount, int side, int power);  // * the whip; side 1 inward, 2 outward, power 1 or 2
int FindTheFastestHorseNo();
float CalHVActualUpDown(float hor);                              // height of course 2 in metres

// The computer's riding. It chooses one action for a decision and leaves it in RunV::gRacUserAction: "1" push, "2" move
// out, "3" move in, "4" hold back, "55" whip with a drift outward, "66" inward; "11", "22" and "33" are stronger.
void ComputerControl(int runner);                                // *
void ComputerControl_HV(int runner);                             // * course 2
std::string ComputerPushHorse(int runner, float allowedSpeed, int strong);
std::string ComputerStopHorse(int runner, float allowedSpeed);
std::string ComputerRightHorse(int runner, int restricted, int power);
std::string ComputerLeftHorse(int runner, int restricted, int power);
std::string ComputerClickHorse(int runner, int defaultSide);     // * remembers the side
int SortHorseHOR(int runner);                                    // its place at the moment
int FindHorsePos(int place);                                     // the runner there; 1 when none
int getSpeedStatus(float difference, int fast, int position, int methodPosition);      // how a runner paces itself,
int getPacingStatusPoint(float difference, int fast, int position, int methodPosition);  // and points for it

int draw(int count);                                             // 0 to count - 1, by the race's seed

// Values before the race.
void getComputerHorse(int runner);                               // * those of a computer runner
void InitRunVariable();                                          // * clock, recording and start positions
void CalHorseRunningValue(int runner);                           // * draws two numbers for a computer runner
int getRNDRunningMethod();                                       // random values of computer runners
int getRNDRMPos(int grade, int method);
void getRNDHorseSpeed(int mode, int runner, const std::string& period, int raceClass, int base);   // * top speed
void getRNDHorsePower(int mode, int runner, const std::string& period, int raceClass, int base);   // * speed reserve
int getRNDAge(const std::string& validity);
std::string getRNDSex();
int getRNDGreen();
int getRNDDirt(int raceClass);
int getRNDRain(int raceClass);
int getHorseHair(int code);

// Times and orders.
std::int64_t getRacLastTime(float distance);                     // time limit
std::string DispRacTime(std::int64_t time, int digits);          // "1:05.43"; "" below 1 ms
std::string getWinDistance(float margin);                        // margin in words; 430 is a length here
void CalRacTime(int runner);                                     // * moves the race clock (0) or the player's own on
void SortHorse();                                                // * the running orders
float CalNewCur(float target, float current, float rate, float seconds, float elapsed);   // a step toward the target

}  // namespace RunF
