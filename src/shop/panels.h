// Where a player gets more of what runs out.
#pragma once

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
}

// What the player has reached, once a reply has brought it.
namespace MissionF {
void Start_Mission();
}

namespace FullWinF {
void Start_FullWin();                    // the trophy cabinet
}
