// The ways into what no control of the game opens yet, by name: for scripted play ("open NAME [VALUE]...") and tests.
// A way does what a control would do when it is tapped; what no control sets are its values. The rest is played by taps.
#pragma once
#include "game/menus.h"
#include "harness/harness.h"
#include "hub/requests.h"
#include "net/process.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "ranch/breeding.h"
#include "ranch/equipment.h"
#include "ranch/legend.h"
#include "ranch/ranch.h"
#include "ranch/tips.h"
#include "records/record.h"
#include "screen/panels.h"
#include "screen/scenes.h"
#include "shop/requests.h"
#include "social/chat.h"
#include "social/point_list.h"
#include "social/syndicate.h"
#include "stable/recruitment.h"
#include "state/records.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace ways {

// What stands behind the name, "" or 0 where it ends sooner.
struct Values {
    std::vector<std::string> list;
    std::string text(std::size_t at) const { return at < list.size() ? list[at] : ""; }
    std::int64_t number(std::size_t at) const { return PubF::toInt64(text(at)); }
};

inline void selectOnRanch(const Values& values) {
    if (const int place = int(values.number(0))) RanchF::HighlightRanchNo(place);
}

struct WayIn {
    std::string_view name;
    void (*open)(const Values&);
};

inline void chooseRace(const Values& race) {               // block count and race number
    RaceListF::gSelectRaceCount = race.number(0);
    RaceListF::gSelectRaceNo = int(race.number(1));
}

