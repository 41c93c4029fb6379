// The scripts of the racecourses' cameras: which shot is on view as the front runner comes along.
#pragma once
#include "engine/types.h"

#include <vector>

namespace MainF {

// A place on the course: metres from the start, or to the line.
struct Mark {
    bool toLine = false;
    short metres = 0;
    float hor() const;                            // centimetres from the start, in the race being run
};

inline constexpr engine::Vec3 noAnchor{-1, -1, -1}, noRotation{-99999, -99999, -99999};

// One shot: it holds until the front runner passes its mark. Lengths in centimetres, angles in degrees.
struct Cue {
    short race = 0;                               // the distance whose opening it belongs to; 0: every race's. 1 and 2
                                                  // are the two ways through the middle that some courses have
    short lStatus = 0;                            // its number; a new number begins a new movement of the camera
    Mark lCheckPoint;
    int lDistance = 0;                            // from the camera to what it looks at
    engine::Vec2 lRot;                            // added to the look: downward, and to the right
    float lViewFrustum = 15;                      // the field of view, which becomes 2 less
    float lSecond = 0;                            // a third of the time that the movement takes; 0: a cut
    engine::Vec3 lSpecialCamPos = noAnchor;       // the camera stands toward this point; none: the course's own
    enum Look : std::uint8_t {
        Front,                                    // at the front runner,
        Rail,                                     // but never farther in or out than the course's bounds,
        Field                                     // or at the middle of the field
    } look = Front;
    short shortest = 0, longest = 9999;           // races in which it ends the search; in others it only sets its values
    engine::Vec3 lFixRot = noRotation;
    bool endsSearch() const;                      // in the race being run
};

struct CameraScript {
    engine::Vec3 anchor;
    float lCamMinVer = 0, lCamMaxVer = 0;         // bounds for Cue::Rail, centimetres out from the rail
    std::vector<Cue> cues;                        // in the order in which they are tried
};
CameraScript cameraScript(int course, int distance, int raceClass);   // an empty one outside 1 to 17

}  // namespace MainF
