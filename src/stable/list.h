// The player's Lumars as a panel over any screen: the list to choose from, and advancement, decomposition and gallery
// behind its other tabs.
#pragma once

namespace HorseListF {

// What the list's cards tell besides, depending on who opened it.
enum Detail { Plain, ForTraining, ForRacing, ForAdvancement, ForRecords, ForOutfits };
void Start_HorseList(int lHorseListDetail);

inline bool gShowHorseList = false;
inline bool gLastShowHorseList = false;        // the stable was entered by choosing a Lumar in the hub
void Draw_HorseList(float elapsed);

// Which regions show.
inline bool gSelectRegionHK = true, gSelectRegionAU = true, gSelectRegionJP = true, gSelectRegionEU = true;
inline bool gSelectRegionUS = true;
void showRegion(int region);                   // her alone, from the top; 0: all
bool regionShown(int region);                  // codes other than 1 to 5 always do

}  // namespace HorseListF
