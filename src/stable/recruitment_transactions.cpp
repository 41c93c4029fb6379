// New Lumars, by tickets or fragments.
#include "engine/clock.h"
#include "net/reply_records.h"
#include "screen/card_sound.h"
#include "screen/effects.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "stable/advancement.h"
#include "stable/recruitment.h"
#include "stable/workshop.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

using namespace PubF;

namespace NetProcessF {
namespace {

// Recruitment.

bool Result_RanchEventBuyHorse() {
    constexpr int lumars = 3;
    if (!replyHolds(rowsEnd(0, tables::recordFields(BuyHorseF::featured), lumars - 1))) return false;
    const int rows = rowsAt(0);
    // To the minute: the event ends as its last minute begins.
    const auto date = [&](int field) { return rows == 0 ? std::string() : Left(NowAddMin(ArrayInt64(gArr, field)), 16); };
    BuyHorseF::gBHEStartDate = date(1);
    BuyHorseF::gBHEEndDate = date(2);
    tables::clear(BuyHorseF::featured);
    ReplyReader{lumars}.rows(BuyHorseF::featured, rows);
    gBuyHorseEvents_get = true;
    return true;
}

void RanchBuyHorse(RecordWriter& own) {
    own.field(BuyHorseF::gSelectNoofBuy).field(BuyHorseF::gSelectBuyHorseType).field(BuyHorseF::gSelectUseCreditsCoin);
}

// Ten cards are turned up in any order, but the last of them stays the last.
void shuffleRecruits() {
    constexpr int shuffled = 9;
    for (int place = 1; place <= shuffled + 1; ++place) BuyHorseF::gBuyHorse_SortNo[place] = place;
    for (int place = 1; place < shuffled; ++place) {
        std::swap(BuyHorseF::gBuyHorse_SortNo[place],
                  BuyHorseF::gBuyHorse_SortNo[place + engine::randomBelow(shuffled - place + 1)]);
    }
}

bool Result_RanchBuyHorse() {
    using namespace BuyHorseF;
    constexpr int decomposed = 15;
    const int joined = rowsEnd(decomposed, 6);
    if (!replyHolds(rowsEnd(joined, MainScrF::horseRecordFields), {1, 2})) return false;
    if (rowsAt(decomposed) + rowsAt(joined) != gSelectNoofBuy) return false;

    int credits, fragments, item6;
    ReplyReader in;
    in.read(gNewUser, gCoin, gCredits, gGirlNo, gUserItem[1], gUserItem[6], gUserItem[8], gUserItem[9], gUserItem[10])
        .read(gURG_BuyHorseTime, gURG_BuyHorseTime1, gURG_Horse, credits, fragments, item6);
    EffectF::Setup_NewItem(100, credits, 1, fragments, 6, item6, 0, 0, 0, 0, 0, 0, TxtF::BuyHorse_AutoDelete);

    tables::clear(recruits);
    in.countedRows(recruits);
    for (int left = rowsAt(in.at++); left > 0; --left) {
        in.at = ChangeHorseInfo(in.at, 1, 0);
        const int recruit = tables::push(recruits), row = gHORID.size() - 1;
        gBuyHorse_Region[recruit] = gHORRegion[row];
        gBuyHorse_Name[recruit] = gHORName[row];
        gBuyHorse_Level[recruit] = gHORLevel[row];
        gBuyHorse_PicNo[recruit] = gHORPicNo[row];
        gBuyHorse_Grade[recruit] = gHORGrade[row];
        gBuyHorse_GradePer[recruit] = gHORGradePer[row];
    }
    if (gSelectNoofBuy == 10) shuffleRecruits();
    if (gNewUser > 0) HorseListF::SortHorseList(1);
    add(gUserEventValueGet, 1);              // recruits count for a mission
    gPlayBuyHorseAnimation = true;
    gBuyHorseScreen = 1;
    return true;
}

constexpr Refusal recruitRefusals[] = {
    {"1", "", {&gCoin}, MsgBoxF::NoCoin},
    {"2", "", {&gURG_NewHorse, &gURG_Horse, &gURG_MaxHorse}, RanchAddSpaceF::Start_RanchAddSpace},
    {"3", "", {}, [] { gAdvBuyHorseDate = ReplyReader{1}.date(); }},
    {"4", "", {&gCredits}, MsgBoxF::NoCredits},
    {"5", "BuyHorse_SpecOffer_NotOpen"},
    {"6", "BuyHorse_SpecOffer_AlreadyBuy"},
    {"7", "", {&gGold}, MsgBoxF::NoGold},
    {"8", "BuyHorse_SpecOffer_Close"},
    {"9", "", {&gUserItem[8]}, [] { BuyItemF::Start_BuyItem(8); }},
    {"10", "", {&gUserItem[9]}, [] { BuyItemF::Start_BuyItem(9); }},
    {"11", "", {&gUserItem[10]}, [] { NewShopF::Start_NewShop(3); }},
};

// Fragments that become a Lumar.

void RanchGirlFragment(RecordWriter& own) { own.field(BagF::gGirlFragment_ItemNo); }

bool Result_RanchGirlFragment() {
    constexpr int lumars = 3;
    const int item = ArrayInt(gArr, 0);
    if (item < 1 || item > gNoofUserItem || !replyHolds(rowsEnd(lumars, MainScrF::horseRecordFields))) return false;
    int missionValue;
    ReplyReader{1}.read(gUserItem[item], missionValue);
    add(gUserEventValueGet, missionValue);
    const std::int64_t selected = MainScrF::gSelectHorseNo > 0 ? gHORID[MainScrF::gSelectHorseNo] : 0;
    const int rows = rowsAt(lumars);
    addHorses(lumars, lumars + 1);
    add(gURG_Horse, rows);
    if (rows > 0 && EffectF::gNewHorse_Status == 0) {   // she isn't rare: her card will do
        BuyHorseF::PlayCardSound(4);
        BagF::gShowStar4Horse = true;
    }
    if (const int row = MainScrF::rosterRow(selected)) MainScrF::gSelectHorseNo = row;
    MainScrF::CheckTrainingValid(0);
    return true;
}

constexpr Refusal fragmentRefusals[] = {
    {"1", "RecoverAP_NotItem", {}, [] { readDetails(gUserItem[BagF::gGirlFragment_ItemNo]); }},
    {"3", "", {&gURG_Horse, &gURG_MaxHorse}, RanchAddSpaceF::Start_RanchAddSpace},
};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"B01", Record, None, "vld", nullptr, Result_RanchEventBuyHorse},
    {"B02", Recruit, Resent, "fvldupkn+", RanchBuyHorse, Result_RanchBuyHorse, recruitRefusals},
    {"B19", Game, Resent, "vldupk+n", RanchGirlFragment, Result_RanchGirlFragment, fragmentRefusals},
};

}  // namespace

extern constinit const Family recruitmentTransactions{rows};

}  // namespace NetProcessF
