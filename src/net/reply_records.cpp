// Lumars, items and rewards; and the servers.
#include "net/reply_records.h"

#include "net/process.h"
#include "net/servers.h"
#include "screen/effects.h"
#include "state/account.h"

#include <algorithm>

using namespace PubF;

namespace NetProcessF {

int ChangeHorseInfo(int lNo, int lAdd, int lArrayID) {
    if (lAdd || lArrayID > 0) MainScrF::readHorseRecord(gArr, lNo, lAdd ? 0 : lArrayID);
    return lNo + MainScrF::horseRecordFields;
}

static std::int64_t sentLumar = 0;

void sendLumar(RecordWriter& own) { sendLumar(own, gHORID[MainScrF::gSelectHorseNo]); }
void sendLumar(RecordWriter& own, std::int64_t id) {
    sentLumar = id;
    own.field(id);
}

int sentRow() { return MainScrF::rosterRow(sentLumar); }

void addHorses(int countField, int first) {
    const int horses = rowsAt(countField);
    for (int i = 0; i < horses; ++i) first = ChangeHorseInfo(first, 1, 0);
    const int last = gHORID.size() - 1;
    if (horses == 0 || gHORGrade[last] < 5 || gHORGradePer[last] < 5) return;
    EffectF::Setup_NewHorse(gHORName[last], gHORPicNo[last], gHORGrade[last], gHORRegion[last]);
    EffectF::gNewHorse_Status = 1;
}

void readServers(ReplyReader& in) {
    std::int64_t backupStart, backupEnd;     // minutes from now
    in.read(gServerIP, gServerCurPort, gPaymentStartPort, gPaymentEndPort, gRecordIP, gRecordCurPort)
        .read(gGroupCurPort, gOtherCurPort, gRaceCurPort, gBuyHorseCurPort, gTrainingCurPort, gRanchCurPort)
        .read(gMSGIP, gMSGCurPort)
        .skip(2)                             // not used
        .read(backupStart, backupEnd);
    gSubServerIP = gServerIP;
    gServerBackupStartTime = NowAddMin(backupStart);
    gServerBackupEndTime = NowAddMin(backupEnd);
}

int FillUserItem(int lNo) {
    gUserItem.clear();
    ReplyReader in{lNo + 1};
    for (int row = rowsAt(lNo); row > 0; --row) {
        int item;
        std::int64_t quantity;
        in.read(item, quantity);
        if (item >= 1 && item <= gNoofUserItem) gUserItem[item] = quantity;
    }
    return in.at;
}

void gItemStrToArr(std::string_view lItemStr, int lAddToUserItem, std::string_view lChar) {
    const Fields parts = getData2(lItemStr, lChar);
    gItemStr_No.clear();
    gItemStr_Qty.clear();
    gItemStr_NoofItem = ArrayInt(parts, 0);
    for (int i = 1; i <= std::min(gItemStr_NoofItem, gNoofUserItem); ++i) {
        const int item = gItemStr_No[i] = ArrayInt(parts, 2 * i - 1);
        const int quantity = gItemStr_Qty[i] = ArrayInt(parts, 2 * i);
        if (lAddToUserItem && item >= 1 && item <= gNoofUserItem) add(gUserItem[item], quantity);
    }
}

void ReadyEffectItem(std::int64_t lAddCredits, int lAddCoin, std::string_view lAddItemStr, std::string_view lChar) {
    gItemStrToArr(lAddItemStr, 1, lChar);
    gEffectItemNo.clear();
    gEffectItemQty.clear();
    int slot = 0;
    const auto show = [&](int item, std::int64_t quantity) {
        if (slot == gEffectItemNo.size() - 1) return;
        gEffectItemNo[++slot] = item;
        gEffectItemQty[slot] = toInt(double(quantity));
    };
    constexpr int credits = 100, coin = 101; // the effect shows them as items with these numbers
    if (lAddCredits > 0) show(credits, lAddCredits);
    if (lAddCoin > 0) show(coin, lAddCoin);
    for (int i = 1; i <= gNoofUserItem && gItemStr_No[i] > 0; ++i) show(gItemStr_No[i], gItemStr_Qty[i]);
}

void showEffectItems(std::string_view key, TxtF::Fields fields) {
    const auto& item = gEffectItemNo;
    const auto& quantity = gEffectItemQty;
    EffectF::Setup_NewItem(item[1], quantity[1], item[2], quantity[2], item[3], quantity[3], item[4], quantity[4],
                           item[5], quantity[5], item[6], quantity[6], TxtF::getMsg(key, fields));
    EffectF::gNewItem_Status = 1;
}

}  // namespace NetProcessF
