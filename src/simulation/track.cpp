// Markers, the measuring of a course and the parts that a race runs through.
#include "simulation/track.h"

#include "simulation/card.h"
#include "simulation/rules.h"
#include "simulation/track_parts.h"

#include <algorithm>
#include <cmath>
#include <sstream>

using namespace RunV;

// Turns a scene's list of markers into the sequence of parts that a race runs through.
// Init_TrackPoint measures each part between two markers, then SetTrackPoint picks the list of
// parts for the distance and lays it out backwards from the line, with a run-out behind it. The
// results stay in the shared tables of MainF and RacecourceF, which the next course overwrites.
// Marker positions are in metres, while lengths and places along the race are in centimetres.
TrackMarkers readTrackMarkers(std::string_view list, std::string_view scene) {
    TrackMarkers markers;
    std::istringstream lines{std::string(list)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream fields(line);
        std::string name, kind;
        int number = 0;
        TrackMarker marker{true, {}, {}};
        if (!(fields >> name >> kind >> number >> marker.position.x >> marker.position.z >> marker.euler.y)) continue;
        // Entry 0 is never filled, because a 0 stands for no part or no centre elsewhere.
        if (name != scene || number < 1 || number >= markers.points.size()) continue;
        if (kind == "TrackPoint") markers.points[number] = marker;
        if (kind == "TrackCenter") markers.centers[number] = marker;
    }
    return markers;
}

TrackMarkers mirrored(TrackMarkers markers) {
    for (auto* table : {&markers.points, &markers.centers}) {
        for (TrackMarker& marker : *table) {
            marker.position.z = -marker.position.z;
            marker.euler.y = -marker.euler.y;
        }
    }
    return markers;
}

namespace MainF {
namespace {

float distance(const TrackMarker& a, const TrackMarker& b) {
    const engine::Vec3 d = a.position - b.position;
    return std::sqrt(d.x * d.x + d.y * d.y + d.z * d.z);
}

// Returns the first thing that keeps the race from being run, or an empty string. It relies on a
// sequence that has already been laid out.
std::string checkSequence() {
    const std::string race = "course " + std::to_string(gRacLand) + " over " + std::to_string(int(gRacDistance)) + " m";
    bool lineFound = false;
    for (int i = 1; i <= 20 && gTrackSeq[i] != 0; ++i) {
        const int part = gTrackSeq[i], center = gTrackCenter[i];
        if (!gTrackMarkers.points[part].found) return race + " has no TrackPoint" + std::to_string(part);
        if (center != 0 && !gTrackMarkers.centers[center].found) {
            return race + " has no TrackCenter" + std::to_string(center);
        }
        const bool last = i == 20 || gTrackSeq[i + 1] == 0;
        // Written as a negated comparison so that a start that isn't a number is refused too, as
        // well as equal or falling starts.
        if (!last && !(gTrackPointDistance[i + 1] > gTrackPointDistance[i])) {
            return race + ": part " + std::to_string(part) + " has no length";
        }
        // The line must be the start of a part after the first. A distance without a list leaves
        // just the run-out, whose first entry does stand at the line, but in place 1. The exact
        // comparison holds because the same product was stored there.
        lineFound |= i > 1 && gTrackPointDistance[i] == gRacDistance * 100;
    }
    return lineFound ? "" : "there is no " + race;
}

}  // namespace

float CalAngle(const TrackMarker& start, const TrackMarker& end) {
    // Negative yaws are brought up by 360 so that the turn can be taken across north: clockwise
    // from -10 to 20 is 360 - 350 + 20 = 30. Equal yaws give 360 in direction 1 but 0 in direction
    // 2.
    const float a = start.euler.y < 0 ? start.euler.y + 360 : start.euler.y;
    const float b = end.euler.y < 0 ? end.euler.y + 360 : end.euler.y;
    if (gTrack_LeftRight == 1) return a < b ? b - a : 360 - a + b;
    return a < b ? a + (360 - b) : a - b;
}

float CalDistanceCircle(const TrackMarker& center, const TrackMarker& start, const TrackMarker& end) {
    // The radius comes from the start marker alone. With 100 m and a turn of 90 degrees the bend
    // is about 157 m long.
    const float radius = distance(start, center);
    const float turn = CalAngle(start, end);
    return turn < 0 ? 0 : turn / 360 * (2 * radius * gPI);
}

std::string Init_TrackPoint(const TrackMarkers& markers) {
    gTrackMarkers = markers;
    RacecourceF::gPart_Distance.clear();
    RacecourceF::gPart_Center.clear();
    gTrack_LeftRight = RaceCardF::gCur_RaceLeftRightTurn;
    gTrack_TurnRoundLevel = RaceCardF::gCur_RaceTurnRoundLevel;
    for (const RacecourceF::Part& part : RacecourceF::parts) {
        if (part.course != gRacLand) continue;
        const TrackMarker &start = markers.points[part.number], &end = markers.points[part.end];
        if (!start.found || !end.found) continue;   // a race that needs it is refused below
        // A bend's centre isn't checked here. If the race uses a bend whose centre is missing,
        // checkSequence names it.
        const float metres = part.center == 0 ? distance(start, end)
                                              : CalDistanceCircle(markers.centers[part.center], start, end);
        RacecourceF::gPart_Distance[part.number] = metres * 100;
        RacecourceF::gPart_Center[part.number] = part.center;
    }
    // The parts must be measured by now, since the sequence is built from their lengths and
    // centres. The check comes last because it reads that sequence.
    RacecourceF::SetTrackPoint();
    RacecourceF::PrepareDistance();
    return checkSequence();
}

}  // namespace MainF

