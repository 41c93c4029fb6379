// A race as a card file describes it, for the program that runs one and for the tests.
#pragma once
#include "../localserver/world/looks.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/account.h"
#include "state/random.h"

#include <fstream>
#include <map>
#include <random>
#include <sstream>
#include <string>
#include <vector>

struct RaceCard {
    struct Runner {
        int number = 0, stall = 0, place = 0;
        float margin = 0;
        int maxSpeed = 0, reserve = 0, method = 0, starting = 0, control = 0, turnRound = 0, adj[4] = {};
    };
    int course = 0, distance = 0, raceClass = 0, weather = 0, turn = 1, bend = 0;
    std::string seed;
    std::vector<Runner> runners;
    int own = 0;                                  // the number of the player's runner; 0: none runs

    // One item a line, # starts a comment: the fields above ("distance 1600", "class 8"), and for each runner "runner"
    // with the values of Runner in their order. Returns what is wrong, else "".
    std::string read(std::istream& file) {
        std::string line;
        for (int number = 1; std::getline(file, line); ++number) {
            std::istringstream fields(line.substr(0, line.find('#')));
            std::string item;
            if (!(fields >> item)) continue;
            if (item == "seed") {
                fields >> seed;
            } else if (item == "runner") {
                Runner r;
                fields >> r.number >> r.stall >> r.place >> r.margin >> r.maxSpeed >> r.reserve >> r.method;
                fields >> r.starting >> r.control >> r.turnRound;
                for (int& value : r.adj) fields >> value;
                runners.push_back(r);
            } else {
                const std::map<std::string, int*> values{{"course", &course},   {"distance", &distance},
                                                         {"class", &raceClass}, {"weather", &weather},
                                                         {"turn", &turn},       {"bend", &bend}};
                const auto value = values.find(item);
                if (value == values.end()) return "line " + std::to_string(number) + ": unknown item " + item;
                fields >> *value->second;
            }
            if (!fields) return "line " + std::to_string(number) + ": incomplete or not a number";
        }
        return check();
    }

    std::string check() const {
        const int count = int(runners.size());
        if (count < 1 || count > RunV::gMaxRacingHorse) return "a race has 1 to 20 runners";
        if (seed.size() < 100 || seed.find_first_not_of("0123456789") != std::string::npos) {
            return "the seed is shorter than 100 digits or holds something else";
        }
        if (turn != 1 && turn != 2) return "the turn is neither 1 nor 2";
        std::vector<bool> numbers(std::size_t(count) + 1), places(std::size_t(count) + 1);
        for (const Runner& r : runners) {
            const auto taken = [count](std::vector<bool>& list, int number) {
                if (number < 1 || number > count || list[std::size_t(number)]) return true;
                list[std::size_t(number)] = true;
                return false;
            };
            if (taken(numbers, r.number)) return "runner numbers are not 1 to N, each once";
            if (taken(places, r.place)) return "places are not 1 to N, each once";
        }
        return "";
    }

    // Fills the race card and copies it into the race. Such a card says nothing of looks: they go by the runner's number.
    // False when the race can't start.
    bool fill() const {
        PubF::gRndServerSeed = seed;
        RaceF::ClearRacingData();
        RaceF::gRaceWeather = weather;
        RaceCardF::gCur_RaceLeftRightTurn = turn;
        RaceCardF::gCur_RaceTurnRoundLevel = bend;
        RunV::gNoofRacingHorse = int(runners.size());
        for (const Runner& r : runners) {
            const int i = r.number;
            RaceF::gRAC_DrawNo[i] = r.stall;
            RaceF::gRAC_Result[i] = r.place;
            RaceF::gRAC_WinDistance[i] = r.margin;
            RaceF::gRAC_HOR_MaxSpeed[i] = r.maxSpeed;
            RaceF::gRAC_HOR_TopSpeed[i] = std::to_string(r.reserve);
            RaceF::gRAC_HOR_RunningMethod[i] = std::to_string(r.method);
            RaceF::gRAC_HOR_Starting[i] = r.starting;
            RaceF::gRAC_HOR_Control[i] = r.control;
            RaceF::gRAC_HOR_TurnRound[i] = r.turnRound;
            RaceF::gRAC_HOR_Adj1[i] = r.adj[0];
            RaceF::gRAC_HOR_Adj2[i] = r.adj[1];
            RaceF::gRAC_HOR_Adj3[i] = r.adj[2];
            RaceF::gRAC_HOR_Adj4[i] = r.adj[3];
            if (i == own) RaceF::gRAC_USR_ID[i] = PubF::gUserID = 1;
            dress(i);
        }
        RaceCardF::gCur_RaceInt = RaceCardF::gCur_RaceSeries = 0;
        RaceCardF::gCur_RaceClass = raceClass;
        RaceCardF::gCur_RaceDistance = distance;
        RaceCardF::gCur_RaceLand = course;
        RaceCardF::gCur_RaceGround = course == 3 || course == 5 || course == 8 || course == 11 || course == 17 ? 2 : 1;
        if (RaceF::CheckRacingStart() == 0) return false;
        MainF::StartSinglePlayRun(0, raceClass, distance, course, 0);
        return true;
    }

