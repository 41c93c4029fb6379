// How a transaction is described: a row of its family. A family's file holds all that is its own: the payloads and results,
// private to it, the refusals, and the rows that put them together. What all have in common, the driver does.
#pragma once
#include "net/servers.h"
#include "state/records.h"

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

namespace NetProcessF {

enum class Number {
    None,      // reads: when the connection fails, the player is asked at once
    Carried,   // the request carries the transaction number
    Resent     // and is sent again by itself, twice at most, with the same number
};

// How the player hears of a refusal or another status that isn't a success.
enum class Notices {
    Shown,
    TitleForm,   // system errors in the form of the title screen, except in the hub
    InHub        // only while the hub is on show
};

// A value that a refusal corrects.
struct Value {
    int* number = nullptr;
    std::int64_t* big = nullptr;
    std::string* text = nullptr;
    constexpr Value(int* target) : number(target) {}
    constexpr Value(std::int64_t* target) : big(target) {}
    constexpr Value(std::string* target) : text(target) {}
};

// A refusal. Every row that names its reason applies, in order; a reason without one changes nothing.
struct Refusal {
    std::string_view reasons;                   // "3", "1,2,10-21", "45-" from there on, "*" whichever
    std::string_view key = {};                  // of the notice; # stands for the reason
    std::initializer_list<Value> brings = {};   // fields 1 on; what the reply leaves out stays as it was
    void (*then)() = nullptr;
};

// The parts of a transaction that are its own. Replies are read from PubF::gArr, the fields behind the status.
using Payload = void(PubF::RecordWriter& own);   // writes the request's own fields
using Result = bool();                           // a success; false, with nothing written, when the fields don't fit
// After any reply but one that leads to sending again, which the player may have to decide first. "C": it failed.
using Ending = void(std::string_view status);

struct Transaction {
    std::string_view code;
    Server server;
    Number number;
    // The payload between the code and the check key, a letter a field: f filler, v client version, l language, d
    // device type, u user id, p password, k login code, n transaction number, * the next one of its own fields, + all
    // of them that are left. "c" stands for check key and request time where they aren't the last.
    std::string_view layout;
    Payload* payload = nullptr;
    Result* result = nullptr;
    std::span<const Refusal> refusals = {};
    Ending* ending = nullptr;
    Notices notices = Notices::Shown;
};

// The transactions of one file, X_transactions.cpp. The game lists the families (game/transaction_list.cpp).
struct Family {
    std::span<const Transaction> rows;
    template <std::size_t Count>
    consteval Family(const Transaction (&table)[Count]) : rows(table) {
        for (const Transaction& row : rows) {
            const bool carries = row.layout.find('n') != row.layout.npos;
            if (row.layout.empty()) throw "a transaction without a layout";
            if (carries != (row.number != Number::None)) throw "the number and the layout differ";
        }
    }
};
std::span<const Family* const> families();
const Transaction* findTransaction(std::string_view code);   // null for an unknown code

// The row whose payload, result, refusal or ending runs: for those that serve several.
inline const Transaction* gServed = nullptr;

}  // namespace NetProcessF
