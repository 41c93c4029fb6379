// Medals races, international races and the horse king.
#include "net/reply.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"R07", Race, Resent},
    {"R08", Race, Resent},
    {"R11", Race, Resent},
    {"R12", Race, Resent},
    {"R13", Race, Resent},
    {"R14", Record, None},
    {"R15", Race, Resent},
    {"R16", Race, Resent},
    {"R17", Race, Carried},
};

}  // namespace

extern constinit const Family specialRaceTransactions{rows};

}  // namespace NetProcessF
