// The shared widgets: what they draw for the values at their edges, the gallery's pages tapped through in every language,
// and what the models wear.
#include "gallery.h"
#include "../localserver/world/looks.h"
#include "engine/font.h"
#include "engine/log.h"
#include "engine/texture_data.h"
#include "gui/colors.h"
#include "gui/composition.h"
#include "gui/textures.h"
#include "harness/harness.h"
#include "mistakes.h"
#include "programme/timetable.h"
#include "screen/scenes.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <gtest/gtest.h>
#include <algorithm>
#include <cmath>
#include <set>

namespace {

// Each test gets a fresh player on the gallery. The pages can only be turned forward here, by a
// tap at a fixed point near the lower right corner, so tests that look for a certain page tap on
// until gallery::page names it. Such a loop ends only if the pages come round to that one, and
// moving the control means changing the point here.
struct Gallery : testing::Test {
    harness::Player player{gallery::config()};
    void nextPage() { player.tap(engine::Vec2{1840, 1030}); }
};

// What one pass of a widget has drawn, in order: the pictures' names without their folders, texts in quotes.
struct Widgets : testing::Test {
    // Must stay declared before player: members are initialised in this order, and player is built
    // from config(), whose scene reads widget in each pass. While it is empty, the pass draws
    // nothing.
    std::function<void()> widget;
    harness::Player player{config()};

