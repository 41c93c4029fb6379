// What a racecourse's scene changes for the race.
#include "race/scene/course.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "screen/widgets/race.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/frame.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <sstream>
#include <string>

using namespace RunV;
using engine::Object, engine::Vec3;

namespace MainF {
namespace {

float length(Vec3 v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); }

// Between the track points where two entries of the race's sequence begin, in metres.
float partLength(int entry) {
    return length(gTrackMarkers.points[gTrackSeq[entry + 1]].position - gTrackMarkers.points[gTrackSeq[entry]].position);
}

// Rails that stand only in some of the races of their course.
struct Rail {
    int course;
    const char* object;
    bool stands;                 // at these distances, or everywhere else
    short distances[9];
};
constexpr Rail rails[] = {
    {1, "PlayGround_HK_SaiTin_Track/Lugger_W_Race1000", true, {1000}},
    {1, "PlayGround_HK_SaiTin_Track/Lugger_W_Race1800", true, {1600, 1800}},
    {4, "TokyoAllFence_Prefab/FenceMoving_NormalA", false, {}},
    {4, "TokyoAllFence_Prefab/FenceMoving_NormalB", false, {}},
    {4, "TokyoAllFence_Prefab/FenceMoving_G1800m", true, {1800}},
    {4, "TokyoAllFence_Prefab/FenceMoving_G2000m", true, {2000}},
    {4, "TokyoAllFence_Prefab/FencMoving_M1600m", true, {1600, 2000}},
    {4, "TokyoPlayground_Prefab_20180827/Endpoint01", false, {}},
    {5, "TokyoAllFence_Prefab/FenceMoving_NormalA", false, {1600}},
    {5, "TokyoAllFence_Prefab/FenceMoving_NormalB", false, {1600}},
    {5, "TokyoAllFence_Prefab/FenceMoving_G1800m", true, {}},
    {5, "TokyoAllFence_Prefab/FenceMoving_G2000m", true, {}},
    {5, "TokyoAllFence_Prefab/FencMoving_M1600m", true, {1600}},
    {5, "TokyoPlayground_Prefab_20180827/Endpoint01", true, {}},
    {6, "HideLugger1", true, {2000}},
    {6, "HideLugger2", true, {1500}},
    {7, "ChurchillDowns_Prefab/ChurchillDonw_Building/CD_EndPoint", true, {}},
    {9, "LongchampRacecourse_Prefab/LongchampRacecourse_Building/LCFenceGroup_S1400_Block", true, {1400}},
    {10, "HideLugger_Grass", true, {1600, 1700, 1800, 1900, 2000}},
    {12, "HideLugger1", true, {1000, 1200, 3200}},
    {13, "HideLugger2410", false, {2410}},
    {15, "NM_Playground_Prefab/HideLugger", true, {1600}},
    {15, "NM_Playground_Prefab/HideLugger1", true, {2000, 2400}},
    {16, "HideLugger1200", true, {1200, 3000}},
    {16, "HideLugger1400_1", true, {1400}},
    {16, "HideLugger1400_2", false, {1400}},
    {16, "HideLugger2000", true, {2000, 2200}},
    {16, "HideLuggerOutSide1", false, {1400, 1800, 2000}},
    {16, "HideLuggerOutSide2", false, {1200, 1400, 1800, 2000, 2400, 2500}},
    {16, "HideLuggerOutSide3", false, {1200, 1400, 1800, 2000, 2200, 2400, 2500, 2600, 3000}},
    {16, "HideLuggerInSide1", false, {1200, 1600, 2200, 2500, 2600, 3000, 3200}},
    {16, "HideLuggerDirt1", true, {}},
    {17, "HideLuggerDirt1", true, {1200}},
    {17, "HideLuggerDirt2", false, {1200}},
    {17, "HideLuggerOutSide2", false, {1200}},
    {17, "HideLuggerInSide1", false, {1200}},
};

// Rails that the field passes twice, on the other side the second time: they open once the leader is so far.
struct OpeningRail {
    int course, shortest, longest;
    float leader;                // centimetres from the start
    const char* object;
    bool appears = false;
};
constexpr OpeningRail openingRails[] = {
    {12, 3200, 3200, 150000, "HideLugger1"},        {16, 2000, 2200, 60000, "HideLugger2000"},
    {16, 2400, 2500, 80000, "HideLuggerOutSide1"},  {16, 3000, 3000, 80000, "HideLugger1200"},
    {16, 3200, 3200, 120000, "HideLuggerOutSide1"}, {16, 3200, 3200, 120000, "HideLuggerOutSide2"},
    {16, 3200, 3200, 120000, "HideLuggerOutSide3"}, {16, 3200, 3200, 120000, "HideLuggerInSide1", true},
    {16, 2500, 2500, 80000, "HideLuggerInSide1", true},
};

// Whether a rail stands, which the scene has to have.
void setStanding(std::string_view rail, bool stands) {
    Object object = engine::findObject(rail);
    if (!object) engine::mistake("the course lacks a rail:", rail);
    object.setActive(stands);
}

}  // namespace

