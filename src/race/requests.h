// What the race screens ask the servers for, once the checks that need no answer have passed.
#pragma once
#include "race/story.h"

#include <cstdint>

namespace RaceListF {

void PrepareRegister();                                        // enters the selected Lumar in the race chosen
void PrepareRaceCard(std::int64_t lRacCount, int lRacNo);      // opens the card that is held, or asks for it
int cardPrice(std::int64_t count, int race);                   // for which it takes so many action points
void PrepareSingleRegister(const StoryRace& lRace);            // the selected Lumar's next story race
void PrepareStoryModeRetry();                                  // or sells the Timer that it takes
void PrepareOpenNextStory();
void PrepareFullWin();                                         // the trophies
void PrepareShowWeather();                                     // of the race chosen, for diamonds
void PrepareIntRegister(bool lEnter);                          // the selected Lumar in the international race, or out

}  // namespace RaceListF

namespace RaceCupF {
void PrepareRegister(int lRow);                                // the selected Lumar in this medals race of the list
void PrepareRaceCard(int lRow);                                // one that has been run
}

namespace MainScrF {

void PrepareRaceCard(std::int64_t lRacCount, int lRacNo);      // of a past race, from outside the race list
void PrepareHorseKing(bool lEnter);                            // the selected Lumar's entry, or her withdrawal
void PrepareGoldChampRaceCard();                               // of the medals race chosen
void PrepareRaceInfoNext();                                    // the weather, unless it is known
bool weatherIsKnown();                                         // that of the next race:
inline int gGetRaceInfoNext_Region = 0, gGetRaceInfoNext_RacNo = 0;   // for which region, and up to which race
inline std::int64_t gGetRaceInfoNext_Count = 0;

}  // namespace MainScrF

// The weather of the races to come in a region, read from a reply as other records are (net/reply_records.h).
namespace NetProcessF {
int UpdateRaceInfoNext(int lTempRegion, int lNo);
int raceInfoNextEnd(int first);
}
