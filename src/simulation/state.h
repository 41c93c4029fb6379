// The state of the one race being run.
//
// A runner's place is how far it has run from the start (Hor) and how far it is out from the inside rail (Ver), both in
// centimetres; the line lies at gRacDistance * 100. Speeds are centimetres per jockey decision, which is ten race
// steps; times are milliseconds. "Right" is inward, toward the rail, "left" is outward.
//
// Tables are indexed by runner number from 1, or by place where the comment says so. Element 0 is nobody, always empty.
// Fields keep their values after a race, for the result screen; the next start writes what it needs.
#pragma once
#include "engine/types.h"
#include "state/tables.h"

#include <cstdint>
#include <string>

namespace RunV {

inline constexpr int gMaxRacingHorse = 20;
template <class T>
using PerRunner = Table<T, gMaxRacingHorse + 1>;

inline constexpr float gRunRaceCourseTop = 0, gRunRaceCourseBottom = 2748;   // limits of Ver: the rail and the outside
inline constexpr float gRunHorseActualWidth = 210;    // a runner's length along the course, the unit of margins
inline constexpr float gRunHorseActualHeight = 82;    // and its width across it
inline constexpr float gPI = 3.1415927f;
inline constexpr int gRacRunCount = 10;               // race steps in a jockey decision

// The race.
inline int gNoofRacingHorse = gMaxRacingHorse;        // runners; the replies with a race card set it
inline float gRacDistance = 0;                        // metres
inline int gRacLand = 0;                              // course 1 to 17
inline int gRacClass = 0, gRacWeather = 0;
inline int gRacTimeFlag = 45;                         // race time of one step
inline std::int64_t gRacLastTime = 0;                 // time limit
inline int gRacUserControlHorse = 0;                  // the player's own runner; 0: none
inline bool gRacControlView = false;                  // always: every race is watched, the computer rides
inline constexpr int statusSetUp = 0, statusWaiting = 6, statusAtGate = 7, statusRunning = 8, statusFinished = 9;
inline int gRacStatus = statusSetUp;
inline constexpr int modeLive = 1, modeReplay = 2;    // the replay of the last 200 m
inline int gRacMode = modeLive;
inline bool gGateOpen = false;
inline std::int64_t gRacTotalTime = 0;                // the race clock
inline std::int64_t gRacRunUserTime = 0;              // the clock of the player's runner

// Marks of the course, as distances from the start. Entry k of First and Last is k * 100 m from the start and the line.
inline Table<float, 11> gRacFirstDistance, gRacLastDistance;
inline Table<float, 5> gRacRunDistance;               // phase bounds 1 to 4; the home straight begins at bound 4
inline float gRacControlLFStart = 0, gRacControlLFEnd = 0;   // the zone where runners choose their lane for the run-in
inline Table<float, 11> gRacRoundStart, gRacRoundEnd, gRacRoundLength;   // bends 1 to 10, from the line backwards

// Course 2: the lengths of its parts, where they begin before and after the line, and its heights.
inline constexpr float gRunHVStraightA_Length = 30306.4f, gRunHVStraightB_Length = 1088.205f,
                       gRunHVStraightC_Length = 6283.312f, gRunHVStraightD_Length = 34517.27f;
inline constexpr float gRunHVRoundA_Length = 8950.887f, gRunHVRoundB_Length = 12512.93f,
                       gRunHVRoundC_Length = 12076.56f, gRunHVRoundD_Length = 3983.33f,
                       gRunHVRoundE_Length = 8910.081f, gRunHVRoundF_Length = 26439.65f;
inline Table<float, 15> gRunHVPartDistance;
inline Table<float, 9> gRunHVAfterPartDistance;
inline Table<engine::Vec3, 54> gRunUDPoint;           // only the heights count
inline Table<float, 54> gRunUDPointLength;            // from point k back to the next
inline Table<float, 100> gRunHVUDPartDistance, gRunHVUDPartPosY;
inline Table<float, 49> gRunHVUDAfterPartDistance, gRunHVUDAfterPartPosY;

// What the race card says of each runner.
inline PerRunner<bool> gRacComputerControl;           // ridden by the computer, as every runner of a race is
inline PerRunner<std::int64_t> gRacUserID;            // owner
inline PerRunner<int> gRacRunStandNo;                 // stall
inline PerRunner<int> gRacHORMaxSpeed;                // top speed
inline PerRunner<int> gRacHORTopPower, gRacRunTopPower;   // speed reserve at the start
inline PerRunner<float> gRacHORMaxPower;              // stamina at the start: centimetres it can run
inline PerRunner<int> gRacHORRunningMethod;           // 1 to 4, from front runner to closer
inline PerRunner<int> gRacHORStarting, gRacHORControl, gRacHORTurnRound;   // abilities, 0 to 100
inline PerRunner<int> gRacHORAcceptHit, gRacHORBoomLR;                     // 100 for everybody

// What a computer runner brings of its own before the race card is laid over it: type, field, value.
#define COMPUTER_RUNNER_COLUMNS(X) \
    X(std::int64_t, gRacHORID, 0) X(std::string, gRacUserName, "Computer") X(std::string, gRacHORName, "Computer") \
    X(int, gRacHORWT, 126) X(int, gRacHORFoot, 0) X(int, gRacHORNoofRace, 0) X(int, gRacHORG1, 0) X(int, gRacHORG2, 0) \
    X(int, gRacHORG3, 0) X(int, gRacRunFirst400Pos, 0) X(int, gRacRunLast800Pos, 0) X(int, gRacRunTRPos, 0) \
    X(std::string, gRacHORSex, "M") X(std::string, gRacHORPeriod, "")
#define X(type, name, value) inline PerRunner<type> name;
COMPUTER_RUNNER_COLUMNS(X)   // gRacRunTRPos is the lane for the run-in: 1 rail, 2 middle, 3 outside, others none
#undef X
inline PerRunner<int> gRacHORPoint, gRacHORClass, gRacHORRMPos, gRacHORBMaxSpeed, gRacHORBTopPower, gRacHORAge;
inline PerRunner<float> gRacHORDistance;

// How the runner is ridden, set before the race.
inline PerRunner<float> gRacHorRunningMethodAdj1, gRacHorRunningMethodAdj2,
                        gRacHorRunningMethodAdj3;     // speed held back in the opening, the middle and the last 800 m
inline PerRunner<float> gRacHorRunningMethodLeftMove; // from here on a runner without a lane may move out
inline PerRunner<float> gRacUserActionClickFlag;      // strength of the whip
inline PerRunner<int> gRacComputerDefaultHitLR;       // side of the whip: 1 inward, 2 outward

// How the runner runs. These columns are cleared before each race.
#define RUN_STATE_COLUMNS(X) \
    X(float, gRacRunTempHor)             /* Hor before the latest step */ \
    X(int, gRacRunTempResult)            /* by order: who crossed the line in the latest step */ \
    X(std::int64_t, gRacRunTempDiffTime) /* the part of that step behind the line */ \
    X(std::int64_t, gRacRunTempActTime)  /* and the time without it */ \
    X(bool, gRacRunFinish)               /* has a place */ \
    X(int, gRacRunResult)                /* by place: in which order the runners crossed the line on the course */ \
    X(std::int64_t, gRacRunTime)         /* running time; -place for a runner that the time limit stopped */ \
    X(int, gRacUserImagePrev)            /* pose hint: 4 held back, 5 and 6 outward, 7 and 8 inward */ \
    X(int, gRacUserLeftImageCount)       /* and the decisions that it lasts */ \
    X(std::string, gRacUserAction)       /* what the jockey does: see RunF::ComputerControl */ \
    X(std::string, gRacUserActionPrev)   /* and did before */ \
    X(std::string, gRacUserActionClick) \
    X(int, gRacUserActionLRClick)        /* latest whip: 1, 3 inward once, twice; 2, 4 outward */ \
    X(int, gRacUserActionStopLR)         /* decisions without a move inward */ \
    X(float, gRacRunLastAddSpeed)        /* advance per step that leads to the server's result */ \
    X(float, gRacRunFinishAddSpeed)      /* advance per step behind the line */ \
    X(float, gRacRunLastMove)            /* advance in the latest step */ \
    X(int, gRacRunLeftBoom)              /* half-swings of the body after a blocked move */ \
    X(int, gRacRunRightBoom) \
    X(int, gRacRunRemindCount)           /* steps left in the decision */ \
    X(float, gRacRunRemindSpeed)         /* way left in it: all, the share of a step, and centimetres left over */ \
    X(int, gRacRunRemindSpeedFlag) \
    X(float, gRacRunRemindSpeedMod) \
    X(int, gRacRunRemindLeft)            /* the same sideways */ \
    X(int, gRacRunRemindLeftFlag) \
    X(int, gRacRunRemindLeftMod) \
    X(int, gRacRunRemindRight) \
    X(int, gRacRunRemindRightFlag) \
    X(int, gRacRunRemindRightMod) \
    X(int, gRacRunRemindFrontNext)       /* asked of the next decision */ \
    X(int, gRacRunRemindLeftNext) \
    X(int, gRacRunRemindRightNext) \
    X(float, gRacHorSelectLR)            /* side chosen for the run-in on course 2: 2 inside, 1 outside */ \
    X(std::string, gRacHorTempLastClickLR)   /* side of the latest whip: "5" outward, "6" inward */
#define X(type, name) inline PerRunner<type> name;
RUN_STATE_COLUMNS(X)
#undef X
inline PerRunner<float> gRacRunHor, gRacRunVer;       // the runner's place
inline PerRunner<float> gRacRunTempVer;               // Ver as last shown in the scene
inline PerRunner<float> gRacRunCurSpeed;              // speed,
inline PerRunner<int> gRacRunCurMaxSpeed;             // the most it can be now,
inline PerRunner<float> gRacRunCurTopPower;           // the reserve left to raise it,
inline PerRunner<float> gRacRunCurPower;              // and stamina
inline PerRunner<int> gRacRunGateDelate;              // stays in the gate while above 0; falls by 7 a step
inline PerRunner<int> gRacRunImageNo, gRacRunLastImageNo;   // pose, and the whip's pose before

// The result that the server has decided, and the way to it.
inline PerRunner<int> gRacRunAIWinner;                // by place: the runner
inline PerRunner<float> gRacRunAIWinnerDis;           // margin in centimetres: 0 for the winner, negative behind it
inline PerRunner<float> gRacRunAIWinnerTempDis;       // with a lead, aimed at first
inline PerRunner<float> gRacRunAIWinnerStart;         // from here on the true margin is aimed at
inline PerRunner<std::int64_t> gRacRunWinDistance;    // by place: centimetres behind the winner

inline int gRacTempResult = 0;                        // places filled in gRacRunResult
inline PerRunner<int> gRacRunSortHor;                 // runners from the leader to the last
inline PerRunner<int> gRacRunSortVer;                 // and from the outermost to the one at the rail
inline int gRacRunTheFastestHorseNo = 0;              // largest latest advance
inline int leaderNo() { return gRacRunSortHor[1]; }   // nobody before the first step
inline float leaderHor() { return gRacRunHor[leaderNo()]; }

// What the latest test of the room on a side left, right or ahead found: the runner that limits it most (0: nobody),
// and how many stand in the way.
inline int gCLHRetHorseNo = 0, gCLHNoofLeftHorse = 0;
inline int gCRHRetHorseNo = 0, gCRHNoofRightHorse = 0;
inline int gCFHRetHorseNo = 0, gCFHNoofFrontHorse = 0;

// The recording of the last 200 m: for each step, runners 1 to N. The counts are where its playing stands.
#define REPLAY_COLUMNS(X) \
    X(gRacReplayHor, gRacRunHor) X(gRacReplayVer, gRacRunVer) X(gRacReplayImageNo, gRacRunImageNo) \
    X(gRacReplayCurSpeed, gRacRunCurSpeed) X(gRacReplayLastMove, gRacRunLastMove)
#define X(name, field) \
    inline List<float> name##Arr; \
    inline std::int64_t name##Count = 0;
REPLAY_COLUMNS(X)
#undef X
inline bool gRacReplayFirstTime = true;               // nothing recorded yet
inline std::string gRacReplayClickSeed;               // the whip's poses go on from here

inline PerRunner<bool> gRacRunActionStarting;         // for the race scene: the runner's running animation has begun

}  // namespace RunV
