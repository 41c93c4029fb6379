// The code table: every transaction of the game.
#include "net/transaction.h"

#include "engine/clock.h"
#include "engine/settings.h"
#include "net/transactions/transactions.h"

#include <algorithm>
#include <cstdio>

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr Transaction table[] = {
    // Account.
    {"U01", System, None, "fvl*up*d**", UserLogin, Result_UserLogin, Refused_UserLogin, Ended_UserLogin, true},
    {"U02", System, None, "ffvldf***", UserRecover, Result_UserRecover, Refused_UserRecover},
    {"U03", Game, Resent, "fvldufpk**n", UserChangePassword, Result_UserChangePassword, Refused_UserChangePassword},
    {"U04", Game, Resent, "fvldu*pkn", UserRecoverActionPoint, Result_UserRecoverActionPoint,
     Refused_UserRecoverActionPoint},
    {"U06", Game, Resent, "fvldupk**n", UserCoinToItem, Result_UserCoinToItem, Refused_UserCoinToItem},
    {"U09", Record, None, "vldu**", UserAllEvents, Result_UserAllEvents, nullptr, Ended_UserAllEvents},
    {"U13", Game, Resent, "fvldupk*n", UserGetEventsGift, Result_UserGetEventsGift, Refused_UserGetEventsGift},
    {"U14", Game, Resent, "fvldufpk*n", UserFacebookLogin, Result_UserFacebookLogin, Refused_UserFacebookLogin},
    {"U15", Game, Resent, "fvldupkfn", nullptr, Result_UserFacebookLogout},
    {"U17", Game, None, "fvlupk*d", UserChangeRegion, Result_UserChangeRegion, nullptr, nullptr, true},
    {"U18", Game, Resent, "fvldupk*n", UserOpenRegion, Result_UserOpenRegion},
    {"U19", Record, None, "vld", nullptr, Result_UserRoomList},
    {"U20", Care, Resent, "vldupk*n", UserChangeRoom, Result_UserChangeRoom},
    {"U21", Game, Resent, "vldupk**n", UserDailyGift, Result_UserDailyGift, Refused_UserDailyGift},
    {"U22", Game, None, "vldu", nullptr, Result_UserEventsValue},
    {"U23", Game, Resent, "vldupk***n", UserGoldTransfer, Result_UserGoldTransfer, Refused_UserGoldTransfer},
    {"U24", Game, Resent, "vldupk*n", UserCoinToCredits, Result_UserCoinToCredits, Refused_UserCoinToCredits},
    {"U25", Game, Resent, "vldupk*n", UserChangeServerLocal, Result_UserChangeServerLocal},
    {"U26", Game, Resent, "vldupkn", nullptr, Result_UserUpdateGirlPoint, Refused_UserUpdateGirlPoint},
    {"U27", Game, Resent, "vfldupkn", nullptr, Result_UserAdvToCoin, Refused_UserAdvToCoin},
    {"U28", Game, Resent, "fvldu**pkn", UserExchangeItem, Result_UserExchangeItem},
    {"U29", Game, Resent, "vldupkn", nullptr, Result_UserFullWin},
    {"U30", Game, Resent, "vldupk**n", UserHorsePart, Result_UserHorsePart, Refused_UserHorsePart},
    // Races and bets.
    {"E01", Race, Resent},
    {"E02", Race, Resent},
    {"R01", Race, Resent},
    {"R02", Race, Carried},
    {"R03", Race, None},
    {"R04", Race, Resent},
    {"R05", Race, Resent},
    {"R05S", Race, Resent},
    {"R06", Record, None},
    {"R07", Race, Resent},
    {"R08", Race, Resent},
    {"R09", Record, None, "vfl*dk", RaceList, Result_RaceList},
    {"R10", Record, None},
    {"R11", Race, Resent},
    {"R12", Race, Resent},
    {"R13", Race, Resent},
    {"R14", Record, None},
    {"R15", Race, Resent},
    {"R16", Race, Resent},
    {"R17", Race, Carried},
    {"W02", Race, Resent},
    // Ranch, breeding and care of the Lumars.
    {"B01", Record, None},
    {"B02", Recruit, Resent},
    {"B03", Ranch, Resent},
    {"B04", Ranch, Resent},
    {"B08", Ranch, Resent},
    {"B09", Ranch, Resent},
    {"B11", Ranch, Resent},
    {"B12", Ranch, None},
    {"B14", Ranch, Resent},
    {"B16", Ranch, Resent},
    {"B17", Ranch, Resent},
    {"B18", Ranch, Resent},
    {"B19", Game, Resent},
    {"C01", Ranch, None},
    {"C02", Ranch, None},
    {"C03", Ranch, None},
    {"C04", Ranch, Resent},
    {"C05", Ranch, None},
    {"C06", Ranch, Resent},
    {"C07", Ranch, Resent},
    {"C08", Ranch, Resent},
    {"C09", Ranch, Resent},
    {"G01", Game, None},
    {"G02", Game, Resent},
    {"H01", Game, None, "vldupkf**", HorseInfo, Result_HorseInfo},
    {"H02", Training, Resent},
    {"H03", Care, Resent},
    {"H04", Care, Resent},
    {"H06", Care, None},
    {"H07", Care, Resent},
    {"H08", Care, Resent},
    {"H09", Care, Resent},
    {"H10", Care, Resent},
    {"H11", Care, Resent},
    {"H12", Care, Resent},
    {"H13", Care, Resent},
    {"H14", Care, Resent},
    {"H15", Care, Resent},
    {"H16", Care, Resent},
    {"H17", Care, Resent},
    {"H18", Care, Resent},
    {"H19", Care, Resent},
    {"I01", Game, Resent},
    {"I02", Game, Resent},
    // Shop lists.
    {"P05", Record, None},
    {"P06", Shop, None},
    {"P07", Shop, Resent},
    // Records.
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
    // Friends, mail, chat and syndicates.
    {"F01", Group, None},
    {"F03", Group, Resent},
    {"F04", Group, None},
    {"F05", Group, Resent},
    {"F06", Group, Resent},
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
    {"N01", Group, None},
    {"N02", Group, Resent},
    {"N03", Group, Resent},
    {"N04", Group, None},
    {"N05", Group, Resent},
    {"N06", Group, Resent},
    {"N07", Group, Resent},
    {"N08", Group, None},
    {"N10", Group, Resent},
    {"N11", Group, Resent},
    {"N12", Group, Resent},
    {"N13", Group, Resent},
    {"N14", Group, None},
    {"N15", Group, Resent},
    {"N16", Group, None},
    {"N17", Group, Resent},
    {"N18", Group, None},
    {"N19", Group, Resent},
    {"N21", Group, Resent},
    {"N22", Group, None},
    {"N23", Group, Resent},
};

