// Plays the client by a script, without a display.
#include "engine/clock.h"
#include "game/game.h"
#include "harness/harness.h"
#include "programme/programme.h"
#include "race/outfits.h"
#include "race/race_card.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "screen/scenes.h"
#include "ways_in.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>

namespace {

using engine::Vec2;

constexpr const char* help = R"(drive [--settings FILE] [--data FOLDER] [--size WIDTHxHEIGHT] SCRIPT

Plays the client by a script, "-" being the standard input, with an empty data folder unless one is named. One command a
line, "#" begins a comment. Places are pixels, which are design units at the usual 1920x1080.

  tap PICTURE-PATH | tap "text" | tap X Y       the middle of the control that was last drawn with it
  drag X1 Y1 X2 Y2 [MS]
  type "text"
  key escape|return|backspace|delete|left|right|home|end
  wait SCENE | wait MS | wait "text" | wait PICTURE-PATH      30 seconds at most
  clock YEAR-MONTH-DAY HOUR:MINUTE[:SECOND]     sets the local time
  open NAME [VALUE]...                          opens what no control leads to; the names stand in ways_in.h
  race CARD                                     opens the race of a card file, as those that the program race reads
  list                                          prints what the last pass has drawn
  shot FILE.png
  expect "text" | expect PICTURE-PATH | expect scene SCENE | expect no ...
)";

// A script's line that can't be followed, with the reason.
struct Failure {
    std::string reason;
};

struct Script {
    harness::Player& player;

    void expect(std::string what) {
        const bool unwanted = what.starts_with("no ");
        if (unwanted) what.erase(0, 3);
        if (what.empty()) throw Failure{"expect what?"};
        const bool there = what.starts_with("scene ") ? engine::sceneName() == what.substr(6) : player.shows(what);
        if (there == unwanted) throw Failure{what + (unwanted ? " is there" : " isn't there")};
    }

    void wait(const std::string& what) {
        if (what.empty()) throw Failure{"wait for what?"};
        if (what.find_first_not_of("0123456789") == what.npos) return player.wait(std::atoi(what.c_str()));
        const bool drawn = what.front() == '"' || what.find('/') != what.npos;
        if (!(drawn ? player.waitFor([&] { return player.shows(what); }) : player.waitForScene(what)))
            throw Failure{"waited 30 seconds in vain for " + what};
    }

    void tap(const std::string& what) {
        float x = 0, y = 0;
        char more = 0;
        if (std::sscanf(what.c_str(), "%f %f %c", &x, &y, &more) == 2) return player.tap(Vec2{x, y});
        if (!player.tap(what)) throw Failure{"there is no " + what + " to tap"};
    }

    void drag(const std::string& where) {
        float x1 = 0, y1 = 0, x2 = 0, y2 = 0;
        int ms = 300;
        if (std::sscanf(where.c_str(), "%f %f %f %f %d", &x1, &y1, &x2, &y2, &ms) < 4) throw Failure{"drag X1 Y1 X2 Y2 [MS]"};
        player.drag({x1, y1}, {x2, y2}, ms);
    }

    void clock(const std::string& time) {
        engine::clock::Date date;
        if (std::sscanf(time.c_str(), "%d-%d-%d %d:%d:%lf", &date.year, &date.month, &date.day, &date.hour, &date.minute,
                        &date.second) < 5)
            throw Failure{"clock YEAR-MONTH-DAY HOUR:MINUTE[:SECOND]"};
        engine::clock::setLocalTime(date);
    }

    void open(const std::string& way) {
        std::istringstream words(way);
        std::string name, value;
        std::vector<std::string> values;
        words >> name;
        while (words >> std::quoted(value)) values.push_back(value);
        const ways::Answer answer = ways::open(player, name, values);
        if (answer == ways::Answer::Unknown) throw Failure{"there is no way to " + name};
        if (answer == ways::Answer::Busy) throw Failure{name + " can't be opened while something is busy"};
    }