inline constexpr WayIn all[] = {
    // Care of the selected Lumar
    {"H06", [](const Values& v) { MainScrF::gHorseComment = v.text(0); MainScrF::PrepareHorseComment(); }},
    {"H09", [](const Values& v) { MainScrF::gSelectHorseSkill = int(v.number(0)); MainScrF::PrepareSkillUpgrade(0); }},

    // Breeding
    {"Breed", [](const Values&) { BreedF::PrepareBornHorseList(); }},
    {"H03", [](const Values&) { BreedF::PrepareHorseRetire(); }},
    {"H04", [](const Values&) { RanchF::PrepareHorseAddSpace(); }},
    {"H07", [](const Values&) { BreedF::PrepareHorseToBorn(); }},

    // Ranch, legends, tips. A Lumar of the ranch is named by her place in the list; without one, the selected one stays.
    {"Ranch", [](const Values&) { RanchF::PrepareRanchList(); }},
    {"C02", [](const Values&) { NetProcessF::raise("C02"); }},
    {"B03", [](const Values& v) { selectOnRanch(v); RanchF::askForReceiver(false); }},
    {"B04", [](const Values& v) { selectOnRanch(v); RanchF::DeleteRanchHorseProcess(); }},
    {"B08", [](const Values& v) { selectOnRanch(v); RanchF::HorseToRaceProcess(); }},
    {"B09", [](const Values& v) { selectOnRanch(v); RanchF::PrepareCombineHorse(); }},
    {"B17", [](const Values& v) {                         // the second value is the region
         selectOnRanch(v);
         RanchF::gSelectTransferToRegion = int(v.number(1));
         RanchF::PrepareTransferOverseaHorse();
     }},
    {"LegHorse", [](const Values&) { LegHorseF::PrepareLegHorseList(); }},
    {"H10", [](const Values&) { LegHorseF::PrepareHorseToLegend(); }},
    {"I01", [](const Values& v) { MainScrF::gChangeItem = int(v.number(0)); MainScrF::PrepareItemUpgrade(); }},
    {"I02", [](const Values& v) {                         // piece and two colours
         MainScrF::gSelectChangeColorItem = int(v.number(0));
         MainScrF::gSelectChangeColor1 = int(v.number(1));
         MainScrF::gSelectChangeColor2 = int(v.number(2));
         MainScrF::PrepareItemChangeColor();
     }},
    {"P06", [](const Values&) { NetProcessF::raise("P06"); }},
    {"P07", [](const Values&) { NetProcessF::raise("P07"); }},
    // In the recruitment: currency (1 credits, 2 coin), tickets, price. The currency decides on the tickets, normal or
    // advanced, and they recruit as many.
    {"U28", [](const Values& v) {
         using namespace BuyHorseF;
         gExchangeItem_Type = gSelectBuyHorseType = int(v.number(0));
         gExchangeItem_NoofItem = gSelectNoofBuy = int(v.number(1));
         gExchangeItem_Amt = int(v.number(2));
         PrepareExchangeItem();
     }},
    // Medals: to another player; and for 1 credits, 2 coin.
    {"U23", [](const Values&) { MsgBoxF::askForGoldTransfer(); }},
    {"U24", [](const Values& v) { MsgBoxF::askForGoldChange(int(v.number(0))); }},
    {"U25", [](const Values& v) { FuncListF::gSelectServerLocal = int(v.number(0)); NetProcessF::raise("U25"); }},
    {"TrainerTip", [](const Values& v) { TrainerTipF::Start_TrainerTip(int(v.number(0))); }},
    {"PointList", [](const Values& v) { PointListF::Start_PointList(int(v.number(0))); }},

    // Friends, syndicates, chat
    {"Chat", [](const Values& v) { ChatF::Start_AllChats(v.number(0) != 0); }},
    {"UserGroup", [](const Values&) { UserGroupF::PrepareUserGroupList(); }},
    // Competitions: the block, then the stakes or the other syndicate, and the members who run.
    {"N15", [](const Values& v) { UserGroupF::gGroupTempChampIn_Count = v.number(0); NetProcessF::raise("N15"); }},
    {"N16", [](const Values&) { NetProcessF::raise("N16"); }},
    {"N17", [](const Values&) { NetProcessF::raise("N17"); }},
    {"N18", [](const Values&) { NetProcessF::raise("N18"); }},
    {"N19", [](const Values& v) {
         using namespace UserGroupF;
         gGroupTempChampFight_Count = v.number(0);
         gInputChampFight_Credits = v.text(1);
         gInputChampFight_Coin = v.text(2);
         gGroupTempChampFight_MemberList = v.text(3);
         NetProcessF::raise("N19");
     }},
    {"N21", [](const Values& v) {
         using namespace UserGroupF;
         gGroupTempChampFight_Count = v.number(0);
         gGroupTempChampFight_GRP_ID = v.number(1);
         gGroupTempChampFight_MemberList = v.text(2);
         NetProcessF::raise("N21");
     }},
    {"N22", [](const Values&) { NetProcessF::raise("N22"); }},

    // Special races and rankings
    {"RaceCup", [](const Values&) { LoadingBoxF::GoScene("RaceCup"); }},
    {"R07", [](const Values&) { MainScrF::PrepareHorseKing(true); }},
    {"R08", [](const Values&) { MainScrF::PrepareHorseKing(false); }},
    {"R11", [](const Values& v) { chooseRace(v); RaceListF::PrepareShowWeather(); }},
    {"R12", [](const Values& v) { chooseRace(v); RaceListF::PrepareIntRegister(true); }},
    {"R13", [](const Values& v) { chooseRace(v); RaceListF::PrepareIntRegister(false); }},
    {"RegionRank", [](const Values&) {
         RecordF::gSelectRecordMain = 1;
         RecordF::gSelectEventNo = 24;
         RecordF::gSelectRecordHistory = 1;
         LoadingBoxF::GoScene("Record");
         RecordF::Load_AllRecord(true);
     }},
};

enum class Answer { Opened, Busy, Unknown };

// Like a tap on a control: only while nothing is busy.
inline Answer open(harness::Player& player, std::string_view name, std::vector<std::string> values = {}) {
    const auto way = std::ranges::find(all, name, &WayIn::name);
    if (way == std::end(all)) return Answer::Unknown;
    if (PubF::busy()) return Answer::Busy;
    way->open({std::move(values)});
    player.frames(3);
    return Answer::Opened;
}

}  // namespace ways
