// Lists of the shop.
#include "net/transactions/transactions.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"P05", Record, None},
    {"P06", Shop, None},
    {"P07", Shop, Resent},
};

}  // namespace

constinit const Family shopTransactions{rows};

}  // namespace NetProcessF
