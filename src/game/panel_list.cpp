// What floats above every screen, in drawing order: the last on top.
#include "screen/panels.h"

#include "game/menus.h"
#include "hub/event_links.h"
#include "hub/offer.h"
#include "hub/setting.h"
#include "net/process.h"
#include "race/panels.h"
#include "ranch/pedigree.h"
#include "ranch/tips.h"
#include "records/all_ranking.h"
#include "screen/capture.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "shop/videos.h"
#include "social/chat.h"
#include "social/point_list.h"
#include "stable/list.h"
#include "stable/lumar_detail.h"
#include "stable/picker.h"

namespace PubF {
namespace {

constexpr Panel table[] = {
    {&FuncListF::gShowFuncList, nullptr, true},
    {&SettingF::gShowSetting, SettingF::Draw_Setting, true},
    {&ChatF::gShowChat, ChatF::Draw_Chat},
    {&MainScrF::gShowGirlDetail, MainScrF::Draw_GirlDetail},
    {&MainScrF::gShowBigSales, MainScrF::Draw_BigSales},
    {&MainScrF::gShowEventLink, MainScrF::Draw_EventLink},
    {&RaceListF::gShowSingleOnline, RaceListF::Draw_SelectSingleOnline},
    {&RaceListF::gShowRaceGift, RaceListF::Draw_RaceGift},
    {&RaceCardF::gRaceCardScreen, RaceCardF::Draw_Strategy},
    {&HorseListF::gShowHorseList, HorseListF::Draw_HorseList},
    {&SelectGirlF::gShowSelectGirl, SelectGirlF::Draw_SelectGirl},
    {&BreedInfoF::gShowBreedInfo, BreedInfoF::Draw_BreedInfo},
    {&RaceSeriesF::gShowSeries, nullptr},
    {&DailyGiftF::gShowDailyGift, DailyGiftF::Draw_DailyGift},
    {&MissionF::gShowMission, MissionF::Draw_Mission},
    {&FullWinF::gShowFullWin, FullWinF::Draw_FullWin},
    {&BuyItemF::gShowBuyItem, BuyItemF::Draw_BuyItem},
    {&RanchAddSpaceF::gShowRanchAddSpace, RanchAddSpaceF::Draw_RanchAddSpace},
    {&RecoverAPF::gShowRecoverAP, RecoverAPF::Draw_RecoverAP},
    {&GetCreditsF::gShowGetCredits, GetCreditsF::Draw_GetCredits},
    {&TrainerTipF::gShowTrainerTip, TrainerTipF::Draw_TrainerTip},
    {&PointListF::gShowPointList, PointListF::Draw_PointList},
    {&AllRankingF::gShowAllRanking, AllRankingF::Draw_AllRanking},
    {&CaptureScrF::gShowCaptureScr, CaptureScrF::Draw_CaptureScr},
    {&NewShopF::gShowNewShop, NewShopF::Draw_NewShop},
    {&AdmobF::gAdmobRefreshAdv, nullptr},
    {&New_ResultLogger::gRewardStatus, AdmobF::Draw_AdmobBox},
    {nullptr, MsgBoxF::Draw_MessageBox},
    {nullptr, EffectF::Draw_AllEffect},
    {nullptr, LoadingBoxF::DrawLoadingBox},
    {nullptr, NetProcessF::NetProcess},      // with the sign that a reply is awaited
};

}  // namespace

extern constinit const std::span<const Panel> panels{table};

}  // namespace PubF