    // Runs while player is still being initialised, so it may use widget but not player. The
    // gallery's own player lives only for its one frame and is gone before the scene for the
    // widgets is made.
    engine::AppConfig config() {
        { harness::Player(gallery::config()).frame(); }      // loads the shared pictures and texts, which stay
        // The scene captures this and calls whatever widget holds at that moment, so a test
        // changes the picture by assigning widget, without a new player. The play area is set
        // again in each pass, before the widget draws into it.
        engine::AppConfig scene = harness::sceneOf([this] {
            ++gGuiPass;
            PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
            if (widget) widget();
        });
        scene.assetFolder = SOURCE_DIR "/assets";
        return scene;
    }
    // Puts the widget in place, plays one frame and reads back the draw list that frame left. The
    // widget stays set afterwards, so what a lambda captures by reference must live until the next
    // call replaces it or no more frames are played.
    std::string drawn(std::function<void()> what) {
        widget = std::move(what);
        player.frame();
        std::string names;
        for (const engine::DrawItem& item : engine::drawList().items) {
            const std::string_view path = engine::drawList().pathOf(item);
            names += names.empty() ? "" : " ";
            // An item without a path is a text. From a path only the part up to the first slash is
            // cut: "Pub/btn_blue1" gives "btn_blue1". A path without a slash stays whole, as npos
            // + 1 wraps to 0.
            if (path.empty()) names.append("\"").append(engine::drawList().textOf(item)).append("\"");
            else names += path.substr(path.find('/') + 1);
        }
        return names;
    }
};

// They stand from the pass after the last step on, and come in anew with everything else after a scene change.
TEST(Slides, ComeInOnceUntilTheChannelsAreCleared) {
    // The slide starts 100 to the left and 40 down and takes half a second. With 125 ms for each
    // pass it needs four steps of a quarter: x goes -75, -50, -25, 0 and y goes 30, 20, 10, 0. On
    // the fourth step it has arrived, but stands is still false; only the next move() sets it.
    popup::Slide slide{-100, 40, 0.5f};
    PubF::gTimeElapsed = 125;
    for (int round = 0; round < 2; ++round) {
        for (const int x : {-75, -50, -25, 0}) {
            slide.move();
            EXPECT_EQ(slide.x, x);
            EXPECT_EQ(slide.y, -x * 40 / 100);
            EXPECT_FALSE(slide.stands);
        }
        for (int pass = 0; pass < 3; ++pass) {
            slide.move();
            EXPECT_TRUE(slide.stands && slide.x == 0 && slide.y == 0);
        }
        // The second round uses the same Slide object and expects -75 again at its first step, so
        // clearing the channels has to throw away the progress, not just hide it.
        Draw2F::ClearDrawChannel();
    }
}

// The rows sit in pairs on both sides of a limit, such as level 699 and 700 or mood 100 and 101,
// or lie outside the tables on purpose, such as item -4, which must draw nothing. The clocks have
// limits too: 150 seconds read 02:30, while 7200 seconds, which are 120 minutes, stop at 99:00. A
// running time of 65370 ms reads 1:05.37.
TEST_F(Widgets, ShowTheRightPicturesAtTheEdgesOfTheirTables) {
    allowMistakes();
    using namespace PubF;
    // Captures by value, because the numbers are gone by the time the returned function draws.
    // Level -1 leaves the score off the card, while level 0 does show "0"; the rows below rely on
    // that difference.
    const auto card = [](int grade, int cardClass, int up, int region, int level) {
        return [=] { DrawCard(0, 0, {"Momo", 1, grade, cardClass, up, region}, level, false, false); };
    };
    // Quantity -1 draws no count at all, as the row for item 31 shows.
    const auto item = [](int number, std::int64_t quantity, int size) { return [=] { Draw_Item(0, 0, number, 0, quantity, size); }; };
    const struct {
        std::function<void()> draw;
        std::string_view shows;
    } cases[] = {
        {[] { DrawLevel(699, 0, 0, 1); }, "lv_a"},
        {[] { DrawLevel(700, 0, 0, 1); }, "lv_a1"},
        {[] { DrawLevel(-5, 0, 0, 2); }, "card_lv_g"},
        {[] { DrawLevel2(749, 0, 0); }, "icon_skill_a1"},
        {[] { DrawLevel2(750, 0, 0); }, "icon_skill_s"},
        {[] { DrawLevel2(750, 0, 0, 1); }, "lv_s"},
        {[] { DrawMood(19, 0, 0); }, "icon_mood_base icon_mood_angrybar icon_mood_0"},
        {[] { DrawMood(20, 0, 0); }, "icon_mood_base icon_mood_angrybar icon_mood_sad"},
        {[] { DrawMood(100, 0, 0); }, "icon_mood_base icon_mood_bar icon_mood_happy"},
        {[] { DrawMood(101, 0, 0); }, "icon_mood_f1"},
        {[] { DrawMood(117, 0, 0); }, "icon_mood_f5"},
        {[] { Draw_UpStar(6, 0, 0, 0, 1); }, "up_leftstar5"},
        {[] { Draw_UpStar(13, 1, 0, 0, 2); }, ""},
        {card(6, 6, 0, 7, -1), "card_bg char_001_c card_shadow card_glow_ssr card_flag_eu image_rank_SSR card_star_5 \"Momo\""},
        {card(6, 7, 1, 0, 0), "card_bg char_001_c card_shadow card_star_6 \"Momo\" card_score \"0\""},
        {card(99, -1, 0, 8, -1), "card_bg char_001_c card_shadow \"Momo\""},
        {item(26, 12, 1), "item_figure_base4 item_charfigure item_figure_5star card_star_5 \"12/50\" card_flag_hk"},
        {item(31, -1, 1), "item_figure_base5 item_charfigure item_figure_4star card_star_4"},
        {item(36, 3, 2), "item_figure_base5 item_charfigure item_figure_4star card_flag_us PT_Dark_BG \"x3\""},
        {item(100, 500, 1), "item_icon_bg item_icon_rare_0 item_Credits \"500\""},
        {item(50, 7, 2), "PT_Dark_BG \"x7\""},
        {item(-4, 7, 1), ""},
        {[] { Draw_NewClass(1, 5, 0, 0); }, "icon_int"},
        {[] { Draw_NewClass(0, 5, 0, 0); }, ""},
        {[] { DrawRaceInfoTrack(0, 0, 9, 99); }, ""},
        {[] { Draw_RunningMethod(0, 0, 0, 1); }, "icon_path_1 icon_path_2 icon_path_2 icon_path_2 icon_path_2"},
        {[] { DrawUserGirl(2, 0, 0, 0); }, "Frame_base_big Frame_01_big"},
        {[] { DrawRemindTime(0, 150, 0, 0, 1); }, "timer_0 timer_2 timer_other timer_3 timer_0"},
        {[] { DrawRemindTime(0, 7200, 0, 0, 2); }, "timer_9 timer_9 timer_other timer_0 timer_0"},
        {[] { EXPECT_EQ(DrawRemindTime(100, 0, 0, 0, 4), 0); }, "icon_bk_bar2_s timer_0 timer_0 timer_other timer_0 timer_0"},
        {[] { DrawRunningTime(65370, 0, 0); }, "timer_1 timer_other timer_0 timer_5 timer_dot timer_3 timer_7"},
    };
    // The whole string is compared, so the order of drawing counts and one additional picture
    // fails the row. Whoever adds a layer to a widget has to add its name here at the right place.
    for (const auto& row : cases) EXPECT_EQ(drawn(row.draw), row.shows);
}

// Pictures reach the graphics card some frames after they are first drawn: a digit would be missing when its turn comes.
TEST_F(Widgets, AClockHasItsNextDigitsReady) {
    // The clock reads 02:30 and so draws only the digits 0, 2 and 3, yet the check below wants all
    // pictures in Textimer on the graphics card. Drawing a clock must therefore also ask for the
    // digits it does not show.
    widget = [] { PubF::DrawRemindTime(0, 150, 0, 0, 1); };
    engine::setUnattended(false);
    player.frames(2);
    engine::finishTextures();
    player.frame();
    // The setting outlives this test, so it is put back before anything is checked.
    engine::setUnattended(true);
    for (const engine::Texture& digit : PubF::Textimer) EXPECT_TRUE(digit.data->gl) << digit.path();
}

// The figure's colour says how far an ability is: red, yellow, green.
TEST_F(Widgets, AbilitiesTurnYellowAndGreenOnTheirWayToTheMaximum) {
    // The limits are shares of the maximum, 60 and 80 percent, and each belongs to the higher
    // colour: 599 of 1000 is red, 600 is middling, 800 is green. The last row, 80 of 100, fails if
    // someone compares the bare value with 600 and 800.
    const struct {
        int value, maximum;
        engine::Color color;
    } cases[] = {{599, 1000, {1, 0, 0, 1}}, {600, 1000, PubF::gColorMiddling}, {799, 1000, PubF::gColorMiddling},
                 {800, 1000, PubF::gColorGreen}, {80, 100, PubF::gColorGreen}};
    for (const auto& row : cases) {
        drawn([&] { PubF::DrawGirlValue(3, 0, 0, "", {row.value}, {row.maximum}); });
        const engine::DrawItem* figure = player.find('"' + std::to_string(row.value) + '"');
        // Has to be an ASSERT, as the next line reads through the pointer.
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->color, row.color) << row.value;
    }
}

