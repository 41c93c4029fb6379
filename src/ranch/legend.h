// The legends: Lumars who have won enough to be remembered, and their scene, "LegHorse".
#pragma once
#include "engine/app.h"
#include "state/columns.h"

#include <cstdint>
#include <memory>
#include <string>

namespace LegHorseF {

// The list: rows 1 to n, a placeholder before them.
#define LEGENDS(X)                                                                                                     \
    X(std::int64_t, gLOR_ID) X(int, gLOR_Region) X(std::string, gLOR_Name, Text) X(std::string, gLOR_Sex)              \
    X(int, gLOR_Born) X(int, gLOR_HR) X(int, gLOR_Hair)                             /* codes of her outfit */          \
    X(int, gLOR_Grade) X(int, gLOR_INT) X(int, gLOR_G1)                             /* races won */                    \
    X(std::string, gLOR_IntResultList) X(int, gLOR_TopHorse) X(int, gLOR_WorldTopHorse)   /* cups */                   \
    X(std::string, gLOR_RaceHorseChamp) X(std::string, gLOR_BornHorseChamp)
LEGENDS(COLUMN_LIST)
inline constexpr Column legends[] = {LEGENDS(COLUMN_ENTRY)};

inline int gLegHorseSelect = 0;               // the row on show, 0 for none
void ClearLegHorseList();                     // the list is to be loaded anew
void PrepareLegHorseList();                   // opens the scene
std::unique_ptr<engine::Behaviour> makeScene();

void PrepareHorseToLegend();                  // the Lumar selected in the stable becomes one, if the player says yes

}  // namespace LegHorseF
