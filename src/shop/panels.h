// Where a player gets more of what runs out.
#pragma once
#include <string_view>

namespace RecoverAPF {
void Start_RecoverAP();                  // action points
inline bool gShowRecoverAP = false;
void Draw_RecoverAP(float elapsed);
}

// Notices that a balance is too low, above the panel where the player gets more.
namespace MsgBoxF {
void NoCredits();
void NoCoin();
void NoGold();
}

namespace GetCreditsF {
void Start_GetCredits();
inline bool gShowGetCredits = false;
void Draw_GetCredits(float elapsed);
}

namespace NewShopF {
void Start_NewShop(int lBuyType);        // its tab: 1 special offers, 2 limited packages, 3 tickets, 4 coin, 5 rewards for videos
inline bool gShowNewShop = false;
void Draw_NewShop(float elapsed);
}

namespace RanchAddSpaceF {
void Start_RanchAddSpace();              // stable space
void moreSpace(std::string_view key);    // the same, or this message where the stable can't grow any more
inline bool gShowRanchAddSpace = false;
void Draw_RanchAddSpace(float elapsed);
}

namespace BuyItemF {
void Start_BuyItem(int lItemNo);         // items 6, 8, 9, 10 and 15
inline bool gShowBuyItem = false;
void Draw_BuyItem(float elapsed);
}

// What the player has reached, once a reply has brought it.
namespace MissionF {
void Start_Mission();
inline bool gShowMission = false;
void Draw_Mission(float elapsed);
}

// The gifts of seven days in a row, and Lumars for fragments.
namespace DailyGiftF {
void Start_DailyGift();
inline bool gShowDailyGift = false;
void Draw_DailyGift(float elapsed);
}