namespace RacecourceF {
namespace {

using MainF::gTrackCenter, MainF::gTrackPointDistance, MainF::gTrackSeq;

// The parts of a list end with the first 0 or with the list.
template <std::size_t N>
std::span<const std::int8_t> used(const std::int8_t (&parts)[N]) {
    return {parts, std::find(parts, parts + N, 0)};
}

bool holds(const PartList& list, int course, float distance) {
    if (list.course != course) return false;
    // A range includes both of its ends; the other kind of list holds single distances that must
    // match exactly.
    if (list.kind == range) return distance >= list.distances[0] && distance <= list.distances[1];
    const auto end = std::end(list.distances);
    // Distance 0 never matches a single distance, so entries filled up with 0 do no harm.
    return distance > 0 && std::find(std::begin(list.distances), end, distance) != end;
}

// Course 2 isn't measured: its parts have fixed lengths.
struct FixedPart {
    int number;
    float length;
    int center;
};
constexpr FixedPart fixedParts[] = {
    {1, gRunHVStraightB_Length, 0}, {2, gRunHVStraightA_Length, 0}, {3, gRunHVRoundF_Length, 1},
    {4, gRunHVStraightD_Length, 0}, {6, gRunHVRoundE_Length, 2},    {7, gRunHVRoundD_Length, 3},
    {8, gRunHVStraightC_Length, 0}, {10, gRunHVRoundC_Length, 4},   {11, gRunHVRoundB_Length, 5},
    {12, gRunHVRoundA_Length, 6},   {13, 4705.395f, 0},
};
constexpr struct {
    float distance;
    std::int8_t parts[14];
} fixedLists[] = {
    {1000, {5, 4, 3, 2, 1}},
    {1200, {9, 7, 6, 4, 3, 2, 1}},
    {1650, {2, 12, 11, 10, 8, 7, 6, 4, 3, 2, 1}},
    {1800, {13, 2, 12, 11, 10, 8, 7, 6, 4, 3, 2, 1}},
    {2200, {4, 3, 2, 12, 11, 10, 8, 7, 6, 4, 3, 2, 1}},
};

void setFixedTrack() {
    for (const FixedPart& part : fixedParts) {
        gPart_Distance[part.number] = part.length;
        gPart_Center[part.number] = part.center;
    }
    const float line = gRacDistance * 100;
    int count = 0;
    for (const auto& list : fixedLists) {
        if (list.distance != gRacDistance) continue;
        const auto parts = used(list.parts);
        count = int(parts.size());
        // Runs from the line back to the start, because each place is derived from the one after
        // it. Part 2 also needs to know whether part 12 follows, and that entry is then already
        // written.
        for (int i = count; i >= 1; --i) {
            const int part = gTrackSeq[i] = parts[std::size_t(i - 1)];
            gTrackCenter[i] = gPart_Center[part];
            MainF::gRoundVerAdj[i] = part == 3 ? -215.0f : 0.0f;
            // Part 2 followed by the first turn runs on through part 1. The chutes 5 and 9 begin at the start.
            const float length = part == 2 && gTrackSeq[i + 1] == 12 ? 31394.605f : gPart_Distance[part];
            const bool chute = part == 5 || part == 9;
            gTrackPointDistance[i] = i == count ? line : chute ? 0 : gTrackPointDistance[i + 1] - length;
        }
    }
    // The lists all end with part 1, which begins at the line, so the run-out starts one length of
    // that straight later. The longest list has 13 parts; with these four it fills 17 of the 20
    // places.
    float start = line + gRunHVStraightB_Length;
    for (int part : {12, 11, 10, 8}) {
        gTrackSeq[++count] = part;
        gTrackCenter[count] = gPart_Center[part];
        gTrackPointDistance[count] = start;
        start += gPart_Distance[part];
    }
}

}  // namespace

void SetTrackPoint() {
    gTrackSeq.clear();
    gTrackPointDistance.clear();
    gTrackCenter.clear();
    MainF::gRoundVerAdj.clear();
    gRacRoundStart.clear();
    gRacRoundEnd.clear();
    gRacRoundLength.clear();
    // An unknown course leaves the sequence empty, which checkSequence then reports as a race that
    // doesn't exist.
    if (gRacLand < 1 || gRacLand > 17) return;
    if (gRacLand == 2) return setFixedTrack();

    float distance = gRacDistance;
    // Changes just the distance used to look up the list. The line is still placed by
    // gRacDistance, so it stays at 160000.
    if (gRacLand == 13 && distance == 1600 && gRacClass >= 8) distance = gRacClass == 8 ? 1400 : 0;   // on the straight
    for (const PartList& list : partLists) {
        if (!holds(list, gRacLand, distance)) continue;
        SetTrackPointArray(used(list.parts));
        break;
    }
    // Must follow the parts up to the line, because it fills the first free places behind them.
    SetFinishTrackPointArray(used(runOuts[gRacLand]));
}

void SetTrackPointArray(std::span<const std::int8_t> parts) {
    const int count = int(parts.size());
    for (int i = 1; i <= count; ++i) {
        gTrackSeq[i] = parts[std::size_t(i - 1)];
        gTrackCenter[i] = gPart_Center[gTrackSeq[i]];
    }
    // The last part of the list begins at the line. If that is at 100000 and the part before it is
    // 30000 long, that one begins at 70000.
    gTrackPointDistance[count] = gRacDistance * 100;
    int bend = 1;
    for (int i = count - 1; i >= 1; --i) {
        const float length = gPart_Distance[gTrackSeq[i]];
        gTrackPointDistance[i] = gTrackPointDistance[i + 1] - length;
        // Bends are numbered backwards, so bend 1 is the one nearest the line. Those that no
        // longer fit into the table are left out here but stay in the sequence.
        if (gTrackCenter[i] == 0 || bend >= gRacRoundStart.size()) continue;
        gRacRoundStart[bend] = gTrackPointDistance[i];
        gRacRoundEnd[bend] = gTrackPointDistance[i + 1];
        gRacRoundLength[bend++] = length;
    }
}

void SetFinishTrackPointArray(std::span<const std::int8_t> parts) {
    std::size_t next = 0;
    for (int i = 1; i <= 20 && next < parts.size(); ++i) {
        if (gTrackSeq[i] != 0) continue;
        gTrackSeq[i] = parts[next];
        gTrackCenter[i] = gPart_Center[gTrackSeq[i]];
        const float before = next == 0 ? gRacDistance * 100 : gTrackPointDistance[i - 1];
        // A part begins where the one before it ends. For the first of them that is the line plus
        // the length of the last listed part.
        gTrackPointDistance[i] = before + gPart_Distance[gTrackSeq[i - 1]];
        ++next;
    }
}

bool CheckisRound(int runner) {
    const float hor = gRacRunHor[runner];
    // The fixed layout of course 2 fills no bend table, so it has a check of its own.
    if (gRacLand == 2) return RunF::CheckisRound_HV(hor) > 0;
    for (int bend = 1; bend <= 10; ++bend) {
        const float start = gRacRoundStart[bend], end = gRacRoundEnd[bend];
        if (start != 0 && end != 0 && hor >= start && hor <= end) return true;
    }
    return false;
}

}  // namespace RacecourceF