// An arrow of the records that another screen no longer draws takes no tap there.
TEST_F(Widgets, HiddenButtonsTakeNoTap) {
    using namespace PubF;
    // At 2 only the left arrow is drawn. That frame leaves its place filled in, and the top bar's
    // frame further down must hide it again although it never draws the records' header.
    gRecordHeader = 2;
    EXPECT_EQ(drawn([] { DrawRecordHeader(3, 100, 100); }), "titleranking_base btn_arrow_l icon_x");
    EXPECT_FALSE(ButRecordHeaderLeft.rect.hidden());
    EXPECT_TRUE(ButRecordHeaderRight.rect.hidden());
    gRecordHeader = 1;
    const auto bar = [] { Draw_TopBar(4, true); };
    gMaxActionPoint = 60;
    gActionCount = 0, gActionRacNo = 0;      // full
    drawn(bar);
    EXPECT_TRUE(ButRecordHeaderLeft.rect.hidden());
    EXPECT_TRUE(ButAddActionPoint.rect.hidden());
    EXPECT_FALSE(ButAddCoin.rect.hidden());
    // An action count one block after the current one means the points are not full yet, so the
    // button to add some comes back. With 0 above they count as full and the button is hidden.
    gActionCount = RaceF::gRAICount + 1, gActionRacNo = RaceF::gRAIRacNo;
    drawn(bar);
    EXPECT_FALSE(ButAddActionPoint.rect.hidden());
    LoadingBoxF::PushShowBox("NewShop");     // the shop sells all that itself
    drawn(bar);
    EXPECT_TRUE(ButAddActionPoint.rect.hidden() && ButAddCredits.rect.hidden() && ButAddCoin.rect.hidden());
    // The open boxes are shared by all tests in the process; left open, this one would keep the
    // three buttons hidden in later tests.
    LoadingBoxF::CloseShowBox("NewShop");
}

