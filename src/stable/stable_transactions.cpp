// Advancement, decomposition and outfits.
#include "net/reply_records.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/tutorial.h"
#include "stable/advancement.h"
#include "stable/decomposition.h"
#include "stable/lumar_detail.h"
#include "stable/outfit.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/rules.h"

using namespace PubF;

namespace NetProcessF {
namespace {

void deleteLumars(std::span<const std::int64_t> ids) {
    for (const std::int64_t id : ids) {
        if (id > 0) MainScrF::DeleteHorseInfo(MainScrF::rosterRow(id));
    }
}

void HorseCombine(RecordWriter& own) {
    own.field(gHORID[HorseListF::gSelectGirlUpArrNo]);
    for (int slot = 1; slot <= 2; ++slot) own.field(SelectGirlF::gSelectGirl_SameHORID[slot]);
    for (int slot = 1; slot <= 5; ++slot) own.field(SelectGirlF::gSelectGirl_SameRegionHORID[slot]);
    own.field(SelectGirlF::gSelectGirl_SameRegion6StarHORID[1]);
}

bool Result_HorseCombine() {
    const int row = HorseListF::gSelectGirlUpArrNo;
    if (!replyHolds(38) || row < 1 || row >= gHORID.size()) return false;
    MainScrF::rememberLumar(row);
    int missionValue;
    ReplyReader()
        .read(gURG_Horse, gHORGrade[row], gHORUp[row], gHORAgeCount[row], gHORMaxValue[row])
        .read(gHORSpeedPer[row], gHORPower[row], gHORStarting[row], gHORHeart[row], gHORTurnRound[row])
        .read(gHORMaxSpeedPer[row], gHORMaxPower[row], gHORMaxStarting[row], gHORMaxHeart[row], gHORMaxTurnRound[row])
        .read(gHORGreen[row], gHORDirt[row], gHORLevel[row])
        .read(gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row])
        .read(gHORSkill1[row], gHORSkill2[row], gHORSkill3[row], gHORSkill4[row])
        .read(gHORSkill5[row], gHORSkill6[row], gHORSkill7[row], gHORSkill8[row])
        .read(gHOREatRaceCount[row], gHORStoryMode[row], gHORStoryRaceList[row], gHORStoryResult[row], gHORTrainTime2[row])
        .read(gUserItem[6], gUserItem[7], missionValue);
    add(gUserEventValueGet, missionValue);
    gHORTopDistance[row] = getTopDistance(row);
    MainScrF::renewGradeKey(row);

    if (gNewUser == 0) MainScrF::selectIfFit(row);
    HorseListF::clearHighLight();
    deleteLumars(SelectGirlF::gSelectGirl_SameHORID);
    deleteLumars(SelectGirlF::gSelectGirl_SameRegionHORID);
    deleteLumars(SelectGirlF::gSelectGirl_SameRegion6StarHORID);
    MainScrF::CheckTrainingValid(0);
    HorseListF::SortHorseList(HorseListF::gSelectCombineDisplayResult ? 1 : 3);   // the order of the screen that asked
    HorseListF::gSelectGirlUpArrNo = 0;
    if (HorseListF::gSelectCombineDisplayResult) MainScrF::Start_GirlDetail(MainScrF::Detail::AfterAdvancement);
    else if (!tutorial::awaits(tutorial::Control::Advance)) notice("GirlUp_CombineSuccess");
    tutorial::done(tutorial::Control::Advance);
    return true;
}

// A Lumar who can't go is entered in a race: fields 1 to 3 are her id, the race's block count and its number.
void entered(std::string_view key) {
    const int row = MainScrF::rosterRow(ArrayInt64(gArr, 1));
    if (row > 0) ReplyReader{2}.read(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
    HorseListF::tellEntered(key, row);
}

void targetEntered() {
    const int row = HorseListF::gSelectGirlUpArrNo;
    readDetails(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
    HorseListF::tellEntered("HorseCombine_RegisterRace", row);
}

void HorseBreakDown(RecordWriter& own) {
    for (int slot = 1; slot <= HorseListF::mostBreakDown; ++slot) own.field(HorseListF::gSendBreakDownHorID[slot]);
}

bool Result_HorseBreakDown() {
    if (!replyHolds(7, {1})) return false;
    int credits, fragments, item6;
    ReplyReader().read(gURG_Horse, gCredits, gUserItem[1], gUserItem[6], credits, fragments, item6);
    deleteLumars(HorseListF::gSendBreakDownHorID);
    HorseListF::gSendBreakDownHorID.clear();
    HorseListF::clearHighLight();
    MainScrF::CheckTrainingValid(0);
    HorseListF::SortHorseList(2);
    EffectF::Setup_NewItem(100, credits, 1, fragments, 6, item6, 0, 0, 0, 0, 0, 0, "");
    EffectF::gNewItem_Status = 1;
    return true;
}

// The outfits in which the Lumars came. Whatever one lacks is as she wears it now.
bool Result_HorseDefaultItem() {
    constexpr int outfitValues = 15;
    if (!replyHolds(rowsEnd(0, 1 + outfitValues))) return false;
    ReplyReader in{1};
    for (int left = rowsAt(0); left > 0; --left) {
        std::int64_t id;
        in.read(id);
        const int row = MainScrF::rosterRow(id);
        if (row == 0) {
            in.skip(outfitValues);
            continue;
        }
#define X(type, name)                                                                                                  \
        in.read(gHORDef##name[row]);                                                                                   \
        if (gHORDef##name[row] == type{}) gHORDef##name[row] = gHOR##name[row];
        OUTFIT_FIELDS(X)
#undef X
    }
    gLoadUserDefItem = true;
    LoadingBoxF::GoScene("JockeyCloth");
    return true;
}

void HorseChangeItem(RecordWriter& own) {
    own.field(gHORID[MainScrF::gSelectHorseNo]);
#define X(type, name) own.field(JockeyClothF::gSend_##name);
    OUTFIT_FIELDS(X)
#undef X
}

bool Result_HorseChangeItem() {
    if (!replyHolds(1, {0})) return false;
    ReplyReader().read(gCoin);
#define X(type, name) gHOR##name[MainScrF::gSelectHorseNo] = JockeyClothF::gSend_##name;
    OUTFIT_FIELDS(X)
#undef X
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("ChangeItemFinish"));
    return true;
}

constexpr Refusal combineRefusals[] = {
    {"1", "", {}, targetEntered},
    {"2", "", {}, [] { entered("HorseCombine_SourceRegisterRace"); }},
    {"3-5", "", {}, [] { MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("GirlUp_SelectEnough", {ArrayStr(gArr, 1)})); }},
    {"7", "GirlUp_TempMax"},
    {"8", "GirlUp_FinishStory"},
    {"9", "GirlUp_SRMax9Star"},
};
constexpr Refusal breakDownRefusals[] = {{"1", "", {}, [] { entered("Horse_BreakDown"); }}};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"H12", Care, Resent, "vldupkn+", HorseCombine, Result_HorseCombine, combineRefusals},
    {"H13", Care, Resent, "vldupkn+", HorseBreakDown, Result_HorseBreakDown, breakDownRefusals},
    {"H16", Care, Resent, "vldupkn", nullptr, Result_HorseDefaultItem},
    {"H17", Care, Resent, "vldupkn+", HorseChangeItem, Result_HorseChangeItem},
};

}  // namespace

extern constinit const Family stableTransactions{rows};

}  // namespace NetProcessF
