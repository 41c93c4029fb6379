// Recruitment, "BuyHorse": tickets for new Lumars, who are then revealed one after the other.
#pragma once
#include "engine/app.h"
#include "state/columns.h"

#include <cstdint>
#include <memory>
#include <string>

namespace BuyHorseF {

enum Type { Normal = 1, Advanced, Limited };

std::unique_ptr<engine::Behaviour> makeScene();
inline int gBuyHorseScreen = 0;                       // 0 the banners, 1 the reveal, 2 the table of odds
inline bool gPlayBuyHorseAnimation = false;           // the next frame begins it

// What is asked for: the type, one or ten, and how they are paid (always with tickets, 0).
inline int gSelectBuyHorseType = 0, gSelectNoofBuy = 0, gSelectUseCreditsCoin = 0;

// The recruits of the last reply, from row 1 on.
#define RECRUITS(X)                                                                                                    \
    X(int, gBuyHorse_Region) X(std::string, gBuyHorse_Name, Text) X(std::int64_t, gBuyHorse_Level)                     \
    X(int, gBuyHorse_PicNo) X(int, gBuyHorse_Grade) X(int, gBuyHorse_GradePer)                                         \
    X(int, gBuyHorse_Channel, Own)      /* draw channel of the card's back */                                          \
    X(int, gBuyHorse_SortNo, Own)       /* by place: the row turned up there; 0 for the same row */                    \
    X(bool, gBuyHorse_PlaySound)        /* her card has been heard */
RECRUITS(COLUMN_LIST)
inline constexpr Column recruits[] = {RECRUITS(COLUMN_ENTRY)};

// The reveal, each pass: so many cards, one by one or at once, with a veil behind them where a screen lies below.
void BuyHorseFinish(int lNoofNewHorse, bool lSkipAnimation, bool lDrawDrakBG);
void startReveal();                                   // before the first pass
bool revealTappedAway();                              // all have been seen and the player has tapped: it is over
inline bool gBuyhorseAnimationFinish = false;         // all are up, and have been for a moment

// The limited recruitment's time, as date strings up to the minute, and its Lumars from row 1 on.
inline std::string gBHEStartDate, gBHEEndDate;
#define FEATURED(X)                                                                                                    \
    X(int, gBHENo) X(int, gBHEPicNo) X(std::string, gBHEName, Text) X(int, gBHEGrade) X(int, gBHEGradePer)             \
    X(int, gBHERegion) X(std::string, gBHETex)
FEATURED(COLUMN_LIST)
inline constexpr Column featured[] = {FEATURED(COLUMN_ENTRY)};
bool CheckBuyHorseEventsStart();                      // it is open now

}  // namespace BuyHorseF
