// Runs a race. The race card starts it; the race scene, or a program without a window, prepares it with the markers of
// the course and then calls CalHorsePos once per frame:
//
//     MainF::StartSinglePlayRun(...);                                   // copies the card
//     if (MainF::prepareRace(markers).empty()) ...                      // reports a course that can't be raced on
//     RaceEvents events = MainF::CalHorsePos(PubF::gTimeElapsed);       // then place the runners
//
// One card and one seed give the same race, whatever the frame rate: it goes in fixed steps, and only the race draws
// from the seed.
#pragma once
#include "simulation/track.h"

// What the scene has to show or play after a call of CalHorsePos.
struct RaceEvents {
    bool startSounds = false;    // the start music and the opening stalls
    bool gateOpens = false;
    bool stepped = false;        // the runners have come on by a step
    bool replayStarts = false;   // all sound ends, the hoof prints go
    bool over = false;           // leave for the result screen
};

namespace MainF {

void StartSinglePlayRun(int international, int raceClass, int distance, int course, int series);

// Everything that draws from the seed before the first step, in the order on which all clients agree: targets, the
// runners' values, ready poses. Returns what is wrong with the course, else "".
std::string prepareRace(const TrackMarkers& markers);
struct StartDraws {
    std::int64_t steeringStarts = 0, marginLeads = 0, runnerSetUp = 0, readyPoses = 0;
};
inline StartDraws gStartDraws;                     // how many numbers each part of it drew
inline RunV::PerRunner<int> gReadyPose;            // 0 to 3 for "ReadytoRunA" to "ReadytoRunD"

// Values that last as long as the race scene.
inline int lLast200 = 0;                           // set it to 1 to skip to the last 200 m
inline bool lGetOnlineValue = false;               // the runners have moved in this frame, or may have
inline bool lGateDelateOK = false;                 // the runners may start to run
inline bool lGateHide = false;                     // the gate is gone
inline bool lReplyStart = false;                   // the replay begins: runners jump to their places
inline int lRaceCameraNo = 0;                      // runner that the horse view follows; 0: none
inline RunV::PerRunner<int> lFootPrintCount;       // steps of each runner, for its hoof prints
inline RunV::PerRunner<float> gHorseHeadMoveLeftRight;   // its head turns with a move sideways
inline int gRaceSteps = 0;                         // steps run so far
inline float lTempDistance1 = 0;                   // steps that the winner still needs to the line

RaceEvents CalHorsePos(float elapsed);             // milliseconds that the frame counts
float stepShare();                                 // the part of the time to the next step that has passed, up to 1
void runRaceStep();                                // one step with clock and running orders
void StartCalRunning();                            // the step alone
void getHorsePosition(int runner);                 // the part of one runner

void StoreReplayStr();                             // records a step of the last 200 m
void ReadyReplay();                                // goes back to its start
bool getReplayRunningValue();                      // shows the next one; true when the replay is over
void clearReplay();

void getRaceTimeFlag(float distance);              // sets the race time of a step
int SortHorseChance(int runner);                   // its place by speed and reserve on the card

// From the course to the scene: where a runner stands, with its lean and sway. Positions in metres, angles in degrees.
inline RunV::PerRunner<engine::Vec3> lHorsePos, lHorseRot;
inline engine::Vec3 lCamLookAt;                    // in centimetres
inline RunV::PerRunner<float> lHorseLRRotZ;        // lean into a bend
inline RunV::PerRunner<float> lHorseLRBoomZ;       // sway after a bump
inline RunV::PerRunner<int> lHorseLRBoomMoveZ;     // 1: it swings back
inline RunV::PerRunner<float> lHorseLRRotY;        // turn of the body on the way in or out
// With onlyPosition it writes lCamLookAt for the point (hor, ver) instead; ver negated on a counter-clockwise course.
void CalActualHorPosition_New(int runner, bool onlyPosition, float hor, float ver, float elapsed);

}  // namespace MainF