TEST_F(Widgets, APanelThatNobodyDrawsIsReported) {
    allowMistakes();
    bool shown = false;
    popup::Panel forgotten{"Forgotten", shown};
    const int before = engine::mistakes();
    forgotten.open();
    // No frame is played between the two counts, so open() itself has to report the panel, and
    // exactly once.
    EXPECT_EQ(engine::mistakes(), before + 1);
    forgotten.close();
}

// In every language: a long name takes its row along, and touches nobody.
TEST_F(Widgets, NamesOfAbilitiesAreOneSizeAndStandApart) {
    using namespace PubF;
    // The loop counts with gLang itself, so after it gLang is 6, which is no language here. The
    // old value is therefore kept and put back at the end, and Init_Language() has to follow each
    // change, as it fills the texts for the language just set.
    const int spoken = gLang;
    int neighbours = 0;
    const std::function<void()> rows[] = {[] { DrawGirlValue(1, 100, 100, "", {}, {}); },
                                          [] { DrawGirlValue(2, 100, 100, "", {}, {}); },
                                          [] { DrawGirlDistance(1, 100, 100, {}, 0, ""); },
                                          [] { DrawGirlDistance(2, 100, 100, {}, 0, ""); }};
    for (gLang = 1; gLang <= 5; ++gLang) {
        TxtF::Init_Language();
        for (const auto& row : rows) {
            drawn(row);
            const engine::DrawItem* before = nullptr;
            for (const engine::DrawItem& item : engine::drawList().items) {
                const std::string text(engine::drawList().textOf(item));
                // Leaves only the names: pictures have no text, the maxima begin with a slash, and
                // the values are numbers.
                if (text.empty() || text.front() == '/' || CheckisNumber(text)) continue;
                // Only names that follow each other at the same height are compared; the first
                // name of a new line starts a new row.
                if (before && before->rect.y == item.rect.y) {
                    const auto &left = engine::font::layoutAt(before->layout), &right = engine::font::layoutAt(item.layout);
                    // Half of each width plus 5 is the least distance. Names 80 and 60 wide must
                    // start their places more than 75 apart. Comparing the left edges of the
                    // places works as long as the names are centred in places of equal width.
                    EXPECT_GT(item.rect.x - before->rect.x, (left.width + right.width) / 2 + 5) << text;
                    EXPECT_EQ(left.size, right.size) << text;
                    ++neighbours;
                }
                before = &item;
            }
        }
    }
    // A row of n names gives n - 1 pairs. The sum is 23 for one language and 115 for all five.
    // Without this count the test would also pass if the filter above let no name through; a new
    // ability or a changed row needs a new sum.
    EXPECT_EQ(neighbours, 5 * (4 + 4 + 3 + 5 + 3 + 3 + 1));
    gLang = spoken;
    TxtF::Init_Language();
}

