// The odds of the race card on show, from the bet points that the server gives its runners. Chance comes from the bet
// seed, so that everybody sees the same odds. They are written to the odds tables of the race card.
#pragma once

namespace RaceF {

inline constexpr float gBetMinWin = 1.1f, gBetMinPlace = 1.01f, gBetMinQ = 1.1f, gBetMinPQ = 1.1f;   // lowest odds

// The favourite of each pool: runner numbers, of a forecast in their order.
inline int gHotWinHorseNo = 0, gHotPlaceHorseNo = 0;
inline int gHotQHorseNo1 = 0, gHotQHorseNo2 = 0, gHotPQHorseNo1 = 0, gHotPQHorseNo2 = 0;
inline int gHotSQHorseNo1 = 0, gHotSQHorseNo2 = 0;

void CalBetPay();                    // all odds and favourites; each card is priced once
float BetRnd();                      // the next number of the bet seed

// Odds as they are shown: two decimals below 1.1, one below 10, none above; very high ones are drawn.
float RoundWinPay(float odds);
float RoundPlacePay(float odds);
float RoundQPay(float odds);         // quinella and forecast
float RoundPQPay(float odds);        // quinella place

}  // namespace RaceF
