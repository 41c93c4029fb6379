// The game's fixed sizes, and the prices and rewards that the client checks or shows before it asks the server.
#pragma once

namespace PubF {

inline constexpr char gVersion[] = "1.32";        // sent with every request
inline constexpr int gNoofUserItem = 36;          // kinds of items
inline constexpr int gNoofGirl = 600;             // character pictures
inline constexpr int gNoofGirlColor = 23;         // outfit colours
inline constexpr int gMaxGirlSkin = 5, gMaxGirlHairBase = 3;
inline constexpr int gUserNoofEvents = 50;        // missions and events
inline constexpr int gUserTCPRecLen = 4000;       // length of a page, as list requests ask for it

// Training, in credits (AP: action points).
inline constexpr int gTraining_Credits = 1, gTraining4_Credits = 4, gTraining_Rest_Credits = 5;
inline constexpr int gTraining_ChangeList_AP = 1;
inline constexpr int gEatCredits = 10, gSkillUpgradeCoin = 1;

// Races.
inline constexpr int gViewRacingActionPoint = 1, gJockeyGuideAP = 5;
inline constexpr int gCoinChampRegisterCoin = 50, gFullWinCredits = 10000, gFullWinCoin = 100;
inline constexpr int gMaxCoinBet = 10;

// Stable, ranch and breeding.
inline constexpr int gRanchAddSpaceCoin = 100;        // 10 more stable spaces
inline constexpr int gRanchAddBornSpaceGold = 5;      // 5 more foal spaces
inline constexpr int gHorseAddSpaceGold = 30, gAddMaxBornGold = 3;
inline constexpr int gCombineHorseCoin = 30;          // fragments into a Lumar
inline constexpr int gBornHorseCoin = 50, gBornHorseFood8 = 10, gSpeedUpAgeCoin = 10;
inline constexpr int gTransferHorseCredits = 10, gTransferOverseaHorseGold = 1, gTransferBornHorseCoin = 3;
inline constexpr int gTransferOtherUserOpen = 3;
inline constexpr int gRecoverHorseCoin = 30, gDirectRecoverHorseCoin = 500;

// Outfits.
inline constexpr int gChangeItemCoin = 1, gChangeShirtCoin = 3, gChangeItemCredits = 20, gItemChangeColorCredits = 10;

// Recruitment and shop.
inline constexpr int gBuyHorseCoin = 3, gBuyTenHorseCoin = 30, gBuyHorseCredits = 30;
inline constexpr int gRecoverActionPointCoin = 30, gCoinToActionPoint_Coin = 10, gCoinToActionPoint_AP = 60;
inline constexpr int gGetCredits1_Coin = 10, gGetCredits1_ToCredits = 100;
inline constexpr int gGetCredits2_Coin = 50, gGetCredits2_ToCredits = 500;
inline constexpr int gAdvToCoin = 1, gAdv_ToCredits = 20;   // for watching a video
inline constexpr int gOpenRegionCoin = 3, gJockeyUseCoupon = 1;

// Social.
inline constexpr int gCreateGroupCoin = 20, gAddFriendBonusCoin = 5, gSendPublicMsgCoin = 1, gFBShareCredits = 20;
inline constexpr int gChangeRMCredits = 20, gUserDefaultCredits = 1000;

// Food and jockey coupons, in coin for 1, 3 and 10.
inline constexpr int gBuyFoodCoin1_x1 = 5, gBuyFoodCoin1_x3 = 10, gBuyFoodCoin1_x10 = 25;
inline constexpr int gBuyFoodCoin2_x1 = 1, gBuyFoodCoin2_x3 = 2, gBuyFoodCoin2_x10 = 5;
inline constexpr int gBuyFoodCoin3_x1 = 1, gBuyFoodCoin3_x3 = 2, gBuyFoodCoin3_x10 = 5;
inline constexpr int gBuyFoodCoin4_x1 = 1, gBuyFoodCoin4_x3 = 2, gBuyFoodCoin4_x10 = 5;
inline constexpr int gBuyFoodCoin5_x1 = 5, gBuyFoodCoin5_x3 = 10, gBuyFoodCoin5_x10 = 25;
inline constexpr int gBuyFoodCoin6_x1 = 3, gBuyFoodCoin6_x3 = 6, gBuyFoodCoin6_x10 = 15;
inline constexpr int gBuyFoodCoin7_x1 = 3, gBuyFoodCoin7_x3 = 6, gBuyFoodCoin7_x10 = 15;
inline constexpr int gBuyJockeycoupon_x1 = 10, gBuyJockeycoupon_x3 = 20, gBuyJockeycoupon_x10 = 50;

}  // namespace PubF
