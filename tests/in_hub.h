// A player who has just come to the hub, against a local server of the test's own.
#pragma once
#include "engine/clock.h"
#include "engine/log.h"
#include "race/programme/timetable.h"
#include "road.h"
#include "state/dates.h"
#include "state/frame.h"

#include <sstream>
#include <vector>

struct InHub : Road {
    std::int64_t clockAhead = 0;

    InHub() {
        startAsNewPlayer("Anna Lee");
        arrive();
        requests();
    }

    void openAgain() {
        openTitle();
        game->tap("Lang/btn_start_eng");
        arrive();
    }
    void arrive() {
        ASSERT_TRUE(game->waitForScene("MainScr"));
        idle();
    }
    // Nothing runs, loads or covers the screen.
    bool idle(int ms = 30000) {
        return game->waitFor(
            [] { return !NetProcessF::gNetProcessStart && !LoadingBoxF::gShowLoadingBox && !PubF::gSystemProcessing; },
            ms);
    }
    // Waits for a control to show and takes it, as a player would.
    testing::AssertionResult tap(std::string_view what, int ms = 10000) {
        if (!game->waitFor([&] { return game->shows(what); }, ms)) {
            return testing::AssertionFailure() << "there is no " << what << " in " << engine::sceneName() << "\n"
                                               << game->list();
        }
        game->wait(100);
        game->tap(what);
        return testing::AssertionSuccess();
    }

    // The codes sent since the last call, in order.
    std::vector<std::string> codes() {
        std::istringstream lines(server.command("requests"));
        std::vector<std::string> list;
        for (std::string line; std::getline(lines, line);) list.push_back(line.substr(0, line.find(' ')));
        return list;
    }
    std::string requests() { return server.command("requests"); }

    // Both clocks go on; the client learns of it as from a reply.
    void passTime(std::int64_t seconds) {
        clockAhead += seconds;
        server.command("clock " + std::to_string(clockAhead));
        NetProcessF::gServerDiffSec += seconds;
        RaceF::gLastGetRaceNoDate = 0;
        RaceF::getCurRaceInfo();
        game->frames(2);
    }
};
