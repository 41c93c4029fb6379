// The part exchange: Lumars for a price in items, on a tab of the daily gift's panel.
#pragma once

namespace DailyGiftF {

enum Tab { Gifts = 1, Exchange };
inline int gSelectDailyGift = Gifts;          // the tab shown

void PrepareHorsePartInfo();                  // goes there, with the offers loaded first
void drawExchange();
void releaseExchange();

}  // namespace DailyGiftF
