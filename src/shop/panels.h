// Where a player gets more of what runs out.
#pragma once
#include <string_view>

namespace RecoverAPF {
void Start_RecoverAP();                  // action points
}

namespace GetCreditsF {
void Start_GetCredits();
}

namespace NewShopF {
void Start_NewShop(int lBuyType);        // its tab: 1 special packages, 2 daily, 3 weekly, 4 coin, 5 rewards for videos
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
}

namespace FullWinF {
void Start_FullWin();                    // the trophy cabinet
}