// What is wider than its place is cut. A name has twenty letters at most.
TEST_F(Widgets, TheLongestNameAndLargeCountsAreWhole) {
    using namespace PubF;
    // Twenty times the widest letter, so that any name allowed is narrower than this one.
    const LumarLook look{"WWWWWWWWWWWWWWWWWWWW", 1, 5, 6, 0, 1};
    const std::function<void()> all[] = {[&] { DrawGirl(0, 0, look, true); },
                                         [&] { DrawCard(0, 0, look, 1234567, false, false); },
                                         [&] { DrawCard_Up(2, 0, 0, look, 12345, false, 1, 0, 1, false); },
                                         [] { Draw_Item(0, 0, 6, 0, 12345678, 1); },
                                         [] { Draw_Item(0, 0, 6, 0, 12345678, 2); },
                                         [] { Draw_Item(0, 0, 26, 0, 12345678, 1); }};
    for (const auto& each : all) {
        drawn(each);
        int texts = 0;
        for (const engine::DrawItem& item : engine::drawList().items) {
            const std::string text(engine::drawList().textOf(item));
            if (text.empty()) continue;
            EXPECT_LE(engine::font::layoutAt(item.layout).width, item.rect.width) << text;
            ++texts;
        }
        // Without a single text the width check would never run and the widget would pass unseen.
        EXPECT_GT(texts, 0);
    }
}

TEST_F(Widgets, EachWeatherHasItsWordInEachLanguage) {
    using PubF::gLang;
    const int spoken = gLang;
    for (gLang = 1; gLang <= 5; ++gLang) {
        TxtF::Init_Language();
        // The loop ends at the first number weatherOf() does not know, so a new weather is covered
        // without a change here, provided the numbers have no gap.
        for (int weather = 1; PubF::weatherOf(weather); ++weather)
            EXPECT_NE(TxtF::Weather_Str[weather], "") << weather << " in language " << gLang;
    }
    gLang = spoken;
    TxtF::Init_Language();
}

// The servers tell the weather by region, whatever race group the block runs.
TEST_F(Widgets, TheTopBarShowsTheWeatherOfTheRegionPlayed) {
    using namespace RaceF;
    // Comes first because the entries below are stamped with gRAICount and gRAIRacNo, the block
    // and race that the top bar is to find.
    getCurRaceInfo();
    const int played = PubF::gUserRegion;
    // All regions get an entry for the same block and race, and only region 3 has rain. A bar that
    // looked up another region than the one played would show the rain in the wrong turn or miss
    // it in the third.
    for (int region = 1; region <= gNoofGroup; ++region) {
        gRaceInfoNext_Count[region][7] = gRAICount;
        gRaceInfoNext_RacNo[region][7] = gRAIRacNo;
        gRaceInfoNext_Str[region][7] = region == 3 ? "4AB" : "9";   // 9 is none
    }
    for (int region = 1; region <= gNoofGroup; ++region) {
        PubF::gUserRegion = region;
        const std::string bar = drawn([] { PubF::Draw_TopBar(2, true); });
        EXPECT_EQ(bar.find("icon_wealth_rain_s") != bar.npos, region == 3) << bar;
    }
    // The region is a global that later tests read as well.
    PubF::gUserRegion = played;
}

// Each page stands in each language, draws no more than a screen needs, and leaves no widget half transparent.
TEST_F(Gallery, EveryPageStandsInEveryLanguage) {
    std::set<int> languages;
    // The set of languages must reach five, so the blue button has to lead to a new language each
    // time. In each turn as many taps as there are pages must meet every page once, whatever page
    // the turn begins on.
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
    // The count is global and may hold clicks from before, so it starts anew here.
    gallery::clicks = 0;
    int buttons = 0;
    const engine::DrawList drawn = engine::drawList();      // a tap changes the list
    for (const engine::DrawItem& item : drawn.items) {
        if (drawn.pathOf(item) != "Pub/btn_yellow1" || item.rect.y > 800) continue;   // the last row only shows looks
        player.tap(engine::Vec2{item.rect.x + item.rect.width / 2, item.rect.y + item.rect.height / 2});
        // Checked after each tap and not once at the end, so a button that takes no tap and
        // another that takes two cannot cancel out.
        EXPECT_EQ(gallery::clicks, ++buttons);
    }
    // Guards against a renamed picture or a moved row, with which the loop would find nothing to
    // tap and pass.
    EXPECT_GE(buttons, 10);
}

