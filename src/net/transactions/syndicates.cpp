// Syndicates.
#include "net/transactions/transactions.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"N01", Group, None},
    {"N02", Group, Resent},
    {"N03", Group, Resent},
    {"N04", Group, None},
    {"N05", Group, Resent},
    {"N06", Group, Resent},
    {"N07", Group, Resent},
    {"N08", Group, None},
    {"N10", Group, Resent},
    {"N11", Group, Resent},
    {"N12", Group, Resent},
    {"N13", Group, Resent},
    {"N14", Group, None},
    {"N15", Group, Resent},
    {"N16", Group, None},
    {"N17", Group, Resent},
    {"N18", Group, None},
    {"N19", Group, Resent},
    {"N21", Group, Resent},
    {"N22", Group, None},
    {"N23", Group, Resent},
};

}  // namespace

constinit const Family syndicateTransactions{rows};

}  // namespace NetProcessF
