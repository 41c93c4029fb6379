// The camera director: it moves the main camera like that of a television broadcast, from shot to shot as the front
// runner passes the marks of the course's script. It reckons in centimetres of the scene.
#pragma once
#include "engine/scene.h"
#include "race/scene/camera_scripts.h"
#include "race/scene/runners.h"

#include <utility>

namespace MainF {

struct Director {
    void prepare(engine::Object camera);     // for the race in RunV
    void getViewerCam(const Runners& runners);   // once a frame, with the runners in their places

    int lCamStatus = 0;                      // the number of the shot on view
    int lCamFrontHorse = 1;                  // the runner whom it follows

private:
    void findFrontHorse();
    bool SetDefaultCam(const Cue& cue);      // true when it holds: the front runner hasn't passed its mark yet
    void followFrontHorse(const Cue& cue);
    engine::Vec3 CalAllHorsePos(const Runners& runners) const;
    void ease(bool atOnce);

    // How the camera frames the runners (camera_framing.cpp).
    void goAround(const Runners& runners, bool atOnce);
    void place(const Runners& runners, bool atOnce);
    struct Stand {
        engine::Vec3 position;
        float fieldOfView;
    };
    Stand standFor(float growth) const;
    float halfWidth(float fieldOfView) const;
    float spread(const Runners& runners, engine::Vec3 eye) const;
    engine::Vec2 shotDirection(const Stand& stand) const;
    std::pair<float, float> turnsToGate(const Runners& runners, const Stand& stand) const;
    float growthForGate(const Runners& runners) const;
    engine::Vec2 turnToLeader(const Runners& runners, const Stand& stand) const;
    void aim(const Runners& runners, const Stand& stand, bool atOnce);

    engine::Object lMainCamera;
    CameraScript script;
    Cue shot;                                // what the cue that held last asks for
    engine::Vec3 lCamPos;                    // with its anchor, or the course's

    // A value that comes to where it is wanted without a jolt.
    struct Glide {
        float value = 0, speed = 0;
        void toward(float target, float seconds, float fastest = 1e6f);     // most of the way in so many seconds
    };

    int lCamPrevStatus = 0;
    engine::Vec3 lookedAt, lookAside;        // in the last frame; the way from there
    Glide wayBack;                           // how much of it is left
    float lCamCurVer = 0;                    // how far out from the rail it looks; it follows the front runner slowly

    // Values in use, which move toward the shot's, each over its whole way in the same time.
    struct Values {
        engine::Vec3 anchor;
        float distance = 0, fieldOfView = 0;
        engine::Vec2 turn;
    };
    Values current, spans;
    Glide bearing;                           // degrees: on which side of what it looks at the camera stands
    Glide elevation;                         // and degrees above it
    Glide growth{1};                         // of what the picture holds beyond the shot's, so that those who follow show
    Glide lift;                              // metres above the shot's place while runners pass close by
    Glide turnDown, turnRight;               // degrees beyond the shot's, so that the front runner does
};

}  // namespace MainF
