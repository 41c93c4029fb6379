// The transaction driver: one request and its reply at a time. Whoever needs the server leaves the request's parameters
// in the fields that its builder reads, and raises the code.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace NetProcessF {

inline bool gNetProcessStart = false;        // a transaction runs: every screen is busy
inline std::string gConnectType;             // its code
inline bool gNetProcessStartAgain = false;   // a handler has chained the next one
inline int gNetDispalyBoxTime = 300;         // ms before the spinner shows; back to 300 after each transaction
inline bool gConnectRetry = false;           // the retry question waits for its answer

// Only while none runs.
inline void raise(std::string_view code) {
    gConnectType = code;
    gNetProcessStart = true;
}
// From a reply handler: the next one follows by itself.
inline void chain(std::string_view code) {
    gConnectType = code;
    gNetProcessStartAgain = true;
}

void NetProcess(float elapsed);              // the frame dispatcher's call, once per pass
// Checks the reply in NetF::gNetReceiveStr and hands it on. An error of the transport is a reply that failed.
void ReceiveProcess(std::string_view lConnectType, int lErrorNo);
void ConnectionRetry();                      // every screen's CheckMsgBoxResult step begins with it
void reset();                                // the entry scene's start: nothing runs or waits

// The numbers that state-changing requests carry, 1 to 998: a request whose outcome is unknown is sent again with the
// same one, so that the server books it once.
inline int gTranNo = 0, gTranRetry = 0;      // the number, and how often it was sent again without asking
inline bool gTranReset = true;               // the next getNewTranNo() draws another
void getNewTranNo();

// What proves that a reply answers the request under way.
inline std::string gConnectCheckKey, gConnectTime;

// The daily maintenance, as date strings of the device's clock; "" for none.
inline std::string gServerBackupStartTime, gServerBackupEndTime;

// Asks whether to send the transaction again. The server may have booked it, so its number stays unless the answer is
// no.
void askToRetry();

// Treats a status that means the same for every transaction; what follows it stands in PubF::gArr. False when that is
// damaged. The title screen has a form of its own for system errors.
bool CheckStandardError(std::string_view status, bool loginScreen = false);

}  // namespace NetProcessF
