// A race as its cameras show it, without the rest of the client.
#pragma once
#include "engine/scene.h"
#include "programme/programme.h"
#include "race/scene/camera.h"
#include "race_card.h"
#include "simulation/race.h"
#include "state/frame.h"

#include <cmath>
#include <functional>
#include <set>
#include <tuple>
#include <vector>

// Course, distance and class of every race that can be run.
inline std::set<std::tuple<int, int, int>> racesOfTheProgramme() {
    std::set<std::tuple<int, int, int>> races;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        RaceF::getRaceList(group);
        for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
            // Only on course 13 does the class change the way.
            const int course = RaceF::gRaceLand[group][race];
            races.insert({course, RaceF::gRaceDistance[group][race], course == 13 ? RaceF::gRaceClass[group][race] : 8});
        }
    }
    return races;
}

struct Broadcast {
    MainF::Runners runners;
    MainF::Director director;
    std::vector<int> shots;                 // up to the line
    bool wholeGate = true;                  // every runner shows before the start

    // From the gate to the line, step by step, for a race that has been prepared.
    void run(const std::function<void()>& eachStep = [] {}) {
        director = {};
        shots.clear();
        director.prepare(engine::mainCamera());
        PubF::gTimeElapsed = 45;
        while (RunV::gRacMode == RunV::modeLive && RunV::gRacStatus != RunV::statusFinished) {
            const RaceEvents events = MainF::CalHorsePos(PubF::gTimeElapsed);
            const bool running = RunV::gRacStatus == RunV::statusRunning;
            if (events.stepped || !running) runners.place(!running);
            runners.move(1);
            director.getViewerCam(runners);
            for (int n = 1; RunV::gRacStatus < RunV::statusRunning && n <= RunV::gNoofRacingHorse; ++n) wholeGate &= sees(n);
            if (RunV::gRacRunHor[leader()] > RunV::gRacDistance * 100) return;
            if (shots.empty() || shots.back() != director.lCamStatus) shots.push_back(director.lCamStatus);
            if (running && leader() != 0) eachStep();
        }
    }
    static int leader() { return RunV::gRacRunSortHor[1]; }

    // Where it shows: from -1 at the left and lower edges to 1 at the others; farther out for what lies behind the camera.
    static engine::Vec2 inPicture(engine::Vec3 at) {
        const auto through = [](const engine::Mat4& m, const float (&v)[4], float (&out)[4]) {
            for (int row = 0; row < 4; ++row) {
                out[row] = 0;
                for (int column = 0; column < 4; ++column) out[row] += m.m[column * 4 + row] * v[column];
            }
        };
        const float place[4] = {at.x, at.y, at.z, 1};
        float seen[4], clip[4];
        through(engine::mainCamera().viewMatrix(), place, seen);
        through(engine::mainCamera().projectionMatrix(), seen, clip);
        return clip[3] > 0 ? engine::Vec2{clip[0] / clip[3], clip[1] / clip[3]} : engine::Vec2{9, 9};
    }
    engine::Vec2 inPicture(int runner) const {
        return inPicture(runners.gRunHorse[runner].position() + engine::Vec3{0, 0.8f, 0});
    }
    bool sees(int runner) const {
        const engine::Vec2 at = inPicture(runner);
        return std::abs(at.x) < 1 && std::abs(at.y) < 1;
    }
};