    static void dress(int i) {
        const std::array<int, 13> outfit = server::outfitOf(i);
        RaceF::gRAC_HOR_PicNo[i] = i;
        RaceF::gRAC_HOR_Name[i] = "Lumar " + std::to_string(i);
        RaceF::gRAC_HOR_HR[i] = outfit[0];
        RaceF::gRAC_HOR_Hair[i] = outfit[1];
        RaceF::gRAC_HOR_Hair2[i] = outfit[2];
        RaceF::gRAC_HOR_HA[i] = outfit[3];
        RaceF::gRAC_HOR_HB[i] = outfit[4];
        RaceF::gRAC_HOR_HBColor[i] = outfit[5];
        RaceF::gRAC_HOR_HC[i] = outfit[6];
        RaceF::gRAC_HOR_HGColor1[i] = outfit[12];
    }

    // Prepares the race up to the opening of the gate. Markers stand for direction 1. Returns what is wrong, else "".
    std::string start(const std::string& markerList) const {
        if (!fill()) return "the race can't start";
        const TrackMarkers markers = readTrackMarkers(markerList, RacecourceF::getSceneName(course));
        return MainF::prepareRace(turn == 2 ? mirrored(markers) : markers);
    }
};

// A race with the values that make a normal one: the same for the same number.
inline RaceCard makeCard(int course, int distance, int runners, unsigned number) {
    std::mt19937 random(number);
    const auto from = [&random](int low, int high) { return low + int(random() % unsigned(high - low + 1)); };
    const auto shuffled = [&] {
        std::vector<int> numbers(std::size_t(runners), 0);
        for (int i = 0; i < runners; ++i) numbers[std::size_t(i)] = i + 1;
        for (int i = runners - 1; i > 0; --i) std::swap(numbers[std::size_t(i)], numbers[std::size_t(from(0, i))]);
        return numbers;
    };
    const bool straight = (course == 1 && distance == 1000) || ((course == 10 || course == 12) && distance <= 1200) ||
                          (course == 13 && distance <= 1600) || course == 14 || course == 15;
    RaceCard card;
    card.course = course;
    card.distance = distance;
    card.raceClass = 8;
    card.turn = course == 4 || course == 5 || course == 7 || course == 8 || (course >= 10 && course <= 12) ? 2 : 1;
    card.bend = straight ? 0 : 1;
    for (int i = 0; i < 200; ++i) card.seed += char('0' + from(0, 9));
    const std::vector<int> stalls = shuffled(), places = shuffled();
    std::vector<float> margins{0, 0};
    for (int place = 2; place <= runners; ++place) margins.push_back(margins.back() - float(from(10, 200)));
    for (int i = 1; i <= runners; ++i) {
        const int place = places[std::size_t(i - 1)];
        card.runners.push_back({i, stalls[std::size_t(i - 1)], place, margins[std::size_t(place)], from(970, 985),
                                from(600, 800), from(1, 4), from(40, 100), from(40, 100), from(40, 100),
                                {from(130, 150), from(130, 150), from(130, 150), from(1, 3)}});
    }
    return card;
}

inline std::string readFile(const std::string& path) {
    std::ifstream file(path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}
