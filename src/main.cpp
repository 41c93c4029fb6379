// The game: galvory [--settings FILE] [--data FOLDER]
//
// "galvory --where" prints the folder in which the game is kept when none is named.
#include "game/game.h"

#include <cstdio>
#include <cstring>
#include <filesystem>

int main(int count, char** arguments) {
    std::string settings = "config/galvory.conf", data;
    for (int i = 1; i < count; ++i) {
        const bool hasValue = i + 1 < count;
        if (!std::strcmp(arguments[i], "--settings") && hasValue) settings = arguments[++i];
        else if (!std::strcmp(arguments[i], "--data") && hasValue) data = arguments[++i];
        else if (!std::strcmp(arguments[i], "--where")) {
            std::puts(userDataFolder().c_str());
            return 0;
        } else {
            std::fprintf(stderr, "usage: galvory [--settings FILE] [--data FOLDER], or --where\n");
            return 2;
        }
    }
    // Without its settings the game would find neither pictures nor servers.
    if (!std::filesystem::exists(settings)) {
        std::fprintf(stderr, "galvory: there is no settings file %s\n", settings.c_str());
        return 2;
    }
    const engine::AppConfig config = gameConfig(settings, data);
    if (!engine::startApp(config)) return 1;
    while (engine::runFrame()) {}
    engine::stopApp();
}
