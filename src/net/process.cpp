// The transaction driver.
#include "net/process.h"

#include "app/dialogs.h"
#include "app/spinner.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "net/frame.h"
#include "net/transport.h"
#include "state/dates.h"
#include "state/random.h"
#include "text/txtf.h"

#include <algorithm>

namespace NetProcessF {
namespace {

constexpr float sendDelay = 50;              // ms between raising a transaction and sending it
constexpr int maxResends = 2;

bool alreadySent = false;
bool unsendable = false;                     // the request could not be built
float waited = 0;                            // ms since the transaction was raised or chained
float running = 0;                           // ms that the whole chain has taken, for the spinner

void send() {
    gConnectCheckKey = PubF::RndStrNo();
    gConnectTime = PubF::DateToStr(PubF::localNow());
    alreadySent = true;
    unsendable = false;
    const Transaction* transaction = findTransaction(gConnectType);
    if (!transaction || transaction->layout.empty()) return;
    const std::string frame = requestFrame(*transaction);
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

void handleReply(const Transaction& transaction, const std::string& status) {
    if (status == "C" && transaction.number == Number::Resent && gTranRetry < maxResends) {
        gTranReset = false;
        ++gTranRetry;
        return chain(transaction.code);
    }
    gTranRetry = 0;
    bool sound = true;
    if (status.empty()) {
        sound = !transaction.result || transaction.result();
    } else if (status == "E") {
        if (transaction.refusal) transaction.refusal(PubF::ArrayInt(PubF::gArr, 0));
    } else {
        sound = CheckStandardError(status, transaction.loginScreen);
    }
    if (transaction.ending) transaction.ending(sound ? std::string_view(status) : "C");
    if (!sound) {
        engine::log("Error NetProcessF", transaction.code);
        askToRetry();
    }
}

void step(float elapsed) {
    if (alreadySent) {
        if (NetF::gNetStatus != 0) return;
        ReceiveProcess(gConnectType, unsendable ? 1 : NetF::gNetError);
        if (gNetProcessStartAgain) {
            gNetProcessStartAgain = false;
        } else {
            gNetDispalyBoxTime = 300;
            gNetProcessStart = false;
        }
        alreadySent = false;
        waited = 0;
    } else {
        waited += elapsed;
        if (waited >= sendDelay) send();
    }
}

}  // namespace

void ReceiveProcess(std::string_view lConnectType, int lErrorNo) {
    gTranReset = true;
    const Transaction* transaction = findTransaction(lConnectType);
    if (transaction && !transaction->layout.empty()) {
        const std::string status = takeReply(transaction->code, lErrorNo);
        gConnectCheckKey.clear();
        gConnectTime.clear();
        handleReply(*transaction, status);
    }
    getNewTranNo();
}

void NetProcess(float elapsed) {
    if (!gNetProcessStart) {
        running = 0;
        return;
    }
    running = std::min(running + elapsed, 10000.0f);
    if (running > float(gNetDispalyBoxTime)) ConnectBoxF::DrawConnectBox(elapsed, running);
    step(elapsed);
}

void askToRetry() {
    gConnectRetry = true;
    gTranReset = false;
    MsgBoxF::Start_MsgBox(TxtF::getMsg("Sys_DataTransferError"), MsgBoxF::MsgBox::Question);
}

void ConnectionRetry() {
    if (!gConnectRetry || MsgBoxF::gMsgBoxResult == -1) return;
    gConnectRetry = false;
    if (MsgBoxF::gMsgBoxResult == 1) {
        gNetProcessStart = true;
    } else {
        gTranReset = true;
        getNewTranNo();
    }
}

void getNewTranNo() {
    if (!gTranReset) return;
    constexpr int highest = 998;
    if (gTranNo == 0) {
        gTranNo = 1 + engine::randomBelow(highest);
    } else {                                 // any but the one before
        const int number = 1 + engine::randomBelow(highest - 1);
        gTranNo = number < gTranNo ? number : number + 1;
    }
    gTranRetry = 0;
}

void reset() {
    NetF::NetClose();
    gNetProcessStart = gNetProcessStartAgain = gConnectRetry = alreadySent = false;
    waited = 0;
    gNetDispalyBoxTime = 300;
    gTranReset = true;
    getNewTranNo();
}

}  // namespace NetProcessF
