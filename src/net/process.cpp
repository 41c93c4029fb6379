// The transaction driver.
#include "net/process.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "net/frame.h"
#include "net/transport.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "screen/spinner.h"
#include "state/dates.h"
#include "state/random.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace NetProcessF {
namespace {

constexpr float sendDelay = 50;              // ms between raising a transaction and sending it
constexpr int maxResends = 2;

// What the player notices of a request, and of all that it chains.
struct Manner {
    int spinnerDelay = usualDelay;
    bool unasked = false;
};
struct Waiting {
    std::string code;
    Manner manner;
};
std::vector<Waiting> chained, raised;        // in this order
Manner manner;

bool alreadySent = false;
bool unsendable = false;                     // the request could not be built
bool sendAgain = false;                      // its reply was lost
float waited = 0;                            // ms since the transaction's turn came
float running = 0;                           // ms that all of them have taken, for the spinner

std::string unsettled;                       // the last request with a number, while its outcome is unknown

void start(std::string_view code) {
    if (std::exchange(gInBackground, false)) NetF::NetClose();
    gConnectType = code;
    gNetProcessStart = true;
    alreadySent = false;
    waited = 0;
}

void next() {
    for (auto* queue : {&chained, &raised}) {
        if (queue->empty()) continue;
        const Waiting first = std::move(queue->front());
        queue->erase(queue->begin());
        if (queue == &raised) manner = first.manner;
        return start(first.code);
    }
    gNetProcessStart = false;
    manner = {};
}

void enqueue(std::vector<Waiting>& queue, std::string_view code, Manner itsManner) {
    queue.push_back({std::string(code), itsManner});
    if (!gNetProcessStart && !gConnectRetry && !gServed) next();
}

bool waits(const std::vector<Waiting>& queue, std::string_view code) {
    return std::ranges::find(queue, code, &Waiting::code) != queue.end();
}

// Another request than the one whose outcome is unknown gets a number of its own.
void claimNumber(std::string request) {
    if (request == unsettled) return;
    if (!unsettled.empty()) {
        gTranReset = true;
        getNewTranNo();
    }
    unsettled = std::move(request);
}

void send() {
    gConnectCheckKey = PubF::RndStrNo();
    gConnectTime = PubF::DateToStr(PubF::localNow());
    alreadySent = true;
    unsendable = false;
    const Transaction* transaction = findTransaction(gConnectType);
    if (!transaction) return engine::mistake("a transaction that no family has:", gConnectType);
    PubF::RecordWriter own;
    gServed = transaction;
    if (transaction->payload) transaction->payload(own);
    gServed = nullptr;
    if (transaction->number != Number::None) claimNumber(std::string(transaction->code) + PubF::gSep + own.record);
    const std::string frame = requestFrame(*transaction, own.record);
    unsendable = frame.empty();
    if (unsendable) return;
    const Address server = addressOf(transaction->server);
    NetF::NetConnect(server.host, server.port, frame);
}

// The reply's status and, in PubF::gArr, its fields. Whatever fails on the way is "C", a communication failure.
std::string takeReply(std::string_view code, int error) {
    PubF::gArr.clear();
    if (error != 0) return "C";
    const std::optional<std::string> data = replyData(NetF::gNetReceiveStr, code);
    if (!data) return "C";
    auto [status, rest] = PubF::getData1(*data, PubF::gSep);
    PubF::gArr = PubF::getData2(rest, PubF::gSep);
    return status;
}

// "1,2,10-21", "45-", "*"
bool names(std::string_view reasons, int reason) {
    if (reasons == "*") return true;
    for (const std::string& part : PubF::getData2(std::string(reasons) + ",", ",")) {
        const std::size_t dash = part.find('-');
        const int first = PubF::toInt(part.substr(0, dash));
        const bool open = dash + 1 == part.size();
        const int last = dash == part.npos ? first : open ? reason : PubF::toInt(part.substr(dash + 1));
        if (first <= reason && reason <= last) return true;
    }
    return false;
}

void correct(const Value& value, int field) {
    if (std::size_t(field) >= PubF::gArr.size()) return;
    const std::string& text = PubF::gArr[std::size_t(field)];
    if (value.number) PubF::assign(*value.number, text);
    else if (value.big) PubF::assign(*value.big, text);
    else PubF::assign(*value.text, text);
}

void refuse(const Transaction& transaction, bool telling) {
    const int reason = PubF::ArrayInt(PubF::gArr, 0);
    for (const Refusal& row : transaction.refusals) {
        if (!names(row.reasons, reason)) continue;
        int field = 0;
        for (const Value& value : row.brings) correct(value, ++field);
        if (telling && !row.key.empty()) {
            std::string key(row.key);
            if (key.back() == '#') key.replace(key.size() - 1, 1, std::to_string(reason));
            MsgBoxF::notice(key);
        }
        if (row.then) row.then();
    }
}

// It won't be sent again.
void end(const Transaction& transaction, std::string_view status) {
    if (status == "C" && transaction.number != Number::None) {
        gOutOfDate = true;
        expireLists();
    }
    if (transaction.ending) transaction.ending(status);
}

void handleReply(const Transaction& transaction, const std::string& status) {
    if (status == "C" && transaction.number == Number::Resent && gTranRetry < maxResends && !gInBackground) {
        ++gTranRetry;
        sendAgain = true;
        return;
    }
    gTranRetry = 0;
    const bool inHub = LoadingBoxF::gCurrentScene == "MainScr";
    gServersAway = status == "C" || status == "T";
    const bool unheard = gInBackground || (manner.unasked && gServersAway);
    const bool telling = !unheard && (transaction.notices != Notices::InHub || inHub);
    bool sound = true;
    if (status.empty()) {
        sound = !transaction.result || transaction.result();
    } else if (status == "E") {
        refuse(transaction, telling);
    } else if (telling) {
        sound = CheckStandardError(status, transaction.notices == Notices::TitleForm && !inHub);
    }
    if (std::exchange(MainScrF::gRosterGrown, false)) MainScrF::CheckTrainingValid(0);
    if (!sound) {
        engine::log("Error NetProcessF", transaction.code);
        if (!gInBackground && !manner.unasked) askToRetry();
    }
    if (!gConnectRetry) end(transaction, sound ? std::string_view(status) : "C");
    if (sound && status != "C" && transaction.number != Number::None) {
        unsettled.clear();
        gTranReset = true;
    }
}

void step(float elapsed) {
    if (alreadySent) {
        if (NetF::gNetStatus != 0) return;
        ReceiveProcess(gConnectType, unsendable ? 1 : NetF::gNetError);
        gInBackground = false;
        if (std::exchange(sendAgain, false)) return start(gConnectType);
        if (!gConnectRetry) return next();
        gNetProcessStart = false;            // what waits goes on after the answer
    } else {
        waited += elapsed;
        if (waited >= sendDelay) send();
    }
}

void answerRetry(int button) {
    if (!std::exchange(gConnectRetry, false) || gServed) return;
    if (button == 1) return start(gConnectType);
    gServed = findTransaction(gConnectType);
    if (gServed) end(*gServed, "C");
    gServed = nullptr;
    next();
}

}  // namespace

