// Starting a race and running it: gate, fixed steps, finish.
#include "simulation/race.h"

#include "engine/log.h"
#include "simulation/card.h"
#include "simulation/rules.h"
#include "state/account.h"
#include "state/random.h"
#include "state/records.h"

#include <algorithm>
#include <vector>

using namespace RunV;

namespace MainF {
namespace {

constexpr float stepInterval = 45;     // milliseconds of frame time for a step, live and in the replay
float waited = 0, interval = 0;        // in the pre-start wait; toward the next step
int gateTime = 0;

// Places runners that crossed the line in this step, by their times within it.
void placeFinishers(int count) {
    auto* const first = gRacRunTempResult.begin() + 1;
    std::stable_sort(first, first + count, [](int a, int b) { return gRacRunTempActTime[a] < gRacRunTempActTime[b]; });
    for (int i = 1; i <= count; ++i) {
        const int h = gRacRunTempResult[i];
        gRacRunResult[++gRacTempResult] = h;
        gRacRunTime[h] = gRacRunTempActTime[h];
        gRacRunFinish[h] = true;
    }
}

// Times of the runners that crossed the line, in the server's order: a later place never shows a shorter time. Only the
// first and second, or the second and third, may share one; places four and five never do.
void settleTimes() {
    std::vector<std::int64_t*> times;
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        const int h = gRacRunAIWinner[place];
        if (gRacRunFinish[h]) times.push_back(&gRacRunTime[h]);
    }
    const int count = int(times.size());
    const auto time = [&times](int place) -> std::int64_t& { return *times[std::size_t(place - 1)]; };
    const auto level = [&](int from, int to) { return to <= count && time(from) == time(to); };
    const auto moveBack = [&](int place) {
        ++time(place);
        for (int p = place + 1; p <= count && time(p - 1) >= time(p); ++p) time(p) = time(p - 1) + 1;
    };
    for (int p = 1; p < count; ++p) {
        if (time(p) > time(p + 1)) time(p + 1) = time(p) + 1;
    }
    if (level(1, 3)) moveBack(3);
    if (level(2, 4)) moveBack(4);
    if (level(3, 4)) moveBack(4);
    if (level(4, 5)) moveBack(5);
}

void endRace(bool byTimeLimit) {
    settleTimes();
    for (int h = 1; byTimeLimit && h <= gNoofRacingHorse; ++h) {
        if (gRacRunFinish[h]) continue;
        gRacRunResult[++gRacTempResult] = h;
        gRacRunTime[h] = -gRacTempResult;
        gRacRunFinish[h] = true;
    }
    gRacStatus = statusFinished;
}

// Ends the race when it is time. The last resort is for runners that stand still ahead of their places.
bool checkEnd() {
    if (gRacRunHor[gRacRunResult[gNoofRacingHorse]] > (gRacDistance + 20) * 100) {
        endRace(false);
        return true;
    }
    bool late = std::int64_t(gRaceSteps) * gRacTimeFlag > gRacLastTime + 30000;
    for (int h = 1; !late && gRacRunResult[3] != 0 && h <= gNoofRacingHorse; ++h) late = gRacRunTime[h] > gRacLastTime;
    if (late) endRace(true);
    return late;
}

// True when it is over.
bool playReplay() {
    const bool over = getReplayRunningValue();
    RunF::SortHorse();
    return over;
}

}  // namespace

void getRaceTimeFlag(float distance) {
    if (distance < 1000 || distance >= 2000) gRacTimeFlag = 51;
    else gRacTimeFlag = distance < 1400 ? 49 : 50;
}

int SortHorseChance(int runner) {
    const auto chance = [](int h) { return gRacHORMaxSpeed[h] + gRacHORTopPower[h] / 10; };
    int place = 1;
    for (int i = 1; i <= gNoofRacingHorse; ++i) place += chance(i) > chance(runner);
    return place;
}

void StartSinglePlayRun(int, int raceClass, int distance, int course, int) {
    gNoofRacingHorse = std::clamp(gNoofRacingHorse, 0, gMaxRacingHorse);
    gRacClass = raceClass;
    gRacDistance = float(distance);
    gRacLand = course;
    gRacWeather = RaceF::gRaceWeather;
    getRaceTimeFlag(gRacDistance);
    gRacLastTime = RunF::getRacLastTime(gRacDistance);
    gRacUserControlHorse = 0;
    gRacControlView = false;
    gRacComputerControl.clear();   // a larger race before this one must not draw from its seed
    // The rules reckon with these values; those of a damaged card must not overflow.
    const auto value = [](int onCard) { return std::clamp(onCard, -1'000'000, 1'000'000); };
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        RunF::getComputerHorse(i);
        if (RaceF::gRAC_USR_ID[i] == PubF::gUserID && PubF::gUserID != 0) gRacUserControlHorse = i;
        gRacRunStandNo[i] = RaceF::gRAC_DrawNo[i];
        gRacUserID[i] = RaceF::gRAC_USR_ID[i];
        gRacHORMaxSpeed[i] = value(RaceF::gRAC_HOR_MaxSpeed[i]);
        gRacHORTopPower[i] = gRacRunTopPower[i] = value(PubF::toInt(RaceF::gRAC_HOR_TopSpeed[i]));
        gRacHORStarting[i] = value(RaceF::gRAC_HOR_Starting[i]);
        gRacHORTurnRound[i] = value(RaceF::gRAC_HOR_TurnRound[i]);
        gRacHORControl[i] = value(RaceF::gRAC_HOR_Control[i]);
        gRacHORRunningMethod[i] = PubF::toInt(RaceF::gRAC_HOR_RunningMethod[i].substr(0, 1));
        gRacHORMaxPower[i] = RunF::getDefaultMaxPower(gRacDistance);
        gRacRunTime[i] = 0;
    }
}

