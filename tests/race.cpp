// Runs one race without a window and prints it: race CARD.txt MARKERS.txt [--draws]
//
// After every 50th step it prints where the runners are, and at the end the result. --draws counts the numbers drawn.
#include "race_card.h"

#include <cstdio>
#include <cstring>

using namespace RunV;

namespace {

int fail(const std::string& reason) {
    std::fprintf(stderr, "race: %s\n", reason.c_str());
    return 1;
}

}  // namespace

int main(int count, char** arguments) {
    const bool draws = count == 4 && std::strcmp(arguments[3], "--draws") == 0;
    if (count != 3 && !draws) return fail("usage: race CARD.txt MARKERS.txt [--draws]");
    std::ifstream file(arguments[1]);
    if (!file) return fail(std::string("can't read ") + arguments[1]);
    const std::string markers = readFile(arguments[2]);
    if (markers.empty()) return fail(std::string("can't read ") + arguments[2]);
    RaceCard card;
    if (const std::string fault = card.read(file); !fault.empty()) return fail(fault);
    if (const std::string fault = card.start(markers); !fault.empty()) return fail(fault);

    const auto print = [](const char* part, std::int64_t number) {
        std::printf("draws %s %lld\n", part, (long long)number);
    };
    if (draws) {
        print("steering-starts", MainF::gStartDraws.steeringStarts);
        print("margin-leads", MainF::gStartDraws.marginLeads);
        print("runner-set-up", MainF::gStartDraws.runnerSetUp);
        print("ready-poses", MainF::gStartDraws.readyPoses);
    }
    const std::int64_t before = PubF::gRndSeed.drawn();
    gRacStatus = statusRunning;
    for (int printed = 0; gRacStatus == statusRunning;) {
        MainF::runRaceStep();
        if (MainF::gRaceSteps % 50 != 0 || MainF::gRaceSteps == printed) continue;
        printed = MainF::gRaceSteps;
        std::printf("step %d\n", printed);
        for (int i = 1; i <= gNoofRacingHorse; ++i) {
            std::printf("%d %.2f %.2f %.2f\n", i, gRacRunHor[i], gRacRunVer[i], gRacRunCurSpeed[i]);
        }
        if (draws) print("race", PubF::gRndSeed.drawn() - before);
    }
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        const int h = gRacRunAIWinner[place];
        std::printf("place %d runner %d time %lld\n", place, h, (long long)gRacRunTime[h]);
    }
    std::printf("steps %d\n", MainF::gRaceSteps);
}