static void raise(std::string_view code, Manner itsManner) {
    const bool aboutToGo = gNetProcessStart && !alreadySent && gTranRetry == 0 && code == gConnectType;
    if (aboutToGo || waits(chained, code) || waits(raised, code)) return;
    enqueue(raised, code, itsManner);
}

void raise(std::string_view code, int delay) { raise(code, Manner{.spinnerDelay = delay}); }
void raiseUnasked(std::string_view code) { raise(code, Manner{.unasked = true}); }

void chain(std::string_view code) {
    if (waits(chained, code)) return;
    std::erase_if(raised, [code](const Waiting& waiting) { return waiting.code == code; });
    enqueue(chained, code, {});
}

void raiseInBackground(std::string_view code) {
    if (gNetProcessStart || gInBackground || gConnectRetry || gServed) return;
    start(code);
    gNetProcessStart = false;
    gInBackground = true;
}

void ReceiveProcess(std::string_view lConnectType, int lErrorNo) {
    const Transaction* transaction = findTransaction(lConnectType);
    if (!transaction) return;
    const std::string status = takeReply(transaction->code, lErrorNo);
    gConnectCheckKey.clear();
    gConnectTime.clear();
    gServed = transaction;
    handleReply(*transaction, status);
    gServed = nullptr;
    getNewTranNo();
}

void NetProcess(float elapsed) {
    if (!gNetProcessStart) {
        running = 0;
        if (gInBackground) step(elapsed);
        return;
    }
    running = std::min(running + elapsed, 10000.0f);
    if (running > float(manner.spinnerDelay)) ConnectBoxF::DrawConnectBox(elapsed, running);
    step(elapsed);
}

void askToRetry() {
    gConnectRetry = true;
    MsgBoxF::Start_MsgBox(TxtF::getMsg("Sys_DataTransferError"), MsgBoxF::MsgBox::Question);
    MsgBoxF::whenAnswered(answerRetry, true);
}

void getNewTranNo() {
    if (!std::exchange(gTranReset, false)) return;
    constexpr int highest = 998;
    gTranNo = gTranNo == 0 ? 1 + engine::randomBelow(highest) : gTranNo % highest + 1;
    gTranRetry = 0;
}

void caughtUp() {
    gOutOfDate = false;
    unsettled.clear();
    gTranReset = true;
}

void reset() {
    NetF::NetClose();
    chained.clear();
    raised.clear();
    gNetProcessStart = gInBackground = gConnectRetry = alreadySent = sendAgain = false;
    waited = 0;
    manner = {};
    caughtUp();
    getNewTranNo();
}

}  // namespace NetProcessF
