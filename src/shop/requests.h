// What the shop and reward panels ask the servers for, and what they leave for these requests.
#pragma once
#include <cstdint>
#include <string>

namespace MainScrF {

// Each asks the server, or says what is in the way. What the game has already is shown at once.
void PrepareEvent();                         // missions, events and the daily gift, for the block and region at hand
void PrepareUserEventsValue();               // the missions
void PrepareRecoverAP(int type);             // action points
void PrepareCoinToCredits(int type);         // credits

bool eventsAreCurrent();                     // they are known, for the block and region at hand

inline int gRecoverActionPointType = 0;      // action points for 1 a video, 2 coin, 3 the drink

}  // namespace MainScrF

namespace MsgBoxF {

// Medals, of which the player says how many; no control leads there yet.
void askForGoldTransfer();                            // to another player
// For 1 credits, 2 coin. The request names neither medals nor their number, so servers book it as the credits panel's of
// that type: before a control leads here, it needs a request of its own.
void askForGoldChange(int type);

inline int gGetCreditsType = 0;                       // credits for 1 a video, 2 a little coin, 3 more
inline std::int64_t gGoldChangeTotal = 0;
inline std::int64_t gGoldTransferUserID = 0, gGoldTransferTotal = 0;
inline std::string gGoldTransferPWD;

}  // namespace MsgBoxF

namespace BuyItemF {
inline int gBuyItemNo = 0, gBuyItemPlanNo = 0;        // the item on sale and the plan chosen, 1 to 3
inline bool gCloseBuyItem = false;                    // the panel closes with its next pass
}

namespace RanchAddSpaceF {
inline bool gCloseRanchAddSpace = false;              // likewise
}

namespace RecoverAPF {
inline bool gCloseRecoverAP = false;                  // likewise
}

namespace BuyHorseF {
// Recruit tickets for 1 credits, 2 coin: how many, and their price. They are spent at once on what the recruitment has
// asked for last. No control leads there yet.
inline int gExchangeItem_Type = 0, gExchangeItem_NoofItem = 0, gExchangeItem_Amt = 0;
void PrepareExchangeItem();
inline int gNewHorse_No = 0;                          // the recruited Lumar being revealed
}

namespace DailyGiftF {
inline int gDailyGift_Day = 0;                        // the day to claim
inline int gDailyGift_SelectHorseNo = 0;              // the Lumar chosen with it, 1 to 5; 0 none
inline int gSelect_ExchangeItem = 1;                  // fragments to pay with: 1 item 3, 2 item 4
inline int gConfirmExchangeItem_ArrNo = 0;            // and the offer's row
}

namespace MissionF {
enum Type { ForNewOwners = 1, Lasting = 3, OfASeason = 5 };    // gEVT_Type: in the last, progress counts anew in each block
enum Finish { Claimable = 1, UnderWay, Claimed };     // gEVT_Finish
inline int gSelectEventNo = 0;                        // the mission whose gift is claimed
void SortMissionhList();                              // the order in which the missions show
}

// The rewarded videos.
namespace AdmobF {
inline std::string gAdmobIOSRewardID, gAdmobAndroidRewardID;   // the unit to show; "" is the settings' own
void Admob_init();                                    // makes the service ready and loads a video
}