    void race(const std::string& name) {
        std::ifstream file(name);
        if (!file) throw Failure{"the card can't be read: " + name};
        RaceCard card;
        if (const std::string fault = card.read(file); !fault.empty()) throw Failure{name + ": " + fault};
        if (!card.fill()) throw Failure{"the race can't start: " + name};
        // A race of the programme like it lends its title.
        RaceCardF::gRaceCardGroup = RaceCardF::gRaceCardRacNo = 0;
        for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
            for (int number = 1; number <= RaceF::gNoofRaceList; ++number) {
                if (RaceF::gRaceLand[group][number] != card.course || RaceF::gRaceDistance[group][number] != card.distance ||
                    RaceF::gRaceClass[group][number] != card.raceClass) continue;
                RaceCardF::gRaceCardGroup = group;
                RaceCardF::gRaceCardRacNo = number;
            }
        }
        MainF::clearRunnerPictures();
        LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
        RacecourceF::LoadRacecourseScene(card.course);
    }

    void key(const std::string& name) {
        constexpr std::string_view keys[] = {"escape", "return", "backspace", "delete", "left", "right", "home", "end"};
        if (std::ranges::find(keys, name) == std::end(keys)) throw Failure{"there is no key " + name};
        player.key(name);
    }

    void shoot(const std::string& file) {
        if (!player.screenshot(file)) throw Failure{"the picture can't be written: " + file};
    }

    void run(const std::string& command, const std::string& rest) {
        const bool quoted = rest.size() >= 2 && rest.front() == '"' && rest.back() == '"';
        if (command == "tap") tap(rest);
        else if (command == "drag") drag(rest);
        else if (command == "type") player.type(quoted ? rest.substr(1, rest.size() - 2) : rest);
        else if (command == "key") key(rest);
        else if (command == "wait") wait(rest);
        else if (command == "clock") clock(rest);
        else if (command == "list") std::fputs(player.list().c_str(), stdout);
        else if (command == "expect") expect(rest);
        else if (command == "open") open(rest);
        else if (command == "race") race(rest);
        else if (command == "shot") shoot(rest);
        else throw Failure{"there is no command " + command};
        if (!player.running()) throw Failure{"the client has ended"};
    }
};

// Cuts a comment off, unless the "#" stands in a quoted text, and the spaces around.
std::string cleaned(const std::string& line) {
    bool quoted = false;
    std::size_t end = 0;
    for (; end < line.size() && (quoted || line[end] != '#'); ++end) quoted ^= line[end] == '"';
    const std::size_t first = line.find_first_not_of(" \t\r"), last = line.find_last_not_of(" \t\r", end ? end - 1 : 0);
    return first >= end || last == line.npos ? "" : line.substr(first, last - first + 1);
}

int play(std::istream& script, const std::string& name, harness::Player& player) {
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        line = cleaned(line);
        if (line.empty()) continue;
        const std::size_t space = std::min(line.find(' '), line.size());
        const std::size_t rest = std::min(line.find_first_not_of(' ', space), line.size());
        try {
            Script{player}.run(line.substr(0, space), line.substr(rest));
        } catch (const Failure& failure) {
            std::fflush(stdout);
            std::fprintf(stderr, "%s:%d: %s (scene %s)\n", name.c_str(), number, failure.reason.c_str(),
                         std::string(engine::sceneName()).c_str());
            return 1;
        }
    }
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    std::string settings = "config/galvory.conf", data, script;
    int width = 1920, height = 1080;
    bool understood = true;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        const bool hasValue = i + 1 < count;
        if (argument == "--help") {
            std::fputs(help, stdout);
            return 0;
        }
        if (argument == "--settings" && hasValue) settings = arguments[++i];
        else if (argument == "--data" && hasValue) data = arguments[++i];
        else if (argument == "--size" && hasValue) understood &= std::sscanf(arguments[++i], "%dx%d", &width, &height) == 2;
        else if (script.empty() && !argument.starts_with("--")) script = argument;
        else understood = false;
    }
    if (!understood || script.empty()) {
        std::fprintf(stderr, "usage: drive [--settings FILE] [--data FOLDER] [--size WIDTHxHEIGHT] SCRIPT; see drive --help\n");
        return 2;
    }
    if (!std::filesystem::exists(settings)) {
        std::fprintf(stderr, "drive: there is no settings file %s\n", settings.c_str());
        return 2;
    }
    std::ifstream file;
    if (script != "-") {
        file.open(script);
        if (!file) {
            std::fprintf(stderr, "drive: can't read %s\n", script.c_str());
            return 2;
        }
    }
    try {
        const harness::TemporaryFolder empty;
        engine::AppConfig config = gameConfig(settings, data.empty() ? empty.path() : data);
        config.width = width;
        config.height = height;
        harness::Player player(config);
        return play(script == "-" ? std::cin : file, script, player);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "drive: %s\n", error.what());
        return 1;
    }
}
