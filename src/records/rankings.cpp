// How rankings are loaded, filled and forgotten.
#include "records/rankings.h"

#include "net/process.h"
#include "records/race_events.h"
#include "records/record.h"
#include "state/dates.h"
#include "state/slot.h"

#include <algorithm>
#include <utility>

namespace RecordF {
namespace {

#define RANKING(SPACE, NAME, ...) &SPACE::ranking##NAME,
constexpr Ranking* rankings[] = {
#include "records/rankings.inc"
    &BuyHorseF::rankingBuyHorse,
};
#undef RANKING

constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;

PubF::DateTime endOf(Ranking::Holds holds) {
    const PubF::DateTime now = PubF::localNow();
    switch (holds) {
    case Ranking::SixHours: return now + 6 * hour;
    case Ranking::OneMinute: return now + minute;
    case Ranking::UntilNight: return (now + day - 15 * minute - 1) / day * day + 15 * minute;   // the next 00:15
    default: return 0;
    }
}

bool holds(const Ranking& ranking) {
    const Ranking::Stamp& stamp = ranking.stamp;
    if (stamp.block == 0) return false;
    if (stamp.until != 0) return PubF::localNow() <= stamp.until;
    if (RaceF::gRAIRacNo <= ranking.grace) return true;
    return stamp.block == RaceF::gRAICount && (ranking.holds == Ranking::ForBlock || stamp.race == RaceF::gRAIRacNo);
}

bool isPlayers(const Ranking& ranking, int row) {
    if (ranking.syndicates) return PubF::gGRPID >= 1 && (*ranking.syndicates)[row] == PubF::gGRPID;
    return (*ranking.users)[row] == PubF::gUserID;
}

// Another room's, series' or race's list takes the place of the one held; if that one came before, its rows do too.
void turnTo(Ranking& ranking, std::int64_t subject) {
    empty(ranking);
    ranking.held = subject;
    const auto found = ranking.kept.find(subject);
    if (found == ranking.kept.end()) return;
    const Ranking::Kept kept = std::move(found->second);
    fill(ranking, kept.reply);
    ranking.stamp = ranking.kept[subject].stamp = kept.stamp;
}

// The player may stand far behind the last of the others.
void showRewards(const Ranking& ranking) {
    constexpr int lastRewarded = 10'000;
    if (ranking.event == 0 || ranking.isPast()) return;
    Push_GiftList(std::max(ranking.rows(), std::min(gRaceEvents_RankNo[ranking.event], lastRewarded)));
}

}  // namespace

void load(Ranking& ranking, bool first) {
    if (ranking.subject) {
        const std::int64_t subject = ranking.subject();
        if (subject == 0) return;
        if (subject != ranking.held) turnTo(ranking, subject);
    }
    const bool current = holds(ranking);
    if (!current && !ranking.subject) empty(ranking);      // one of these stays on show until the new one is here
    const bool complete = ranking.reply != Ranking::Pages || ranking.start == 0 || (first && ranking.start > 1);
    if (current && complete) return showRewards(ranking);
    if (!ranking.code.empty()) NetProcessF::raise(ranking.code);
}

void empty(Ranking& ranking) {
    tables::clear(ranking.table);
    ranking.places.clear();
    ranking.stamp = {};
    ranking.start = 1;
    ranking.ownRow = ranking.ownRank = 0;
}

void stampNow(Ranking& ranking) { ranking.stamp = {RaceF::gRAICount, RaceF::gRAIRacNo, endOf(ranking.holds)}; }

bool fill(Ranking& ranking, const PubF::Fields& reply) {
    if (ranking.subject && ranking.subject() == 0) return true;        // it is nobody's
    const std::size_t width = std::size_t(tables::recordFields(ranking.table));
    const std::size_t first = ranking.reply == Ranking::Rows ? 0 : 1;
    if (reply.size() < first) return false;
    std::size_t rows = (reply.size() - first) / width;
    if (ranking.reply == Ranking::Counted) {
        const std::int64_t counted = std::max<std::int64_t>(PubF::ArrayInt64(reply, 0), 0);
        if (counted > std::int64_t(rows)) return false;
        rows = std::size_t(counted);
    } else if ((reply.size() - first) % width != 0) {
        return false;
    }

    if (ranking.reply == Ranking::Pages) {
        const int next = PubF::ArrayInt(reply, 0);
        ranking.start = next > ranking.start ? next : 0;   // pages go on, or end
    } else {
        empty(ranking);
    }
    bool ranked = false;
    for (std::size_t at = first; rows > 0; --rows, at += width) {
        const int row = tables::push(ranking.table);
        tables::read(ranking.table, row, reply, at);
        const int rank = PubF::toInt(reply[at]);
        if (isPlayers(ranking, row)) {
            ranked = true;
            ranking.ownRow = row;
            if (rank > 0 && (ranking.ownRank == 0 || rank < ranking.ownRank)) ranking.ownRank = rank;
            if (rank == 0 && ranking.tellsUnranked) continue;
        }
        ranking.places.push_back(row);
    }
    if (ranked && ranking.rank) *ranking.rank = ranking.ownRank;
    if (ranked && ranking.event != 0 && !ranking.isPast()) {
        gRaceEvents_RankNo[ranking.event] = ranking.ownRank;
        saveRanks();
    }

    stampNow(ranking);
    if (ranking.subject) ranking.kept[ranking.held = ranking.subject()] = {ranking.stamp, reply};
    showRewards(ranking);
    return true;
}

Ranking* rankingOf(std::string_view code) {
    const auto filledBy = [code](const Ranking* each) { return each->code == code && each->reply != Ranking::Elsewhere; };
    const auto found = std::ranges::find_if(rankings, filledBy);
    return found == std::end(rankings) ? nullptr : *found;
}

Ranking* rankingOf(int event, bool past) {
    if (event < 1) return nullptr;
    const auto ranksIt = [=](const Ranking* each) { return each->event == event && each->isPast() == past; };
    const auto found = std::ranges::find_if(rankings, ranksIt);
    return found == std::end(rankings) ? nullptr : *found;
}

void leaveRegion() {
    for (Ranking* ranking : rankings) {
        if (ranking->everywhere) continue;
        ranking->stamp = {};
        ranking->kept.clear();
    }
    gRaceEvents_RefreshTime.clear();
    gSelectRecordMain = gSelectEventNo = gShowRanking = 0;
    BuyHorseF::forgetOwnRecruitment();
}

void leaveAccount() {
    for (Ranking* ranking : rankings) {
        empty(*ranking);
        ranking->kept.clear();
    }
    forgetRaceEvents();
}

}  // namespace RecordF

