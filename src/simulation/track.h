// The racecourse of a race: its markers, its parts in running order, its bends and marks, the start and the gate.
#pragma once
#include "simulation/state.h"

#include <span>
#include <string>
#include <string_view>

// A marker of a course scene. A track point lies on the inside rail where a part of the course begins; its yaw turns
// the x axis into the running direction there. Angles in degrees; races repeat only when they are the plain numbers of
// the scene file and not read back from a rotation.
struct TrackMarker {
    bool found = false;
    engine::Vec3 position, euler;
};
struct TrackMarkers {
    Table<TrackMarker, 29> points, centers;   // "TrackPoint1" to 28, and the centres of bends "TrackCenter1" to 28
};
// From a list with lines "SCENE TrackPoint|TrackCenter NUMBER X Z YAW", those of one scene.
TrackMarkers readTrackMarkers(std::string_view list, std::string_view scene);
// The course run the other way round: markers of direction 1 made into those of direction 2, and back.
TrackMarkers mirrored(TrackMarkers markers);

namespace MainF {

inline TrackMarkers gTrackMarkers;            // of the course measured last
inline int gTrack_LeftRight = 1;              // turn direction: 1 clockwise, 2 counter-clockwise
inline int gTrack_TurnRoundLevel = 0;         // bend level; 0: a straight course

// The parts that the race runs through, entries 1 to 20 in running order, beyond the line too; 0: no entry.
inline Table<int, 21> gTrackSeq;              // part, which is also the number of the track point where it begins
inline Table<float, 21> gTrackPointDistance;  // where it begins, as a distance from the start
inline Table<int, 21> gTrackCenter;           // centre of a bend; 0: a straight
inline Table<float, 21> gRoundVerAdj;         // shift across the course on that bend

// Measures the course of the race in RunV and RaceCardF. Returns what is wrong with it: "" when it can be raced on.
std::string Init_TrackPoint(const TrackMarkers& markers);
// Turn in the race's direction from one track point to another, 0 to 360 degrees.
float CalAngle(const TrackMarker& start, const TrackMarker& end);
// Length of that bend in metres.
float CalDistanceCircle(const TrackMarker& center, const TrackMarker& start, const TrackMarker& end);

}  // namespace MainF

namespace RacecourceF {

inline Table<float, 29> gPart_Distance;       // length of each part of the course; 0: it has none of that number
inline Table<int, 29> gPart_Center;           // centre of a bend; 0: a straight

std::string_view getSceneName(int course);    // "" outside 1 to 17
inline bool CheckStraight(int turnRoundLevel) { return turnRoundLevel == 0; }
inline bool straightCourse() { return CheckStraight(MainF::gTrack_TurnRoundLevel); }   // is the race's?
bool CheckisRound(int runner);                // is it on a bend?

// Used by Init_TrackPoint.
void SetTrackPoint();                                          // the sequence of the race's course and distance
void SetTrackPointArray(std::span<const std::int8_t> parts);   // up to the line, with the bends
void SetFinishTrackPointArray(std::span<const std::int8_t> parts);   // and on from it
void PrepareDistance();                                        // the marks
void PrepareHVDistance();                                      // the parts and the heights of course 2
void PrepareHVUDPoint();

void Init_HorseStartPos();                    // puts every runner before its stall
// Where the gate stands, from the first track point and along its axes, in metres. Takes the distance to the second
// track point in metres and the offset across the course in centimetres.
engine::Vec3 setGateStartPos(float trackDistance, float ver);
bool SetGateHide();                           // has the field gone far enough for the gate to go?

}  // namespace RacecourceF
