// The code table: every transaction of the game, family by family.
#include "net/transaction.h"

#include <algorithm>

namespace NetProcessF {

extern const Family accountTransactions;      // login, recovery, social account
extern const Family regionTransactions;       // regions, the tables of a region's races, and its Lumars
extern const Family balanceTransactions;      // exchanges, stable space, fragments
extern const Family eventTransactions;        // missions, events, banners, the daily gift
extern const Family shopTransactions;         // P
extern const Family messageTransactions;      // M, MSG, G: mail, chat and its rooms, gifts
extern const Family profileTransactions;      // password, portrait
extern const Family friendTransactions;       // F
extern const Family syndicateTransactions;    // N
extern const Family recordTransactions;       // D, R: rankings, race events
extern const Family recruitmentTransactions;  // B: new Lumars, by tickets or fragments
extern const Family stableTransactions;       // H: advancement, decomposition, outfits
extern const Family ranchTransactions;        // B, C: ranch
extern const Family legendTransactions;       // C05, H10
extern const Family equipmentTransactions;    // I
extern const Family breedingTransactions;     // B, C, H: stud farm, foals, pedigrees
extern const Family careTransactions;         // H: training and care of the Lumars
extern const Family entryTransactions;        // R: entries, weather of the races to come
extern const Family cardTransactions;         // R: race cards, strategy, start
extern const Family resultTransactions;       // R: results; U29: trophies
extern const Family storyTransactions;        // W, H14, H19: the story
extern const Family betTransactions;          // E
extern const Family specialRaceTransactions;  // R: medals races, international races, horse king

std::span<const Family* const> families() {
    static constexpr const Family* all[] = {
        &accountTransactions,     &regionTransactions,  &balanceTransactions, &eventTransactions,
        &shopTransactions,        &messageTransactions, &profileTransactions, &friendTransactions,
        &syndicateTransactions,   &recordTransactions,  &recruitmentTransactions, &stableTransactions,
        &breedingTransactions,    &legendTransactions,  &equipmentTransactions,
        &ranchTransactions,       &careTransactions,    &entryTransactions,   &cardTransactions,
        &resultTransactions,      &storyTransactions,   &betTransactions,     &specialRaceTransactions,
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