void Course::prepare() {
    ObjTempPoint = engine::createObject("TempPoint");
    engine::findObject("Layout" + std::to_string(gRacLand)).setActive(true);   // the tracks of a scene's courses overlap
    SetRainOrNight_Lighting();
    SetGatePos();
    Prepare_FinalLine();
    Prepare_HideLugger();
    Prepare_FootPrint();
}

void Course::step(Vec3 front) {
    if (!lGateHide && RacecourceF::SetGateHide()) {
        lGateHide = true;
        gGateObject.destroy();
    }
    if (!lShow_FinalLine && leaderHor() > gRacLastDistance[8]) {
        lShow_FinalLine = true;
        Show_FinalLine(true);
    }
    SetLugger();
    stirVisitors(front);
}

// Some cheer as soon as the field runs by, all of them over the last 200 m and until it is over.
void Course::stirVisitors(Vec3 front) {
    constexpr float calm = 0.15f, near = 120, far = 420;        // metres from the finish post, beside which they stand
    const bool finale = gRacMode == modeReplay || leaderHor() > gRacLastDistance[2];
    const float away = length(front - ObjFinal_Line[0].position());
    const float passing = gRacStatus < statusRunning ? calm : std::clamp((far - away) / (far - near) * 0.6f, calm, 0.6f);
    const float wanted = finale ? 1 : passing;
    const float seconds = PubF::gTimeElapsed / 1000;
    cheering += std::clamp(wanted - cheering, -0.4f * seconds, 0.8f * seconds);
    engine::setCheering(cheering);
}

void Course::SetRainOrNight_Lighting() {
    engine::setWeather(std::to_string(RaceF::gRaceWeather));
    if (const PubF::Weather* const weather = PubF::weatherOf(RaceF::gRaceWeather)) {
        const std::string puddles = "Layout" + std::to_string(gRacLand) + "/wet";
        for (const std::string& rain : {std::string("Main Camera/Rain Particle"), std::string("RaceCamera/Rain Particle"), puddles})
            engine::findObject(rain).setActive(weather->wet);
    }
}

void Course::SetGatePos() {
    const std::string name = "PlayGround_HK_StartPointGate";
    gGateObject = engine::findObject(gRacLand == 14 ? name + "_long" : name);
    gGateObject.setWrap("idle", Object::Wrap::Loop);
    gGateObject.setWrap("OpenGate", Object::Wrap::ClampForever);
    gGateObject.playClip("idle");

    constexpr int middle = 7;
    float ver = gRacRunVer[RaceF::runnerInStall(middle)] + gRunHorseActualHeight / 2;
    if (gTrack_LeftRight == 2) ver = -ver;
    const TrackMarker& first = gTrackMarkers.points[gTrackSeq[1]];
    ObjTempPoint.setPosition(first.position);
    ObjTempPoint.setEuler(first.euler);
    ObjTempPoint.move(RacecourceF::setGateStartPos(partLength(1), ver));

    // The gates of some courses are modelled lying on their back, and some look the other way.
    const bool lies = gRacLand <= 5 || gRacLand >= 14;
    const bool reversed = gRacLand == 4 || gRacLand == 5 || gRacLand == 9 || gRacLand >= 16;
    gGateObject.setPosition(ObjTempPoint.position());
    gGateObject.setEuler({lies ? 270.0f : 0.0f, ObjTempPoint.euler().y + (reversed ? 180.0f : 0.0f), 0});
}

void Course::openGate() { gGateObject.playClip("OpenGate"); }

