// Rankings as cards: a bar for each row with a portrait, a name, and four figures or the reward of the rank.
#pragma once
#include "records/ranking.h"
#include "screen/popup.h"

namespace RecordF {

inline popup::ScrollView gRecordScroll;      // of the screen's lists; the next one shown goes on where the last was left
inline bool gListHasTouch = true;            // false under a window: the list is only seen

void loadCardPictures();                     // before the first
// The cards alone, in a list of its own, which leaves so much room below the last.
void drawCards(const Ranking& ranking, popup::ScrollView& view, int spaceBelow, bool scrolls = true);
void drawWhyEmpty(const Ranking& ranking, const engine::Rect& area);   // nothing while it may still fill
void askForMore();                           // the next page, when the player has come to the end of what is here

}  // namespace RecordF
