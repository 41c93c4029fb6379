// How a transaction is described: a row of the code table. What all have in common, the table and the driver do.
#pragma once
#include "net/servers.h"
#include "state/records.h"

#include <string_view>

namespace NetProcessF {

enum class Number {
    None,      // reads: when the connection fails, the player is asked at once
    Carried,   // the request carries the transaction number
    Resent     // and is sent again by itself, twice at most, with the same number
};

// The parts of a transaction that are its own. Replies are read from PubF::gArr, the fields behind the status.
using Payload = void(PubF::RecordWriter& own);   // writes the request's own fields
using Result = bool();                           // a success; false, with nothing written, when the fields don't fit
using Refusal = void(int reason);                // a refusal; its details follow in field 1 on
using Ending = void(std::string_view status);    // after any reply but one that leads to sending again; "C": it failed

struct Transaction {
    std::string_view code;
    Server server;
    Number number;
    // The payload between the code and the check key, a letter a field: f filler, v client version, l language, d
    // device type, u user id, p password, k login code, n transaction number, * the next one of its own fields. "c"
    // stands for check key and request time where they aren't the last. Empty: the game can't send this transaction,
    // and raising it does nothing.
    std::string_view layout = {};
    Payload* payload = nullptr;
    Result* result = nullptr;
    Refusal* refusal = nullptr;
    Ending* ending = nullptr;
    bool loginScreen = false;   // system errors in the form of the title screen
};

const Transaction* findTransaction(std::string_view code);   // null for an unknown code

}  // namespace NetProcessF
