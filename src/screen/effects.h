// The overlay effects: a training result, the arrival of a new Lumar, and new items. One runs at a time, above everything
// but the loading overlay. Their sets are parts of the scene ("Effect/...").
#pragma once
#include "state/but.h"
#include "state/tables.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace EffectF {

// 0 idle, 1 set by the caller and about to start, 2 running, 3 (new items) closing.
inline int gTraining_Status = 0, gNewHorse_Status = 0, gNewItem_Status = 0;
inline bool running() { return gTraining_Status || gNewHorse_Status || gNewItem_Status; }
// A training result leaves the taps to what lies below; the others take them all, also while they wait.
inline bool takeTouch() { return gNewHorse_Status || gNewItem_Status; }

// Fill one, then set its status to 1. Those that wait start in this order.
// Flag 1 is a success, a great one unless `success` is 1; any other flag a failure.
void Setup_TrainingEffect(int left, int top, int flag, int success, int skip);
void Setup_NewHorse(std::string_view name, int picture, int grade, int region);
// Up to six items with their quantities: 1 to 36, 100 credits, 101 coin. Others, and a quantity below 1, are left out.
void Setup_NewItem(int item1, std::int64_t qty1, int item2, std::int64_t qty2, int item3, std::int64_t qty3, int item4,
                   std::int64_t qty4, int item5, std::int64_t qty5, int item6, std::int64_t qty6, std::string_view text);
inline Table<int, 7> gNewItem_Item;             // what the slots 1 to 6 hold; 0 for none
inline Table<std::int64_t, 7> gNewItem_Qty;
inline std::string gNewItem_Text;
inline But ButNewItemClose;                     // the whole screen, while the new items are shown

// A screen's start: finds the effects in its scene and drops what still ran. `mainScreen`: with the hub's background;
// `training`: with the training result; `result` changes nothing.
void Init_AllEffect(int mainScreen, int training, int result);
void Draw_AllEffect(float elapsed);             // the frame dispatcher's call, once per pass; takes the taps too
bool MouseUp();                                 // a tap on the new items: true when it closed them
void clear();                                   // the entry scene's start: nothing runs or waits

}  // namespace EffectF
