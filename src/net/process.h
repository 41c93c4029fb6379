// The transaction driver: one request and its reply at a time. Whoever needs the server leaves the request's parameters
// in the fields that its payload reads, and raises the code.
#pragma once
#include "state/waiting.h"

#include <string>
#include <string_view>

namespace NetProcessF {

inline std::string gConnectType;             // the code of the transaction that runs, while gNetProcessStart

inline constexpr int usualDelay = 300;       // ms before the spinner shows

// Nothing raised is lost: while a transaction runs, in its handler or under the retry question, the next one waits its
// turn, and the screens stay busy until the last has ended. A request is built when its turn comes, from the fields as
// they are then, so a code waits only once.
void raise(std::string_view code, int spinnerDelay = usualDelay);
void chain(std::string_view code);           // the same, before all that was raised: what belongs to the reply at hand
// For what the game wants by itself: where the servers are away it ends without a word, with all that it has chained.
// Whoever raises it tries again later.
void raiseUnasked(std::string_view code);

// For what the player doesn't wait for, and only to read something: it holds no touch, tells of no failure, and ends
// unanswered as soon as anything is raised. Nothing happens while something else runs.
void raiseInBackground(std::string_view code);
inline bool gInBackground = false;           // one of these runs; gNetProcessStart is false then

void NetProcess(float elapsed);              // the frame dispatcher's call, once per pass
// Checks the reply in NetF::gNetReceiveStr and hands it on. An error of the transport is a reply that failed.
void ReceiveProcess(std::string_view lConnectType, int lErrorNo);
void reset();                                // the entry scene's start: nothing runs or waits

// The numbers that state-changing requests carry, 1 to 998. While nobody knows whether the server has booked a request,
// the same one with the same fields goes out with the same number, so that it is booked once. They are counted, not
// drawn: one that came again soon would pass for a request sent twice.
inline int gTranNo = 0, gTranRetry = 0;      // the number, and how often it was sent again without asking
inline bool gTranReset = true;               // the next getNewTranNo() takes another
void getNewTranNo();

// What proves that a reply answers the request under way.
inline std::string gConnectCheckKey, gConnectTime;

// The daily maintenance, as date strings of the device's clock; "" for none.
inline std::string gServerBackupStartTime, gServerBackupEndTime;

inline bool gConnectRetry = false;           // the player is asked whether to send the transaction again
void askToRetry();

// The server may have booked what the game doesn't know of, such as a request that the player has given up. The hub
// asks for all of it anew (hub/polling.cpp), which ends with caughtUp(). What that doesn't bring is asked for when it is
// next opened: expireLists() sees to it, where all topics are known (game/reset.cpp).
inline bool gOutOfDate = false;
void caughtUp();
void expireLists();
inline bool gServersAway = false;            // nobody has answered the last request, or they are under maintenance

// Treats a status that means the same for every transaction; what follows it stands in PubF::gArr. False when that is
// damaged. The title screen has a form of its own for system errors.
bool CheckStandardError(std::string_view status, bool loginScreen = false);

}  // namespace NetProcessF