TEST_F(Gallery, TheRecordsTurnTheirPages) {
    while (gallery::page != 9) nextPage();
    // Asks for the button's place at the moment of the tap, since the arrows change with the page.
    // The right arrow goes first, from 1 to 2, and the left one leads back, which also leaves
    // gRecordHeader at 1 for other tests.
    const auto tap = [&](const But& arrow) {
        const engine::Rect place = arrow.shown();
        player.tap(engine::Vec2{place.x + place.width / 2, place.y + place.height / 2});
    };
    tap(PubF::ButRecordHeaderRight.rect);
    EXPECT_EQ(PubF::gRecordHeader, 2);
    tap(PubF::ButRecordHeaderLeft.rect);
    EXPECT_EQ(PubF::gRecordHeader, 1);
}

TEST_F(Gallery, EachModelWearsItsOwnOutfit) {
    while (gallery::page != gallery::firstModelPage()) nextPage();
    player.frame();
    const auto part = [](int runner, const std::string& path) {
        return engine::findObject("RaceHorse" + std::to_string(runner) + "/KV_model_baseBody/" + path);
    };
    // Ends in the common part of the heads' names; the number of the hair, 1 to 3, is added to it
    // below.
    const std::string head = "bodybase/root/DEF-spine/DEF-spine.001/DEF-spine.002/DEF-spine.003/DEF-spine.004/DEF-spine.005/"
                             "DEF-spine.006/Head_Group/KV_model_Head00";
    std::set<engine::Texture::Data*> clothes;
    for (int n = 1; n <= 10; ++n) {
        const auto codes = server::outfitOf(n);
        // Styles are coded from 11 on. The hair's code holds the style in front and the colour in
        // its last two digits: 1215 means style 12 - 10 = 2 and colour 15 - 10 = 5.
        const int cloth = codes[4] - 10, hair = codes[1] / 100 - 10;
        for (int i = 1; i <= 2; ++i) EXPECT_EQ(part(n, "baseCloth" + std::to_string(i)).active(), i == cloth);
        for (int i = 1; i <= 3; ++i) EXPECT_EQ(part(n, head + std::to_string(i)).active(), i == hair);
        // Collects the texture's data, not its path, so ten entries at the end prove that no two
        // runners share one painted outfit.
        clothes.insert(part(n, "baseCloth" + std::to_string(cloth)).texture().data);
        EXPECT_EQ(part(n, "tail").texture(), part(n, head + std::to_string(hair) + "/Head001_hair").texture());
        EXPECT_TRUE(part(n, "bodybase/root/DEF-spine/DEF-pelvis.L/DEF-thigh.L/baseNumber_Lmesh").texture());
    }
    EXPECT_EQ(clothes.size(), 10u);
}

// The local server reckons the codes from the picture's number, the client paints the picture.
TEST_F(Gallery, TheCodesOfAnOutfitAreTheColoursOfThePortrait) {
    for (int picture = 1; picture <= 60; ++picture) {
        const auto codes = server::outfitOf(picture);
        engine::Texture portrait = engine::loadTexture("Girl/char_" + PubF::leadingZeros(picture, 3) + "_a");
        const auto pixels = portrait.pixels();
        // The hair's colour and the two colours of the clothes, each coded ten higher than the
        // number getJockeyColor() takes.
        for (const int code : {codes[1] % 100, codes[5] / 100, codes[5] % 100}) {
            const engine::Color wanted = ComHorseF::getJockeyColor(code - 10);
            const auto same = std::ranges::count_if(pixels, [&](const engine::Color& c) {
                // Only opaque pixels count, as blended edges would blur the colours. The tolerance
                // of 0.11 leaves room for shading, and more than 200 pixels must match, so a few
                // stray dots are not enough.
                return c.a == 1 && std::hypot(c.r - wanted.r, c.g - wanted.g, c.b - wanted.b) < 0.11f;
            });
            EXPECT_GT(same, 200) << "picture " << picture << ", colour code " << code;
        }
    }
}