namespace BuyHorseF {

// The totals and the prize are the region's; the server sends the prize only to those who don't have it yet.
void forgetOwnRecruitment() {
    gBuyHorse_TotalPoint = gBuyHorse_TotalCoin = -1;
    gBuyHorseRecord_Grade = gBuyHorseRecord_Born = gBuyHorseRecord_HR = gBuyHorseRecord_Gift_Get = 0;
    for (std::string* text :
         {&gBuyHorse_LastBuyDate, &gBuyHorseRecord_GiftList, &gBuyHorseRecord_Name, &gBuyHorseRecord_Sex})
        text->clear();
}

void SortBuyHorseRecord() {
    if (gBuyHorse_TotalPoint > 0) {
        for (int row = gBuyHorseRecord_UserID.size() - 1; row > 0; --row)
            if (gBuyHorseRecord_UserID[row] == PubF::gUserID) tables::erase(recruiters, row);
        const int own = tables::push(recruiters);
        gBuyHorseRecord_UserID[own] = PubF::gUserID;
        gBuyHorseRecord_UserName[own] = PubF::gUserName;
        gBuyHorseRecord_Point[own] = gBuyHorse_TotalPoint;
        gBuyHorseRecord_LastBuyDate[own] = gBuyHorse_LastBuyDate;
        // Behind those with more points; between equals, whoever recruited last is first.
        int place = 1;
        while (place < own && (gBuyHorseRecord_Point[place] > gBuyHorse_TotalPoint ||
                               (gBuyHorseRecord_Point[place] == gBuyHorse_TotalPoint &&
                                gBuyHorseRecord_LastBuyDate[place] >= gBuyHorse_LastBuyDate))) {
            ++place;
        }
        std::vector<int> order;
        for (int row = 0; row < own; ++row) {
            if (row == place) order.push_back(own);
            order.push_back(row);
        }
        if (place == own) order.push_back(own);
        tables::reorder(recruiters, order);
    }
    gBuyHorseRecord_ReturnCoin.clear();
    gBuyHorseRecord_ReturnPer.clear();
    gBuyHorseRecord_ReturnCoin.resize(gBuyHorseRecord_UserID.size());
    gBuyHorseRecord_ReturnPer.resize(gBuyHorseRecord_UserID.size());
    const PubF::Fields gifts = PubF::getData2(gBuyHorseRecord_GiftList, "~");
    for (std::size_t i = 0; i + 1 < gifts.size(); i += 2) {
        const int rank = PubF::toInt(gifts[i]);
        const float percent = float(PubF::ArrayNum(gifts, int(i) + 1));
        if (rank < 1 || rank >= gBuyHorseRecord_UserID.size() || percent <= 0) continue;
        gBuyHorseRecord_ReturnPer[rank] = PubF::toInt(double(percent));
        if (gBuyHorse_TotalCoin > 0)
            gBuyHorseRecord_ReturnCoin[rank] = PubF::toInt64(double(percent * float(gBuyHorse_TotalCoin) / 100));
    }
}

}  // namespace BuyHorseF
