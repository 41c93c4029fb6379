// Race records: a run of entries "~ID~RACE~VALUE/", under "REGION/BLOCK/S" for the servers and ".../R" for the results.
// Under "REGION/A" stand the missing results, in the order in which they were asked for.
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
constexpr int missingBlocks = 12;                      // the servers tell a result again for two days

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

void deleteOld(char kind) {
    for (std::int64_t block = RaceF::gRAICount - oldestBlock; block <= RaceF::gRAICount - newestOldBlock; ++block) {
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

std::string missingKey(int region) { return PubF::CStr(region) + "/A"; }

void saveMissing(int region, const std::vector<MissingResult>& missing) {
    PubF::RecordWriter all;
    for (const auto& [lumar, block, race, askedIn] : missing) all.field(lumar).field(block).field(race).field(askedIn);
    SavePlainKey(missingKey(region), all.record);
    DataSave();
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
void DeleteOldRaceResult() { deleteOld('R'); }

std::vector<MissingResult> missingResults(int region) {
    constexpr int fields = 4;
    const PubF::Fields all = PubF::getData2(getPlainKey(missingKey(region)), PubF::gSep);
    std::vector<MissingResult> missing;
    for (int at = 0; at < int(all.size()); at += fields) {
        const std::int64_t askedIn = PubF::ArrayInt64(all, at + 3);
        if (askedIn > RaceF::gRAICount || askedIn <= RaceF::gRAICount - missingBlocks) continue;
        missing.push_back({PubF::ArrayInt64(all, at), PubF::ArrayInt64(all, at + 1), PubF::ArrayInt(all, at + 2), askedIn});
    }
    return missing;
}

bool noteAsked(int region, std::int64_t block, int race, std::int64_t lumar) {
    std::vector<MissingResult> missing = missingResults(region);
    for (const MissingResult& each : missing) {
        if (each.block == block && each.race == race) return false;
    }
    missing.push_back({lumar, block, race, RaceF::gRAICount});
    saveMissing(region, missing);
    return true;
}

void forgetAsked(int region, std::int64_t block, int race) {
    std::vector<MissingResult> missing = missingResults(region);
    const auto isThis = [=](const MissingResult& each) { return each.block == block && each.race == race; };
    if (std::erase_if(missing, isThis) > 0) saveMissing(region, missing);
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
