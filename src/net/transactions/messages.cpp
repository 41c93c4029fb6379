// Mail, chat and gifts.
#include "net/transactions/transactions.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"G01", Game, None},
    {"G02", Game, Resent},
    {"M01", Care, None},
    {"M02", Care, None},
    {"M03", Care, None},
    {"MSG1", Message, None},
    {"MSG2", Message, None},
    {"MSG3", Message, None},
    {"MSG6", Message, None},
    {"MSG7", Message, None},
    {"MSG8", Message, None},
    {"MSG9", Message, None},
};

}  // namespace

constinit const Family messageTransactions{rows};

}  // namespace NetProcessF
