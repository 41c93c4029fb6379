// The transactions that the server serves: what each request must hold, where it is answered and how.
//
// Each family has a file in answers/ with its routines and, at its end, its rows. To add one, declare it here and name
// it in answers.cpp.
#pragma once
#include "request.h"
#include "wire.h"
#include "world/world.h"

#include <ctime>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// Where the client finds the other families, told by the login.
struct Addresses {
    std::string host = "127.0.0.1";
    int port[ports]{};                 // one a family; the system server's range is the settings' affair
};

struct Context {
    World& world;
    const Addresses& addresses;
    std::time_t now;                   // the server's clock
    bool numbered = false;             // rows of rankings tell the places of their fields, from 1 on
    // An answer that changes nothing may take long: when it may not go on it gives up and says so. What it has counted is
    // kept, and the request is answered anew once others have had their turn.
    std::function<bool()> mayGoOn = [] { return true; };
    bool unfinished = false;
};

// An answer's data, its status first: "" for success.
using Answer = Record (*)(Context&, const Request&, Account&);

struct Transaction {
    std::string_view code;
    Port port;
    Answer answer;
    std::vector<Field> fields;         // between the code and the check key

    // The layout has a letter for each field: f filler, v version, l language, d device type, u user id, p password,
    // k login code, n transaction number, r the next of the transaction's own, R all that are left of them.
    // Check key and request time come last, but where x and y stand for them.
    Transaction(std::string_view code, Port port, Answer answer, std::string_view layout,
                const std::vector<Field>& own = {});
};
using Family = std::vector<Transaction>;
extern const Family accountAnswers, balanceAnswers, missionAnswers, raceAnswers, specialRaceAnswers, recordAnswers,
    recruitmentAnswers, advancementAnswers, breedingAnswers, ranchAnswers, shopAnswers, stableAnswers, storyAnswers,
    trainingAnswers, messageAnswers, friendAnswers, syndicateAnswers;

std::span<const Family* const> families();
const Transaction* findTransaction(std::string_view code);

// The whole way from a checked request to its answer: who asks, whether it was asked before, then the transaction.
Record answer(Context& context, const Transaction& transaction, const Request& request, std::string& violation);

// What the rows and routines of the families are written with.
constexpr Field parameter(std::string_view name, std::int64_t min, std::int64_t max) {
    return {Field::Number, name, min, max};
}
constexpr Field plain(std::string_view name, std::int64_t longest) { return {Field::Text, name, 0, longest}; }
constexpr Field written(std::string_view name, std::int64_t longest) { return {Field::Written, name, 0, longest}; }

inline constexpr std::int64_t largest = 1'000'000'000'000;   // id or amount

// A Lumar or a foal; where 0 is allowed it means none.
constexpr Field idField(std::string_view name, std::int64_t least = 1) { return parameter(name, least, largest * 1000); }
inline constexpr Field lumarId = idField("Lumar");

inline Record success() { return Record().add(""); }
inline Record refusal(int reason) { return Record().add("E", reason); }
inline constexpr int nothingKept = 9;                        // why a login or recovery is refused on a full disk
Record tooLittle(const Account& account, Balance kind);      // of this balance
inline Record unknownLumar() { return Record().add("H2"); }  // not the account's: the game loads its stable anew

}  // namespace server
