// Bet records: "BLOCK/RACE/REGION/B" holds "N" or "Y" (paid), the region, block, race, server, player and seven pools.
#include "store/bets.h"

#include "engine/log.h"
#include "state/account.h"
#include "state/region.h"
#include "state/slot.h"
#include "store/store.h"

namespace SaveDataF {
namespace {

constexpr int scannedBlocks = 100, paidBlocksKept = 30;
constexpr int headFields = 6, pools = 7;

std::string keyOf(int region, std::int64_t block, int race) {
    return PubF::CStr(block) + "/" + PubF::CStr(race) + "/" + PubF::CStr(region) + "/B";
}

}  // namespace

void SaveBetting(int region, std::int64_t block, int race, int server, std::string_view win, std::string_view place,
                 std::string_view Q, std::string_view PQ, std::string_view SQ, std::string_view T, std::string_view ST) {
    PubF::RecordWriter bet;
    bet.field("N").field(region).field(block).field(race).field(server).field(PubF::gUserID);
    for (const std::string_view pool : {win, place, Q, PQ, SQ, T, ST}) bet.field(pool);
    SaveKey(keyOf(region, block, race), bet.record);
}

std::string getBetting(int region, std::int64_t block, int race, int server) {
    const PubF::Fields bet = PubF::getData2(getKey(keyOf(region, block, race)), PubF::gSep);
    const std::int64_t expected[] = {region, block, race, server, PubF::gUserID};
    for (int i = 0; i < int(std::size(expected)); ++i) {
        if (int(bet.size()) <= i + 1 || PubF::ArrayInt64(bet, i + 1) != expected[i]) return {};
    }
    PubF::RecordWriter found;
    for (int i = 0; i < pools; ++i) found.field(PubF::ArrayStr(bet, headFields + i));
    return found.record;
}

void UpdateBettingPaid(int region, std::int64_t block, int race, int server) {
    const std::string key = keyOf(region, block, race);
    if (std::string bet = getKey(key); bet.starts_with('N')) {
        bet[0] = 'Y';
        SaveKey(key, bet);
        gNeedSaveData = true;
    }
    for (int i = gSaveBetRegion.size() - 1; i >= 0; --i) {
        if (gSaveBetRegion[i] != region || gSaveBetRaceCount[i] != block || gSaveBetRacNo[i] != race ||
            gSaveBetServerNo[i] != server) {
            continue;
        }
        gSaveBetRegion.erase(i);
        gSaveBetRaceCount.erase(i);
        gSaveBetRacNo.erase(i);
        gSaveBetServerNo.erase(i);
    }
}

void getBettingNoPayRecord(int region) {
    gSaveBetRegion.clear();
    gSaveBetRaceCount.clear();
    gSaveBetRacNo.clear();
    gSaveBetServerNo.clear();
    for (std::int64_t block = RaceF::gRAICount - scannedBlocks; block <= RaceF::gRAICount; ++block) {
        for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
            const std::string key = keyOf(region, block, race);
            if (!HasKey(key)) continue;
            const PubF::Fields bet = PubF::getData2(getKey(key), PubF::gSep);
            const std::string state = PubF::ArrayStr(bet, 0);
            if (state == "N") {
                if (PubF::ArrayInt(bet, 1) != region || PubF::ArrayInt64(bet, 5) != PubF::gUserID) continue;
                gSaveBetRegion.push_back(region);
                gSaveBetRaceCount.push_back(PubF::ArrayInt64(bet, 2));
                gSaveBetRacNo.push_back(PubF::ArrayInt(bet, 3));
                gSaveBetServerNo.push_back(PubF::ArrayInt(bet, 4));
                continue;
            }
            const bool longPaid = !PubF::gDeleteOldRecord && PubF::ArrayInt64(bet, 2) < RaceF::gRAICount - paidBlocksKept;
            if (state == "Y" && !longPaid) continue;
            engine::log("getBettingNoPayRecord (Delete)=", key);
            DeleteKey(key);
            gNeedSaveData = true;
        }
    }
}

void getCurBet(int region, std::int64_t block) {
    const std::int64_t back = RaceF::gRAICount - block;
    if (back < 0 || back >= PubF::gCurHaveBet.size()) return;
    for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
        PubF::gCurHaveBet[back][race] = HasKey(keyOf(region, block, race));
    }
}

}  // namespace SaveDataF