void Course::Prepare_FinalLine() {
    constexpr const char* names[] = {"Finish", "100m", "200m", "300m", "400m", "500m"};
    constexpr float finishPost = 27, distancePost = 11;         // metres out from the inside rail
    const float side = gTrack_LeftRight == 2 ? 1 : -1;
    for (int i = 0; i < ObjFinal_Line.size(); ++i) {
        Object& post = ObjFinal_Line[i];
        post = engine::findObject(std::string("Final_Line_Prefab/Line_") + names[i]);
        const float target = i == 0 ? gRacDistance * 100 : gRacLastDistance[i];
        // Only the great races have distance posts, and from 300 m on only where they stand in the home straight. On
        // course 16 its mark lies in the last bend.
        const float straight = std::max(gRacRunDistance[4], gRacRoundEnd[1]);
        if (i > 0 && (gRacClass < 8 || (i >= 3 && target <= straight))) {
            post.setActive(false);
            post = {};
            continue;
        }
        for (int k = 1; k < 20 && gTrackSeq[k + 1] != 0; ++k) {
            const float start = gTrackPointDistance[k], end = gTrackPointDistance[k + 1];
            if (target < start || target > end || end <= start) continue;
            const TrackMarker& point = gTrackMarkers.points[gTrackSeq[k]];
            post.setPosition({point.position.x, 0.2f, point.position.z});
            post.setEuler({point.euler.x - 90, point.euler.y, point.euler.z});
            post.move({partLength(k) * (target - start) / (end - start), side * (i == 0 ? finishPost : distancePost), 0});
        }
    }
    Show_FinalLine(false);
}

void Course::Show_FinalLine(bool show) {
    for (Object& post : ObjFinal_Line) post.setActive(show);
}

void Course::Prepare_HideLugger() {
    const int distance = int(gRacDistance);
    closeWays(false);
    for (const Rail& rail : rails) {
        if (rail.course != gRacLand) continue;
        const auto end = std::end(rail.distances);
        const bool named = std::find(std::begin(rail.distances), end, distance) != end;
        setStanding(rail.object, named == rail.stands);
    }
    if (gRacLand == 13) {                                       // its mile is run on the straight in class 8 only
        const bool mile = distance == 1600;
        setStanding("Ascot_Playground_Prefab/Hide_Fence", distance <= 1400 || (mile && gRacClass == 8));
        setStanding("HideLugger1600_C7", mile && gRacClass <= 7);
    }
}

// Where tracks meet, rails close the way that isn't run. They are named by the distances of their races: "1200 1400", or
// "1200 1400 first" and "1200 1400 later" where a race runs one way in its first half and the other in its second.
void Course::closeWays(bool later) {
    for (Object rail : engine::findObject("Layout" + std::to_string(gRacLand)).children()) {
        std::istringstream names{std::string(rail.name())};
        int distance = 0;
        while (names >> distance && distance != int(gRacDistance)) {}
        if (distance == int(gRacDistance)) rail.setActive(!rail.name().ends_with(later ? "first" : "later"));
    }
}

void Course::SetLugger() {
    if (!secondHalf && leaderHor() > gRacDistance * 50) {
        secondHalf = true;
        closeWays(true);
    }
    for (int i = 0; i < int(std::size(openingRails)); ++i) {
        const OpeningRail& rail = openingRails[i];
        const bool concerned = rail.course == gRacLand && gRacDistance >= float(rail.shortest) && gRacDistance <= float(rail.longest);
        if (!concerned || opened[i] || leaderHor() <= rail.leader) continue;
        opened[i] = true;
        setStanding(rail.object, rail.appears);
    }
}

void Course::Prepare_FootPrint() {
    ObjFootPrint[0] = engine::findObject("FootPrint");
    for (int i = 1; i < ObjFootPrint.size(); ++i) ObjFootPrint[i] = ObjFootPrint[0].clone();
}

void Course::Draw_FootPrint(int runner, const Object& model) {
    int& steps = lFootPrintCount[runner];
    if (steps < 8) return;
    steps = 1;
    const float hor = gRacRunHor[runner];
    if (hor <= 0 || hor >= gRacDistance * 100 + 5000) return;
    Object& print = ObjFootPrint[lFootPrintNo];
    print.setPosition(model.position() + Vec3{0, 0.1f, 0});
    print.setRotation(model.rotation());
    print.setScale({0.5f + engine::random() * 0.7f, 1, 0.5f + engine::random() * 0.7f});
    lFootPrintNo = (lFootPrintNo + 1) % ObjFootPrint.size();
}

void Course::clearFootPrints() {
    for (int i = 1; i < ObjFootPrint.size(); ++i) ObjFootPrint[i].setPosition({-100, -100, -100});
}

}  // namespace MainF
