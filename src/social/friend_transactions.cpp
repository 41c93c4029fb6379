// Friends.
#include "net/reply.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"F01", Group, None},
    {"F03", Group, Resent},
    {"F04", Group, None},
    {"F05", Group, Resent},
    {"F06", Group, Resent},
};

}  // namespace

extern constinit const Family friendTransactions{rows};

}  // namespace NetProcessF
