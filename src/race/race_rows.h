// A race of the timetable as the race list shows it.
#pragma once
#include "gui/label.h"

#include <cstdint>

namespace RaceListF {

struct ListedRace {
    std::int64_t count = 0;
    int group = 0, race = 0;
};
// By its row: upcoming races begin with the upcoming one, past ones with the one before it.
ListedRace getRaceCount(int lRow, bool lUpcoming);

// Its parts; places are design units.
void drawRaceNumber(const ListedRace& race, float left, float top, float width, float height, float size);
void drawRaceName(const ListedRace& race, float left, float top, float width, float height, const engine::Color& color);
// The distance, on a bar in the colour of the ground.
void drawGoing(const ListedRace& race, float left, float top, float width, float height, float size);
void drawCountdown(const ListedRace& race, float left, float top);
// What an entry costs, at the foot of its button.
void drawCosts(int credits, int actionPoints, float left, float top);

}  // namespace RaceListF
