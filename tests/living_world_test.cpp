// The world goes on by itself: a week of the player's races, trainings and purchases against the local server, and what
// that server keeps, drops and makes of the time in between.
#include "app/panels.h"
#include "app/requests.h"
#include "hub/training.h"
#include "in_hub.h"
#include "race/programme/entry.h"
#include "race/programme/programme.h"
#include "race/programme/timetable.h"
#include "race/screens/race_list.h"
#include "race/screens/race_result.h"
#include "race/screens/race_rows.h"
#include "state/account.h"
#include "state/rules.h"
#include "world/rankings.h"
#include "world/world.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <map>

using namespace PubF;

namespace {

struct AWeek : InHub {
    int races = 0, trainings = 0, purchases = 0;

    // Raises it as a screen does; what the reply opens is closed at once. False when it was refused.
    bool ask(const char* code, bool (*granted)() = [] { return true; }) {
        EXPECT_TRUE(run(code)) << code;
        const bool done = granted();
        ClearSystemProcess();
        return done;
    }

    // A race whose entries are open, of a kind that suits her.
    bool findRace(int row) {
        const int best = gHORTopDistance[row], stars = gHORGrade[row];
        constexpr int from[] = {0, 1000, 1600, 2000, 2400}, to[] = {0, 1400, 1800, 2200, 3200};
        if (best < 1 || best > 4) return false;
        for (int ahead = 2; ahead < 30; ++ahead) {
            const auto race = RaceListF::getRaceCount(ahead, true);
            const int metres = RaceF::gRaceDistance[race.group][race.race], kind = RaceF::gRaceClass[race.group][race.race];
            if (metres < from[best] || metres > to[best] || RaceF::gRaceInt[race.group][race.race] == 1) continue;
            if (kind != (stars < 6 ? 6 : stars < 8 ? 7 : 8) || RaceF::CheckUserRegister(race.count, race.race)) continue;
            RaceListF::gSelectRaceCount = race.count;
            RaceListF::gSelectRaceGroup = race.group;
            RaceListF::gSelectRaceNo = race.race;
            return true;
        }
        return false;
    }

    void anHour() {
        for (int row = 1; row < gHORID.size(); ++row) {
            MainScrF::gSelectHorseNo = row;
            if (gHORRegisterRaceNo[row] > 0) {
                RaceResultF::gResultgetRaceCard = 0;
                MainScrF::gResult_Count = gHORRegisterRaceCount[row];
                MainScrF::gResult_RacNo = gHORRegisterRaceNo[row];
                races += ask("R04", [] { return gHORRegisterRaceNo[MainScrF::gSelectHorseNo] == 0; });
                continue;
            }
            if (gCredits > 500 && CheckNoofTrain(gHORTrainList[row]) >= 4) {
                MainScrF::gSelectTrainNo = 1;
                MainScrF::gNoofTrain = 4;
                trainings += ask("H02");
            }
            if (getCurActionPoint() >= 5 && findRace(row)) ask("R01");
        }
        MsgBoxF::gGetCreditsType = 2;
        purchases += gCoin >= 10 && ask("U24");
        ASSERT_FALSE(HasFailure());
    }

    // Each booking goes on from the one before, and the last one is what the account holds.
    void expectTrueLedger() {
        std::map<std::string, std::int64_t> balance;
        std::istringstream lines(server.command("ledger"));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string what, account, kind, is;
            std::int64_t amount = 0, after = 0;
            words >> what >> account >> kind >> amount >> is >> after;
            if (what != "ledger" || account != std::to_string(gUserID)) continue;
            const auto before = balance.find(kind);
            EXPECT_TRUE(before == balance.end() || before->second + amount == after) << line;
            balance[kind] = after;
        }
        EXPECT_EQ(balance["credits"], gCredits);
        EXPECT_EQ(balance["coin"], gCoin);
    }
};

TEST_F(AWeek, LeavesEveryBalanceTrue) {
    ASSERT_TRUE(tap("Lang/btn_racecourse_eng"));             // where nothing is asked for by itself
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    game->setFrameRate(600);                                 // an answer is taken at once
    const auto begin = std::chrono::steady_clock::now();
    for (int hour = 0; hour < 2 * 24; ++hour) {
        anHour();
        if (HasFailure()) return;
        passTime(3600);
    }
    std::printf("%d races, %d trainings, %d purchases in %.1f s\n", races, trainings, purchases,
                std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    expectTrueLedger();
    game->setFrameRate(60);
    openAgain();                                             // items won come with the result's screen, or with the login
    matchesLedger();
}

}  // namespace
