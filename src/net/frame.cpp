// Building requests and proving replies. Neither ever reaches the log: they carry the password and the login code.
#include "net/frame.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "net/process.h"
#include "state/account.h"
#include "state/language.h"
#include "state/random.h"

#include <cstdlib>

namespace NetProcessF {
namespace {

// The room-user list is the only transaction that travels under another name.
std::string_view sentCode(std::string_view code) { return code == "MSG3" ? "MSG3A" : code; }

// Seconds that the server's date is ahead of the local clock, cut toward zero; none when it is no date.
std::optional<std::int64_t> aheadOfClock(std::string_view serverDate) {
    const PubF::DateTime date = PubF::StrToDate(serverDate);
    if (PubF::DateToStr(date) != serverDate) return {};
    const double fraction = engine::clock::localTime().second;
    const std::int64_t ahead = date - PubF::localNow();
    return ahead > 0 && fraction > double(int(fraction)) ? ahead - 1 : ahead;
}

}  // namespace

std::string requestFrame(const Transaction& transaction, std::string_view own) {
    const auto unfit = [&transaction] {
        engine::mistake("a request doesn't fit its layout", transaction.code);
        return std::string();
    };
    const PubF::Fields fields = PubF::getData2(own, PubF::gSep);
    auto next = fields.begin();

    PubF::RecordWriter payload;
    payload.field(sentCode(transaction.code));
    std::string layout(transaction.layout);
    if (layout.find('c') == layout.npos) layout += 'c';
    for (char field : layout) {
        switch (field) {
            case 'f': payload.field(PubF::RndShortStrNo()); break;
            case 'v': payload.field(PubF::gVersion); break;
            case 'l': payload.field(PubF::gLang); break;
            case 'd': payload.field(PubF::gDeviceType); break;
            case 'u': payload.field(PubF::gUserID); break;
            case 'p': payload.field(PubF::gPWD); break;
            case 'k': payload.field(PubF::gLoginCode); break;
            case 'n': payload.field(gTranNo); break;
            case 'c': payload.field(gConnectCheckKey).field(gConnectTime); break;
            case '*':
                if (next == fields.end()) return unfit();
                payload.field(*next++);
                break;
            case '+':
                while (next != fields.end()) payload.field(*next++);
                break;
        }
    }
    if (next != fields.end()) return unfit();
    const std::string scrambled = PubF::EncodeStr(payload.record);
    if (scrambled.empty()) return {};
    return std::string(sentCode(transaction.code)) + PubF::gSep + scrambled + PubF::gInd;
}

std::optional<std::string> replyData(std::string_view frame, std::string_view code) {
    const auto refused = [](std::string_view why) {
        engine::log(why);
        return std::nullopt;
    };
    const std::size_t end = frame.find(PubF::gInd);
    if (end == frame.npos) return refused("Check Key Error 2");
    const auto [echoed, body] = PubF::getData1(frame.substr(0, end), PubF::gSep);
    if (std::string_view(echoed).substr(0, 3) != code.substr(0, 3)) return refused("Check Key Error 1");

    std::string data;
    const auto hasStatus = [&] { return data.find(PubF::gSep) != data.npos; };
    if (body.starts_with("N ")) {            // not scrambled, and with nothing to prove
        data = body.substr(2);
    } else {
        data = PubF::DecodeStr(body);
        const std::string key = PubF::getData(data, PubF::gSep), deadline = PubF::getData(data, PubF::gSep);
        const std::string serverDate = PubF::getData(data, PubF::gSep);
        if (key.empty() || key != gConnectCheckKey || deadline < PubF::DateToStr(PubF::localNow()))
            return refused("Check Key Error 1");
        // The two clocks' seconds begin at different moments: a difference of one is chance.
        if (const auto ahead = aheadOfClock(serverDate); ahead && hasStatus() && std::abs(*ahead - gServerDiffSec) > 1) {
            gServerDiffSec = *ahead;
        }
    }
    if (!hasStatus()) return refused("reply without a status");
    return data;
}

}  // namespace NetProcessF
