// Race marks: class badge, track direction, and the header of the record tables with its two pages.
#pragma once
#include "engine/texture.h"
#include "screen/popup.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>

namespace PubF {

// INT when lINT is 1, else by class: 8 GI, 7 GII, 6 GIII; others have none.
const engine::Texture& classBadge(int lINT, int lClass);
void Draw_NewClass(int lINT, int lClass, float lLeft, float lTop, float lWidth, float lHeight);
void Draw_NewClass(int lINT, int lClass, float lLeft, float lTop);

// Clockwise or anticlockwise, with or without bends, of a race of the programme.
void DrawRaceInfoTrack(float lLeft, float lTop, float lWidth, float lHeight, int lRacGroup, int lRacNo);
void DrawRaceInfoTrack(float lLeft, float lTop, int lRacGroup, int lRacNo);

struct Weather {
    const engine::Texture* icon;
    bool wet;                                              // it rains, and puddles stand on the tracks
};
const Weather* weatherOf(int lWeather);                    // by its number, from 1 on; none else
const engine::Texture& weatherIcon(int lWeather);
// As the region's table of the next races has it, 0 for an unknown one; none for a race that it lacks.
std::optional<int> getRaceWeather(std::int64_t lRacCount, int lRacNo);

// The jacket of a race: 1 international, 2 GI or a series, else 0.
int getClothColor(int lInt, int lClass, int lSeries);

// What the columns of a record table count: the wins by class, and the places.
enum class RecordColumn { None, Score, INT, GI, GII, GIII, First, Second, Third, Lost };
// The columns of the page on show, by the type of the table's header; figures stand in the order of their icons.
inline constexpr std::size_t recordColumnsShown = 4;
std::span<const RecordColumn, recordColumnsShown> recordColumns(int type);
// Their icons: type 1 classes, 2 places; 3, 4 and 5 have two pages, which the top bar's touch steps turn.
void DrawRecordHeader(int lType, int lLeft, int lTop);
inline int gRecordHeader = 1;                 // the page, 1 or 2
inline popup::Button ButRecordHeaderLeft, ButRecordHeaderRight;

}  // namespace PubF
