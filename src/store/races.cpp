// Race records: a run of entries "~ID~RACE~VALUE/", under "REGION/BLOCK/S" for the servers, ".../R" for the results and
// ".../A" for the Lumars whose result was asked for.
#include "store/races.h"

#include "engine/log.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "state/account.h"
#include "state/region.h"
#include "store/bets.h"
#include "store/store.h"

namespace SaveDataF {
namespace {

constexpr int regions = 5;
constexpr int oldestBlock = 100, newestOldBlock = 4;   // how far back the clearing looks
constexpr int talliedBlocks = 3;
constexpr int replayedBlocks = 12;                     // the servers know a race for two days

std::string keyOf(int region, std::int64_t block, char kind) {
    return PubF::CStr(region) + "/" + PubF::CStr(block) + "/" + kind;
}

std::string headOf(int race) { return "~" + PubF::CStr(PubF::gUserID) + "~" + PubF::CStr(race) + "~"; }

std::string_view valueOf(std::string_view record, int race) {
    const std::string head = headOf(race);
    const auto at = record.find(head);
    if (at == std::string_view::npos) return {};
    const std::string_view rest = record.substr(at + head.size());
    const auto end = rest.find('/');
    return end == std::string_view::npos ? std::string_view() : rest.substr(0, end);
}

// False when the player has an entry for that race already, which stays.
bool append(const std::string& key, int race, std::string_view value) {
    std::string record = getPlainKey(key);
    const std::string head = headOf(race);
    if (record.find(head) != record.npos) return false;
    record.append(head).append(value).append("/");
    SavePlainKey(key, record);
    return true;
}

void deleteOld(char kind, int newest = newestOldBlock) {
    for (std::int64_t block = RaceF::gRAICount - oldestBlock; block <= RaceF::gRAICount - newest; ++block) {
        for (int region = 1; region <= regions; ++region) DeleteKey(keyOf(region, block, kind));
    }
}

void addToTallies(std::int64_t back, int group, int race, int place) {
    using namespace PubF;
    const int level = RaceF::gRaceClass[group][race], international = RaceF::gRaceInt[group][race];
    switch (place) {
    case 1:
        ++gCurUserFirst[back];
        if (level == 8) ++gCurUserG1[back];
        if (level == 8 && international == 1) ++gCurUserINT[back];
        if (level == 7) ++gCurUserG2[back];
        if (level == 6) ++gCurUserG3[back];
        break;
    case 2: ++gCurUserSecond[back]; break;
    case 3: ++gCurUserThird[back]; break;
    case 4: ++gCurUserFourth[back]; break;
    default: ++gCurUserLost[back];
    }
    gCurUserPoint[back] += RaceF::getChampAddPoint(1, level, international, RaceF::gRaceLocal[group][race], place,
                                                   gCurNoofRegisterUser[back][race]);
}

}  // namespace

std::string getRaceServerStr(int region, std::int64_t block) { return getPlainKey(keyOf(region, block, 'S')); }

int getRaceServerNo(int region, std::int64_t block, int race) {
    return PubF::toInt(valueOf(getRaceServerStr(region, block), race));
}

void SaveRaceServerNo(int region, std::int64_t block, int race, int server) {
    if (append(keyOf(region, block, 'S'), race, PubF::CStr(server))) engine::log("lServerStr NOT Exists");
}

std::string getRaceResultStr(int region, std::int64_t block) { return getPlainKey(keyOf(region, block, 'R')); }

std::string getRaceResult(int, std::int64_t, int race, std::string_view record) {
    return std::string(valueOf(record, race));
}

void SaveRaceResult(int region, std::int64_t block, int race, std::string_view result) {
    if (append(keyOf(region, block, 'R'), race, result)) engine::log("lResultStr NOT Exists");
}

void DeleteOldRaceServerNo() { deleteOld('S'); }
void DeleteOldRaceResult() {
    deleteOld('R');
    deleteOld('A', replayedBlocks);
}

bool noteAsked(int region, std::int64_t block, int race, std::int64_t lumar) {
    return append(keyOf(region, block, 'A'), race, PubF::CStr(lumar));
}

void forgetAsked(int region, std::int64_t block, int race) {
    const std::string key = keyOf(region, block, 'A');
    std::string record = getPlainKey(key);
    const auto at = record.find(headOf(race));
    if (at != record.npos) SavePlainKey(key, record.erase(at, record.find('/', at) + 1 - at));
}

std::vector<MissingResult> missingResults(int region) {
    std::vector<MissingResult> missing;
    for (std::int64_t block = RaceF::gRAICount; block > RaceF::gRAICount - replayedBlocks; --block) {
        const std::string asked = getPlainKey(keyOf(region, block, 'A'));
        for (int race = 1; race <= RaceF::gNoofRaceList && !asked.empty(); ++race) {
            if (const std::int64_t lumar = PubF::toInt64(valueOf(asked, race))) missing.push_back({lumar, block, race});
        }
    }
    return missing;
}

void getCurRaceResult(int region, std::int64_t block) {
    using namespace PubF;
    const std::int64_t back = RaceF::gRAICount - block;
    if (back < 0 || back >= talliedBlocks) return;
    for (auto* tally : {&gCurUserPoint, &gCurUserINT, &gCurUserG1, &gCurUserG2, &gCurUserG3, &gCurUserFirst,
                        &gCurUserSecond, &gCurUserThird, &gCurUserFourth, &gCurUserLost}) {
        (*tally)[back] = 0;
    }
    const int group = RaceF::getRaceGroup(block);
    const std::string record = getRaceResultStr(region, block);
    for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
        const Fields result = getData2(valueOf(record, race), gSep);
        const int place = ArrayInt(result, 0);
        const bool ran = place >= 1;
        gCurRunNo[back][race] = place;
        gCurHORID[back][race] = ran ? ArrayInt64(result, 1) : 0;
        gCurHORName[back][race] = ran ? ArrayText(result, 2) : "";
        gCurNoofRegisterUser[back][race] = ran ? ArrayInt(result, 3) : 0;
        if (ran) addToTallies(back, group, race, place);
    }
}

static std::int64_t shownBlock = 0;

void getRecentRaces() {
    shownBlock = RaceF::gRAICount;
    for (int back = 0; back < talliedBlocks; ++back) {
        getCurRaceResult(PubF::gUserRegion, shownBlock - back);
        getCurBet(PubF::gUserRegion, shownBlock - back);
    }
}

void followBlock() {
    if (shownBlock != RaceF::gRAICount) getRecentRaces();
}

}  // namespace SaveDataF
