// Rankings.
#include "net/transactions/transactions.h"

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"D02", Record, None},
    {"D02H", Record, None},
    {"D03", Record, None},
    {"D03H", Record, None},
    {"D06", Record, None},
    {"D06P", Record, None},
    {"D07", Record, None},
    {"D08", Record, None},
    {"D09", Record, None},
    {"D09H", Record, None},
    {"D11", Record, None},
    {"D11P", Record, None},
    {"D12", Record, None},
    {"D12H", Record, None},
    {"D13", Record, None},
    {"D13H", Record, None},
    {"D15", Record, None},
    {"D15H", Record, None},
    {"D16", Record, None},
    {"D16H", Record, None},
    {"D17", Record, None},
    {"D18", Record, None},
    {"D18P", Record, None},
    {"D19", Record, None},
    {"D20", Record, None},
    {"D21", Record, None},
    {"D24", Record, None},
    {"D24H", Record, None},
    {"D25", Record, None},
    {"D33", Recruit, None},
    {"D34", Record, None},
    {"D34H", Record, None},
    {"D35", Record, None},
    {"D35H", Record, None},
    {"D36", Record, None},
    {"D36H", Record, None},
    {"D51", Rank, None},
    {"D52", Rank, None},
    {"D53", Record, None},
    {"D54", Record, None},
    {"D55", Record, None},
    {"D55H", Record, None},
    {"D56", Record, None},
    {"D56H", Record, None},
    {"D57", Record, None},
    {"D57H", Record, None},
    {"D58", Record, None},
    {"D58H", Record, None},
    {"D59", Record, None},
    {"D59H", Record, None},
    {"D60", Record, None},
    {"D60H", Record, None},
};

}  // namespace

constinit const Family recordTransactions{rows};

}  // namespace NetProcessF
