// Computes the timetable from the server's clock.
#include "programme/timetable.h"

#include "engine/log.h"

#include <algorithm>
#include <tuple>

namespace RaceF {

static constexpr PubF::DateTime firstBlock = 1'584'748'800;   // 2020/03/21 00:00:00
static constexpr int blockSeconds = 4 * 60 * 60;

namespace {

struct Slot {
    std::int64_t block;
    int race;
    PubF::DateTime start;
    int group() const { return getRaceGroup(block); }
};

// The race after it, whose start it writes to the table.
Slot following(const Slot& slot) {
    Slot next{slot.block, slot.race + 1, slot.start + gRaceNoofSec[slot.group()][slot.race]};
    if (next.race > gNoofRaceList) next = {slot.block + 1, 1, next.start};
    gRaceStartTime[next.group()][next.race] = next.start;
    return next;
}

}  // namespace

void getCurRaceInfo() {
    const PubF::DateTime server = PubF::getCurDateTime();
    if (server == gLastGetRaceNoDate) return;   // not "server <= last": the clock may have been set back
    gLastGetRaceNoDate = server;

    const PubF::DateTime sinceFirst = server - firstBlock;
    const std::int64_t block = sinceFirst / blockSeconds - (sinceFirst % blockSeconds < 0);
    Slot last, upcoming{block, 1, firstBlock + block * blockSeconds};
    do {
        last = upcoming;
        upcoming = following(last);
    } while (upcoming.start <= server && upcoming.block == block);

    gRAICount = upcoming.block;
    gRAIGroup = upcoming.group();
    gRAIRacNo = upcoming.race;
    gRAIRIN_No = getRINNoFromRacCount(gRAICount, gRAIRacNo);
    gRaceStartTimeCur = upcoming.start;
    gRAILastCount = last.block;
    gRAILastGroup = last.group();
    gRAILastRacNo = last.race;
    Slot later = following(upcoming);
    gRAINextCount = later.block;
    gRAINextGroup = later.group();
    gRAINextRacNo = later.race;
    for (int i = 2; i < gNoofRaceList; ++i) later = following(later);
}

PubF::DateTime getDateTimeFromRacCount(std::int64_t blockCount) {
    constexpr std::int64_t farthest = 1'000'000;   // blocks; a count from outside must not run over
    PubF::DateTime start = gRaceStartTimeCur;
    if (blockCount > gRAICount) {
        const int group = getRaceGroup(gRAICount);
        for (int race = gRAIRacNo; race <= gNoofRaceList; ++race) start += gRaceNoofSec[group][race];
        start += std::min(blockCount - gRAICount - 1, farthest) * blockSeconds;
    }
    engine::logOnce("getDateTimeFromRacCount=", PubF::DateToStr(start));
    return start;
}

int getRINNoFromRacCount(std::int64_t, int) { return 0; }

bool hasEnded(std::int64_t blockCount, int race, int seconds) {
    if (blockCount == 0 || race == 0 || std::tuple(blockCount, race) >= std::tuple(gRAICount, gRAIRacNo)) return false;
    if (blockCount != gRAILastCount || race != gRAILastRacNo) return true;
    return PubF::getCurDateTime() >= gRaceStartTimeCur - gRaceNoofSec[gRAILastGroup][gRAILastRacNo] + seconds;
}

}  // namespace RaceF
