// Shows the gallery in a window, or saves its pages as pictures.
//
//   gallery                     turn its pages by hand
//   gallery FOLDER [LANGUAGE]   saves PAGE_LANGUAGE.png for each page; languages are 1 to 5, all without one
#include "gallery.h"
#include "harness/harness.h"
#include "state/language.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace {

int savePages(const std::string& folder, int only) {
    std::error_code error;                   // without the folder the first picture says what is wrong
    std::filesystem::create_directories(folder, error);
    harness::Player player(gallery::config());
    for (int language = 1; language <= 5; ++language) {
        while (PubF::gLang != language) player.tap("Pub/btn_blue1");
        if (only && language != only) continue;
        for (int i = 0; i < gallery::pageCount(); ++i) {
            player.wait(2500);           // the entrances
            engine::finishTextures();
            player.frame();
            if (!player.screenshot(folder + "/" + std::to_string(gallery::page) + PubF::gLangStr + ".png")) return 1;
            player.tap(engine::Vec2{1840, 1030});
        }
    }
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (count > 1 && arguments[1][0] == '-') {
        std::fprintf(stderr, "usage: gallery [FOLDER [LANGUAGE]]\n");
        return 2;
    }
    if (count > 1) return savePages(arguments[1], count > 2 ? std::atoi(arguments[2]) : 0);
    if (!engine::startApp(gallery::config())) return 1;
    while (engine::runFrame()) {}
    engine::stopApp();
}
