// The families of transactions. A family's file holds all that is its own: the payloads and results, private to it, the
// refusals, and the rows that put them together. To add a transaction, complete its row there.
#pragma once
#include "net/process.h"
#include "net/reply.h"
#include "net/transaction.h"

namespace NetProcessF {

extern const Family accountTransactions;      // login, recovery, passwords, social account
extern const Family regionTransactions;       // regions, rooms; the tables of a region's races, and its Lumars
extern const Family balanceTransactions;      // exchanges, portrait points, trophies, fragments
extern const Family eventTransactions;        // missions, events, banners, the daily gift
extern const Family careTransactions;         // H, I: training and care of the Lumars
extern const Family stableTransactions;       // H: advancement, decomposition, outfits
extern const Family raceTransactions;         // R, W, E: entries, cards, races, results, bets; H14, H19: the story
extern const Family ranchTransactions;        // B, C: recruitment, ranch, breeding, legends
extern const Family shopTransactions;         // P
extern const Family recordTransactions;       // D
extern const Family messageTransactions;      // M, MSG, G: mail, chat, gifts
extern const Family friendTransactions;       // F
extern const Family syndicateTransactions;    // N

}  // namespace NetProcessF
