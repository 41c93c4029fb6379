// The transactions that the server serves: what each request must hold, where it is answered and how.
#pragma once
#include "request.h"
#include "wire.h"

#include <ctime>
#include <string>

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
};

// An answer's data, its status first: "" for success.
using Answer = Record (*)(Context&, const Request&, Account&);

struct Transaction {
    std::string_view code;
    Port port;
    Answer answer;
    std::vector<Field> fields;         // between the code and the check key
};
const Transaction* findTransaction(std::string_view code);

// The whole way from a checked request to its answer: who asks, whether it was asked before, then the transaction.
Record answer(Context& context, const Transaction& transaction, const Request& request, std::string& violation);

}  // namespace server
