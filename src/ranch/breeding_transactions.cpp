// Breeding: the stud farm, its foals and pedigrees, and the Lumars who leave the stable for it.
#include "net/reply.h"
#include "ranch/breeding.h"

namespace NetProcessF {

int ChangeBornHorseInfo(int lNo, int lAdd, int lArrayID) {
    if (lAdd || lArrayID > 0) BreedF::readFoalRecord(PubF::gArr, lNo, lAdd ? 0 : lArrayID);
    return lNo + BreedF::foalRecordFields;
}

namespace {

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"B12", Ranch, None},
    {"B14", Ranch, Resent},
    {"B16", Ranch, Resent},
    {"C03", Ranch, None},
    {"C04", Ranch, Resent},
    {"C06", Ranch, Resent},
    {"C07", Ranch, Resent},
    {"C08", Ranch, Resent},
    {"C09", Ranch, Resent},
    {"H03", Care, Resent},
    {"H04", Care, Resent},
    {"H07", Care, Resent},
};

}  // namespace

extern constinit const Family breedingTransactions{rows};

}  // namespace NetProcessF
