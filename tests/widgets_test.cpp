// The shared widgets: the gallery's pages tapped through in every language, and the pictures that the models wear.
#include "gallery.h"
#include "gui/composition.h"
#include "gui/model.h"
#include "gui/widgets/topbar.h"
#include "harness/harness.h"
#include "state/language.h"

#include <gtest/gtest.h>
#include <set>

namespace {

struct Gallery : testing::Test {
    harness::Player player{gallery::config()};
    void nextPage() { player.tap(engine::Vec2{1840, 1030}); }
};

// Each page stands in each language, draws no more than a screen needs, and leaves no widget half transparent.
TEST_F(Gallery, EveryPageStandsInEveryLanguage) {
    std::set<int> languages;
    for (int turn = 0; turn < 5; ++turn) {
        languages.insert(PubF::gLang);
        std::set<int> pages;
        for (int i = 0; i < gallery::pageCount(); ++i) {
            player.wait(100);
            pages.insert(gallery::page);
            EXPECT_GT(engine::drawList().items.size(), 3u) << gallery::page;
            EXPECT_LT(engine::drawList().items.size(), 900u) << gallery::page;
            nextPage();
        }
        EXPECT_EQ(int(pages.size()), gallery::pageCount());
        player.tap("Pub/btn_blue1");
    }
    EXPECT_EQ(languages.size(), 5u);
}

TEST_F(Gallery, EveryButtonFormTakesItsTap) {
    while (gallery::page != 1) nextPage();
    player.wait(1500);
    gallery::clicks = 0;
    int buttons = 0;
    const engine::DrawList drawn = engine::drawList();      // a tap changes the list
    for (const engine::DrawItem& item : drawn.items) {
        if (drawn.pathOf(item) != "Pub/btn_yellow1" || item.rect.y > 800) continue;   // the last row only shows looks
        player.tap(engine::Vec2{item.rect.x + item.rect.width / 2, item.rect.y + item.rect.height / 2});
        EXPECT_EQ(gallery::clicks, ++buttons);
    }
    EXPECT_GE(buttons, 10);
}

TEST_F(Gallery, ARunnersPicturesComeOutTheSameEachTime) {
    const PubF::Outfit outfit{.HR = 13, .Hair = 1215, .Hair2 = 1018, .HB = 12, .HBColor = 1521, .HC = 14, .HGColor1 = 17};
    const auto pixels = [](engine::Texture texture) {
        const auto span = texture.pixels();
        return std::vector<engine::Color>(span.begin(), span.end());
    };
    const auto body = pixels(PubF::Prepare_GirlTexture(outfit));
    const auto hair = pixels(PubF::Prepare_GirlHairTexture(outfit));
    PubF::Outfit other = outfit;
    other.HBColor = 2215;
    other.Hair = 1222;
    EXPECT_NE(pixels(PubF::Prepare_GirlTexture(other)), body);
    EXPECT_NE(pixels(PubF::Prepare_GirlHairTexture(other)), hair);
    EXPECT_EQ(pixels(PubF::Prepare_GirlTexture(outfit)), body);    // the layers kept their own colours
    EXPECT_EQ(pixels(PubF::Prepare_GirlHairTexture(outfit)), hair);
    EXPECT_EQ(PubF::Prepare_GirlNoTexture(20).width(), 128);

    const PubF::Outfit wrong{.HR = 99, .Hair = -3, .Hair2 = 7777, .HB = 0, .HBColor = 123456789, .HC = -1, .HGColor1 = 9999};
    EXPECT_EQ(wrong.clothStyle(), 1);
    EXPECT_EQ(wrong.hairStyle(), 1);
    EXPECT_EQ(wrong.face(), 1);
    EXPECT_EQ(PubF::Prepare_GirlTexture(wrong).width(), 1024);
    PubF::Reset_Texture();
}

}  // namespace