std::string prepareRace(const TrackMarkers& markers) {
    PubF::gRndSeed = PubF::gRndClickSeed = PubF::SeedString(PubF::gRndServerSeed);
    std::string fault = Init_TrackPoint(markers);
    if (!fault.empty()) return fault;
    gRacStatus = statusSetUp;
    gGateOpen = false;
    waited = interval = lTempDistance1 = 0;
    gateTime = gRaceSteps = lLast200 = lRaceCameraNo = 0;
    lGateDelateOK = lGateHide = lReplyStart = false;
    lFootPrintCount.clear();
    for (auto* tilt : {&lHorseLRRotZ, &lHorseLRBoomZ, &lHorseLRRotY}) tilt->clear();
    lHorseLRBoomMoveZ.clear();

    std::int64_t drawn = 0;
    const auto count = [&drawn](std::int64_t& part) {
        part = PubF::gRndSeed.drawn() - drawn;
        drawn += part;
    };
    RunF::InitRunVariable();
    RaceF::drawSteeringStarts();
    count(gStartDraws.steeringStarts);
    RaceF::drawMargins();
    count(gStartDraws.marginLeads);
    for (int h = 1; h <= gMaxRacingHorse; ++h) RunF::CalHorseRunningValue(h);
    count(gStartDraws.runnerSetUp);
    for (int h = 1; h <= gNoofRacingHorse; ++h) gReadyPose[h] = RunF::draw(4);
    count(gStartDraws.readyPoses);
    engine::logOnce("RunV.gRacLastTime=" + std::to_string(gRacLastTime) + "(" + PubF::CStr(gRacDistance) + ")");
    gRacMode = modeLive;
    gRacStatus = statusWaiting;
    return "";
}

RaceEvents CalHorsePos(float elapsed) {
    RaceEvents events;
    lGetOnlineValue = true;
    if (gRacMode == modeReplay) {
        interval += elapsed;
        if (gRacStatus != statusRunning || interval < stepInterval) return events;
        interval -= stepInterval;
        events.stepped = true;
        events.over = playReplay();
        return events;
    }
    switch (gRacStatus) {
        case statusWaiting:
            waited += elapsed;
            if (waited < 3000) break;
            events.startSounds = true;
            gRacStatus = statusAtGate;
            break;
        case statusAtGate:
            gateTime = int(float(gateTime) + elapsed);
            if (gateTime < 500) break;
            lGateDelateOK = events.gateOpens = true;
            gRacStatus = statusRunning;
            break;
        case statusRunning:
            gGateOpen = true;
            lGetOnlineValue = false;
            if (lLast200 != 0 && leaderHor() > 0 && leaderHor() < gRacLastDistance[2]) {
                while (gRacStatus == statusRunning && leaderHor() < gRacLastDistance[2]) runRaceStep();
                events.stepped = true;
                break;
            }
            interval += elapsed;
            if (interval < stepInterval) break;
            interval -= stepInterval;
            if (leaderHor() > gRacLastDistance[2]) StoreReplayStr();
            runRaceStep();
            events.stepped = true;
            break;
        case statusFinished:
            interval = 0;
            events.replayStarts = events.stepped = true;
            ReadyReplay();
            events.over = playReplay();
            break;
    }
    return events;
}

float stepShare() { return std::min(interval / stepInterval, 1.0f); }

void runRaceStep() {
    StartCalRunning();
    lGetOnlineValue = true;
    RunF::CalRacTime(0);
    RunF::SortHorse();
}

void StartCalRunning() {
    if (checkEnd()) return;
    ++gRaceSteps;
    const float line = gRacDistance * 100;
    int finishers = 0;
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        const int h = gRacRunAIWinner[place];
        const bool held = gRacRunGateDelate[h] >= 1;
        if (held) {
            gRacRunGateDelate[h] -= 7;
        } else {
            gRacRunTempHor[h] = gRacRunHor[h];
            getHorsePosition(h);
            ++lFootPrintCount[h];
        }
        if (gRacRunFinish[h]) continue;
        RunF::CalRacTime(h);
        gRacRunTime[h] += gRacTimeFlag;
        const float hor = gRacRunHor[h], move = hor - gRacRunTempHor[h];
        if (held || hor < line) continue;
        gRacUserAction[h].clear();
        gRacUserActionPrev[h].clear();
        gRacRunTempResult[++finishers] = h;
        gRacRunTempDiffTime[h] = move > 0 ? PubF::Int((hor - line) / move * float(gRacTimeFlag)) : 0;
        gRacRunTempActTime[h] = gRacRunTime[h] - gRacRunTempDiffTime[h];
    }
    placeFinishers(finishers);
}

}  // namespace MainF
