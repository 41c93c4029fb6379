// Prices the bets on the race card. Everybody must come to the same odds: single precision in this order of steps, and
// the draws in this order.
#include "simulation/odds.h"

#include "simulation/card.h"
#include "state/random.h"
#include "state/records.h"

using RunV::gNoofRacingHorse;

namespace RaceF {

float BetRnd() { return PubF::gBetRndSeed.draw(); }

// The pool's cut: 60 to 70 % is paid out.
static float afterCut(float odds) { return odds * ((BetRnd() * -10 + 70) / 100); }

static float rounded(float odds, float lowest, int cap) {
    if (odds < lowest) return lowest;
    if (odds < 1.1f) return PubF::Round(odds, 2);
    if (odds <= 9.99f) return PubF::Round(odds, 1);
    if (odds > float(cap)) return float(cap - 1000 + int(PubF::Int(BetRnd() * 1000)));
    return float(PubF::Int(odds));
}

float RoundWinPay(float odds) { return rounded(odds, gBetMinWin, 10000); }
float RoundPlacePay(float odds) { return rounded(odds, gBetMinPlace, 4000); }
float RoundQPay(float odds) { return rounded(odds, gBetMinQ, 10000); }
float RoundPQPay(float odds) { return rounded(odds, gBetMinPQ, 4000); }

namespace {

// The lowest odds of a pool so far; equal ones keep the earlier bet.
struct Favourite {
    float odds = 0;
    bool beatenBy(float others) {
        if (odds != 0 && odds <= others) return false;
        odds = others;
        return true;
    }
};

float orElse(float odds, float fallback) { return odds > 0 ? odds : fallback; }   // also when it is no number

}  // namespace

void CalBetPay() {
    const int runners = gNoofRacingHorse;
    RunV::PerRunner<float> points, others;   // a runner's bet points, and the sum of all others'
    float sum = 0;
    for (int i = 1; i <= runners; ++i) {
        points[i] = float(gRAC_BetPoint[i]);
        sum += points[i];
        for (int other = 1; other <= runners; ++other) {
            if (other != i) others[i] += float(gRAC_BetPoint[other]);
        }
    }
    // That the first comes in ahead of the second, or that both do in any order.
    const auto ordered = [&](int first, int second) {
        return (sum / points[first]) * (others[first] / points[second]);
    };

    Favourite win, place, quinella, quinellaPlace, forecast;
    gHotWinHorseNo = gHotPlaceHorseNo = 1;
    for (int i = 1; i <= runners; ++i) {
        const float odds = orElse(sum / points[i], 2);
        gRAC_BetWin[i] = RoundWinPay(afterCut(odds));
        gRAC_BetPlace[i] = RoundPlacePay(afterCut(odds / 3));
        if (win.beatenBy(gRAC_BetWin[i])) gHotWinHorseNo = i;
        if (place.beatenBy(gRAC_BetPlace[i])) gHotPlaceHorseNo = i;
    }
    for (int i = 1; i < runners; ++i) {
        for (int j = i + 1; j <= runners; ++j) {
            const float odds = orElse(ordered(i, j) + ordered(j, i), 5) / (BetRnd() * 1.5f + 3.5f);
            gRAC_BetQ[i][j] = RoundQPay(afterCut(odds));
            gRAC_BetPQ[i][j] = RoundPQPay(afterCut(odds / 3));
            if (quinella.beatenBy(gRAC_BetQ[i][j])) {
                gHotQHorseNo1 = i;
                gHotQHorseNo2 = j;
            }
            if (quinellaPlace.beatenBy(gRAC_BetPQ[i][j])) {
                gHotPQHorseNo1 = i;
                gHotPQHorseNo2 = j;
            }
        }
    }
    for (int first = 1; first <= runners; ++first) {
        for (int second = 1; second <= runners; ++second) {
            if (second == first) continue;
            gRAC_BetSQ[first][second] = RoundQPay(afterCut(orElse(ordered(first, second), 8)));
            if (forecast.beatenBy(gRAC_BetSQ[first][second])) {
                gHotSQHorseNo1 = first;
                gHotSQHorseNo2 = second;
            }
        }
    }
}

}  // namespace RaceF