TEST_F(Gallery, TheJacketHasTheColourOfItsCode) {
    // HBColor packs two colours, here 15 and 20. The jacket takes the first, so 15 - 10 = 5 is the
    // colour expected below.
    engine::Texture body = PubF::Prepare_GirlTexture({.HB = 11, .HBColor = 1520, .HC = 21});
    // The picture is 1024 wide, so this is column 300 in the row 30 before the last. The point has
    // to lie on the jacket; a new layout of the body's picture needs a new one.
    const engine::Color jacket = body.pixels()[(1023 - 30) * 1024 + 300], wanted = ComHorseF::getJockeyColor(5);
    EXPECT_NEAR(jacket.r, wanted.r, 0.03);                         // shaded a little
    EXPECT_NEAR(jacket.g, wanted.g, 0.03);
    EXPECT_NEAR(jacket.b, wanted.b, 0.03);
}

TEST_F(Gallery, AnyPictureTakesAColour) {
    // The second argument is the colour's number, and 0 leaves the picture as it is.
    engine::Texture line = PubF::Init_Texture("Line/PT_line1", 5), plain = PubF::Init_Texture("Line/PT_line1", 0);
    const engine::Color wanted = ComHorseF::getJockeyColor(5);
    ASSERT_EQ(line.width(), 16);
    EXPECT_NEAR(line.pixels()[0].r, wanted.r, 0.01);
    EXPECT_NEAR(line.pixels()[0].b, wanted.b, 0.01);
    EXPECT_EQ(plain.pixels()[0], engine::Color());                 // white, as the picture is
    EXPECT_FALSE(PubF::Init_Texture("Line/none", 5));
}

TEST_F(Gallery, ARunnersPicturesComeOutTheSameEachTime) {
    const PubF::Outfit outfit{.HR = 13, .Hair = 1215, .Hair2 = 1018, .HB = 12, .HBColor = 1521, .HC = 14, .HGColor1 = 17};
    // The span only points into the texture, so the colours are copied out to be compared after
    // later pictures have been made.
    const auto pixels = [](engine::Texture texture) {
        const auto span = texture.pixels();
        return std::vector<engine::Color>(span.begin(), span.end());
    };
    const auto body = pixels(PubF::Prepare_GirlTexture(outfit));
    const auto hair = pixels(PubF::Prepare_GirlHairTexture(outfit));
    PubF::Outfit other = outfit;
    other.HBColor = 2215;
    // Keeps style 12 and changes only the colour, from 15 to 22, so a difference in the hair can
    // come from nothing but the paint.
    other.Hair = 1222;
    EXPECT_NE(pixels(PubF::Prepare_GirlTexture(other)), body);
    EXPECT_NE(pixels(PubF::Prepare_GirlHairTexture(other)), hair);
    EXPECT_EQ(pixels(PubF::Prepare_GirlTexture(outfit)), body);    // the layers kept their own colours
    EXPECT_EQ(pixels(PubF::Prepare_GirlHairTexture(outfit)), hair);
    EXPECT_EQ(PubF::Prepare_GirlNoTexture(20).width(), 128);

    // Codes out of range must end in style and face 1 and still give a picture of full size, so
    // that a bad record from a server cannot leave a runner without one.
    const PubF::Outfit wrong{.HR = 99, .Hair = -3, .Hair2 = 7777, .HB = 0, .HBColor = 123456789, .HC = -1, .HGColor1 = 9999};
    EXPECT_EQ(wrong.clothStyle(), 1);
    EXPECT_EQ(wrong.hairStyle(), 1);
    EXPECT_EQ(wrong.face(), 1);
    EXPECT_EQ(PubF::Prepare_GirlTexture(wrong).width(), 1024);
    PubF::Reset_Texture();
}

}  // namespace
