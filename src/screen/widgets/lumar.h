// How a Lumar looks on every screen: card, full picture, portraits, and the flag, rarity, stars and mood that go with
// them. Places are design units; a value outside its table draws nothing.
#pragma once
#include "engine/texture.h"
#include "state/but.h"

#include <cstdint>
#include <string_view>

namespace PubF {

// Who is drawn. The roster gives it by row; other lists fill it from their own columns.
struct LumarLook {
    std::string_view name;
    int picture = 0;                 // 1 to 600; any other shows the first
    int grade = -1;                  // stars, 1 to 12; -1 for none
    int cardClass = 0;               // 1 to 3 N, 4 R, 5 SR, 6 SSR
    int advanced = 0;                // advancements so far: grade 6 without one still shows five stars
    int region = 0;                  // 1 Hong Kong, 2 Australia, 3 Japan, 4, 6 and 7 Europe, 5 America
};
LumarLook rosterLook(int lHorseNo);

const engine::Texture& regionFlag(std::int64_t lRegion);
void DrawFlag(std::int64_t lRegion, float lLeft, float lTop, float lWidth = 89, float lHeight = 89);
void DrawRank(std::int64_t lGradePer, float lLeft, float lTop, float lRatio = 1);           // rarity badge
void Draw_NewStar(std::int64_t lGrade, int lUp, float lLeft, float lTop, float lWidth, float lHeight);
void Draw_NewStar(std::int64_t lGrade, int lUp, float lLeft, float lTop);
void Draw_UpStar(std::int64_t lGrade, int lUp, float lLeft, float lTop, int lSide);         // side 1 before, else after

// The mood gauge: a bar and a face up to 100, a fire in five strengths above.
void DrawMood(int lMood, float lLeft, float lTop, float lWidth, float lHeight);
void DrawMood(int lMood, float lLeft, float lTop);

// 224 by 418. Level -1 shows none.
void DrawCard(int lLeft, int lTop, const LumarLook& lLook, std::int64_t lLevel, bool lRegistered, bool lHighLight);

// A material of the advancement, as a button. Type 2 is the Lumar herself, others any of her grade. It shows
// selected/needed, or the level where none is needed; it is greyed while there are too few, dimmed when she is entered in
// a race.
But DrawCard_Up(int lType, int lLeft, int lTop, const LumarLook& lLook, std::int64_t lLevel, bool lRegistered, int lQty,
                int lSelectQty, int lNeedQty, bool lPressed);

// Full picture with flag (region 1 or more), rarity, stars and name (grade 1 or more). It fades in; clearing the channel
// gGirlChannel plays that again. Pulsing, it doesn't.
inline int gGirlChannel = -1;
void DrawGirl(int lLeft, int lTop, const LumarLook& lLook, bool lPulsing = false);

// Portrait on its base, without rarity and stars for grade -1. Size 1 is 170 by 159, 2 is 151 by 141, 3 the same with
// large rarity and stars to its right.
void DrawSmallGirl(int lLeft, int lTop, const LumarLook& lLook, int lSize);
// A player's portrait, framed: type 2 is 130 by 130, 3 is 100 by 100, any other 345 by 322. Picture 0 is an empty frame.
void DrawUserGirl(int lType, int lLeft, int lTop, int lPicNo);

}  // namespace PubF
