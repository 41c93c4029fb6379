// The ranch and the legends.
#include "net/reply.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"B03", Ranch, Resent},
    {"B04", Ranch, Resent},
    {"B08", Ranch, Resent},
    {"B09", Ranch, Resent},
    {"B17", Ranch, Resent},
    {"B18", Ranch, Resent},
    {"C01", Ranch, None},
    {"C02", Ranch, None},
    {"C05", Ranch, None},
    {"H10", Care, Resent},
};

}  // namespace

extern constinit const Family ranchTransactions{rows};

}  // namespace NetProcessF
