// The ranch, breeding and the legends.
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
    {"B03", Ranch, Resent},
    {"B04", Ranch, Resent},
    {"B08", Ranch, Resent},
    {"B09", Ranch, Resent},
    {"B12", Ranch, None},
    {"B14", Ranch, Resent},
    {"B16", Ranch, Resent},
    {"B17", Ranch, Resent},
    {"B18", Ranch, Resent},
    {"C01", Ranch, None},
    {"C02", Ranch, None},
    {"C03", Ranch, None},
    {"C04", Ranch, Resent},
    {"C05", Ranch, None},
    {"C06", Ranch, Resent},
    {"C07", Ranch, Resent},
    {"C08", Ranch, Resent},
    {"C09", Ranch, Resent},
};

}  // namespace

extern constinit const Family ranchTransactions{rows};

}  // namespace NetProcessF