// A request carries the number exactly where its row says so.
static_assert(std::ranges::all_of(table, [](const Transaction& row) {
    return row.layout.empty() || (row.layout.find('n') != row.layout.npos) == (row.number != None);
}));

int randomPort(int first, int last) {
    first = std::clamp(first, 0, 65535);
    return first + engine::randomBelow(std::clamp(last, first, 65535) - first + 1);
}

Address systemServer() {
    int first = 2000, last = 2009;
    const std::string ports = engine::setting("system_ports", "2000-2009");
    if (std::sscanf(ports.c_str(), "%d-%d", &first, &last) == 1) last = first;
    return {engine::setting("system_host", "127.0.0.1"), randomPort(first, last)};
}

}  // namespace

const Transaction* findTransaction(std::string_view code) {
    const auto row = std::ranges::find(table, code, &Transaction::code);
    return row == std::end(table) ? nullptr : row;
}

Address addressOf(Server server) {
    switch (server) {
        case System: return systemServer();
        case Game: return {gServerIP, gServerCurPort};
        case Race: return {gServerIP, gRaceCurPort};
        case Ranch: return {gServerIP, gRanchCurPort};
        case Recruit: return {gServerIP, gBuyHorseCurPort};
        case Care: return {gServerIP, gOtherCurPort};
        case Training: return {gServerIP, gTrainingCurPort};
        case Group: return {gServerIP, gGroupCurPort};
        case Rank: return {gServerIP, gRecordCurPort};
        case Shop: return {gServerIP, gPaymentCurPort = randomPort(gPaymentStartPort, gPaymentEndPort)};
        case Record: return {gRecordIP, gRecordCurPort};
        case Message: return {gMSGIP, gMSGCurPort};
    }
    return {};
}

}  // namespace NetProcessF
