// The code table: every transaction of the game, family by family.
#include "net/transactions/transactions.h"

#include <algorithm>

namespace NetProcessF {

std::span<const Family* const> families() {
    static constexpr const Family* all[] = {
        &accountTransactions, &regionTransactions, &balanceTransactions,   &eventTransactions,  &careTransactions,
        &stableTransactions,  &raceTransactions,   &ranchTransactions,     &shopTransactions,   &recordTransactions,
        &messageTransactions, &friendTransactions, &syndicateTransactions,
    };
    return all;
}

const Transaction* findTransaction(std::string_view code) {
    for (const Family* family : families()) {
        const auto row = std::ranges::find(family->rows, code, &Transaction::code);
        if (row != family->rows.end()) return &*row;
    }
    return nullptr;
}

}  // namespace NetProcessF
