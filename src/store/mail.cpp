// The mail records: "MList" with the numbers, "MD" and the number for each mail.
#include "store/mail.h"

#include "engine/log.h"
#include "state/account.h"
#include "store/store.h"
#include "text/txtf.h"

namespace SaveDataF {
namespace {

using namespace MailF;

constexpr std::size_t mailFields = 12;

std::string keyOf(int row) { return "MD" + PubF::CStr(gMASID[row]); }

}  // namespace

void getMailSystemList() {
    ClearMailSystem();
    tables::pushPlaceholder(mails);
    const PubF::Fields fields = PubF::getData2(getKey("MList"), PubF::gSep);
    const std::int64_t count = PubF::ArrayInt64(fields, 1);
    // "M", the count, the numbers, the three last ones: anything else is no index, and the next request brings all mail.
    const bool whole = PubF::ArrayStr(fields, 0) == "M" && count >= 0 && std::int64_t(fields.size()) - 5 == count;
    for (int row = 1; whole && row <= count; ++row) {
        PushMailSystem();
        gMASID[row] = PubF::ArrayInt64(fields, row + 1);
    }
    PubF::gLastMailSysNo = whole ? PubF::ArrayInt64(fields, count + 2) : 0;
    PubF::gLastMailUserNo = whole ? PubF::ArrayInt64(fields, count + 3) : 0;
    PubF::gLastMailGroupNo = whole ? PubF::ArrayInt64(fields, count + 4) : 0;
}

void SaveMailSystemList() {
    const int count = gMASID.size() > 0 ? gMASID.size() - 1 : 0;
    PubF::RecordWriter list;
    list.field("M").field(count);
    for (int row = 1; row <= count; ++row) list.field(gMASID[row]);
    list.field(PubF::gLastMailSysNo).field(PubF::gLastMailUserNo).field(PubF::gLastMailGroupNo);
    engine::log("lMailList=", list.record);
    SaveKey("MList", list.record);
}

void getMailSystemDetail(int row) {
    const PubF::Fields fields = PubF::getData2(getKey(keyOf(row)), PubF::gSep);
    if (fields.size() != mailFields) return;
    gMASSortNo[row] = PubF::ArrayInt(fields, 0);
    gMASDateTime[row] = PubF::ArrayStr(fields, 1);
    gMASRegion[row] = PubF::ArrayInt(fields, 2);
    gMASType[row] = PubF::ArrayInt(fields, 3);
    gMASDetail[row] = PubF::ArrayInt(fields, 5);
    gMASText[row] = PubF::ArrayStr(fields, 6, true);
    gMASFromUserID[row] = PubF::ArrayInt64(fields, 7);
    gMASFromUserName[row] = PubF::ArrayText(fields, 8);
    gMASStatus[row] = PubF::ArrayInt(fields, 11);
    // Stored as it was shown, unless this version of the game didn't know the message yet.
    const std::string title = PubF::ArrayStr(fields, 4, true);
    gMASTitle[row] = title.starts_with("STM~") ? TxtF::ChangeSystemMessage(title, gMASFromUserID[row]) : title;
}

void SaveMailSystemDetail(int row) {
    using PubF::gStrToUTF8;                          // as it is shown: with what disarms the marks that people have typed
    PubF::RecordWriter mail;
    mail.field(gMASSortNo[row])
        .field(gMASDateTime[row])
        .field(gMASRegion[row])
        .field(gMASType[row])
        .field(gStrToUTF8(gMASTitle[row]))
        .field(gMASDetail[row])
        .field(gStrToUTF8(gMASText[row]))
        .field(gMASFromUserID[row])
        .field(gStrToUTF8(gMASFromUserName[row]))
        .field(0)
        .field("")
        .field(gMASStatus[row]);
    SaveKey(keyOf(row), mail.record);
}

void DeleteMailSystemDetail(int row) { DeleteKey(keyOf(row)); }

}  // namespace SaveDataF
