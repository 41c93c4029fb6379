// Textures: which picture a path gives, pixels that go in and come back, damaged files, and the life of the memory.
#include "engine/texture_data.h"

#include "engine/gui.h"
#include "engine/log.h"
#include "engine/render.h"
#include "engine/settings.h"
#include "engine/standins.h"
#include "harness/harness.h"
#include "mistakes.h"

#include <SDL_image.h>
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace engine;
namespace fs = std::filesystem;

// An asset folder of its own with a small manifest.
struct Textures : testing::Test {
    const harness::TemporaryFolder assets;
    const fs::path folder = assets.path();

    void SetUp() override {
        allowMistakes();     // some of the manifest's lines are damaged
        fs::create_directory(folder / "Pub");
        write("pictures.txt", "word yes \"YES\" \"是\" \"是\" \"はい\" \"SÍ\"\n"
                              "Pub/plain 4x2 fill white 100\n"
                              "Pub/n{01-12} 8x8 badge red \"$1\"\n"
                              "Pub/{a,b}_{x,y}{,1} 5x6 fill $2 50\n"
                              "Pub/girl_#_e 20x20 girl $1 bust\n"
                              "Lang/yes_{eng,jpn} 30x10 pill blue @yes\n"
                              "Pub/broken 12 fill white 100\n"
                              "Pub/open{1-3 8x8 fill white 100\n"
                              "Pub/far 8x8 fill white 100 in=-9,99999,7,1\n"
                              "Pub/huge 99999x10 fill white 100\n");
        setSetting("assets", folder.string());
    }
    void write(const char* name, std::string_view text) { std::ofstream(folder / name, std::ios::binary) << text; }

    // A picture whose top left pixel is red and all others are blue.
    std::string png(int width, int height) {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
        SDL_FillRect(surface, nullptr, SDL_MapRGBA(surface->format, 0, 0, 255, 255));
        const SDL_Rect corner{0, 0, 1, 1};
        SDL_FillRect(surface, &corner, SDL_MapRGBA(surface->format, 255, 0, 0, 255));
        const std::string file = (folder / "made.png").string();
        IMG_SavePNG(surface, file.c_str());
        SDL_FreeSurface(surface);
        std::ifstream in(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }
};

TEST_F(Textures, ManifestFindsEveryFormOfAPath) {
    const int before = mistakes();
    const auto recipe = [](const char* path) {
        const auto found = findStandin(path);
        return found ? std::to_string(found->width) + "x" + std::to_string(found->height) + " " + found->recipe
                     : "none";
    };
    EXPECT_EQ(recipe("Pub/n07"), "8x8 badge red \"07\"");
    EXPECT_EQ(recipe("Pub/n7"), "none");
    EXPECT_EQ(recipe("Pub/n13"), "none");
    EXPECT_EQ(recipe("Pub/b_y1"), "5x6 fill y 50");
    EXPECT_EQ(recipe("Pub/girl_057_e"), "20x20 girl 057 bust");
    EXPECT_EQ(recipe("Pub/girl_x_e"), "none");
    EXPECT_EQ(recipe("Lang/yes_jpn"), "30x10 pill blue lang=_jpn \"はい\"");
    EXPECT_EQ(recipe("Lang/yes_spa"), "none");
    EXPECT_EQ(recipe("Pub/broken"), "none");
    EXPECT_EQ(recipe("Pub/huge"), "none");
    EXPECT_EQ(recipe("Pub/open{1-3"), "none");
    EXPECT_EQ(mistakes(), before + 3);
    EXPECT_EQ(paintStandin(*findStandin("Pub/far")).size(), 8u * 8 * 4);   // margins that leave nothing
    EXPECT_EQ(recipe(""), "none");
}

TEST_F(Textures, RealFileWinsAndKnowsItsSizeAtOnce) {
    write("Pub/plain.png", png(7, 3));
    Texture texture = loadTexture("Pub/plain");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture.width(), 7);
    EXPECT_EQ(texture.height(), 3);
    EXPECT_EQ(texture.path(), "Pub/plain");
    const auto pixels = texture.pixels();  // the top row comes last
    ASSERT_EQ(pixels.size(), 21u);
    EXPECT_EQ(pixels[14], (Color{1, 0, 0, 1}));
    EXPECT_EQ(pixels[0], (Color{0, 0, 1, 1}));
}

// Else a dark rim shows around what is drawn smaller.
TEST_F(Textures, WhatIsClearHasTheColourBesideItInSmallerCopies) {
    constexpr int side = 32, half = side / 2;
    std::vector<std::uint8_t> pixels(side * side * 4);       // black and clear
    for (int x = 0; x < half - 1; ++x)
        for (int y = 0; y < side; ++y) std::fill_n(&pixels[std::size_t(y * side + x) * 4], 4, std::uint8_t(255));
    writePng((folder / "Pub/rim.png").string(), pixels, side, side);
    Texture texture = loadTexture("Pub/rim");
    texture.pixels();
    const std::vector<std::uint8_t>& bytes = texture.data->bytes;
    ASSERT_GT(bytes.size(), pixels.size() + half * 4);
    const std::uint8_t* const beside = &bytes[pixels.size() + half / 2 * 4];
    EXPECT_EQ(beside[0], 255);
    EXPECT_EQ(beside[3], 0);
}

TEST_F(Textures, DamagedFilesGiveNoneOrAClearPicture) {
    const std::string good = png(40, 40);
    write("Pub/text.png", "this is no picture, but it is long enough to hold a header");
    write("Pub/empty.png", "");
    std::string huge = good;
    huge[16] = 0x7f;  // states a width of two thousand millions
    write("Pub/giant.png", huge);
    for (const char* path : {"Pub/text", "Pub/empty", "Pub/giant", "Pub/missing", "../pictures", ""})
        EXPECT_FALSE(loadTexture(path)) << path;

    write("Pub/plain.png", huge);
    EXPECT_EQ(loadTexture("Pub/plain").width(), 4);  // its stand-in
    write("Pub/cut.png", good.substr(0, 60));  // a sound header, and then nothing
    Texture cut = loadTexture("Pub/cut");
    ASSERT_EQ(cut.width(), 40);
    EXPECT_EQ(cut.pixels()[5].a, 0);

    const auto fromMemory = [](std::string_view bytes) { return textureOf(decodeImage(std::as_bytes(std::span(bytes)))); };
    EXPECT_EQ(fromMemory(good).width(), 40);
    for (const std::string& bad : {good.substr(0, 60), huge, std::string("\xff\xd8\xff\xe0\x00\x00", 6), std::string()})
        EXPECT_FALSE(fromMemory(bad));
}

TEST_F(Textures, PixelsAreKeptAsBytesFromTheBottomUp) {
    EXPECT_FALSE(createTexture(0, 5));
    EXPECT_FALSE(createTexture(5, 8193));
    Texture texture = createTexture(3, 2);
    auto pixels = texture.pixels();
    EXPECT_EQ(pixels[5].a, 0);
    pixels[0] = {0.5f, 2, -1, 1};
    pixels[5] = {1, 0, 0, 0.25f};
    texture.upload();
    EXPECT_EQ(texture.pixels()[0], (Color{128 / 255.f, 1, 0, 1}));
    EXPECT_EQ(texture.pixels()[5], (Color{1, 0, 0, 64 / 255.f}));
    EXPECT_EQ(texture.data->bytes[(0 * 3 + 2) * 4], 255);  // the last pixel is the top right one
}

TEST_F(Textures, OnePathIsOneTextureWhileSomebodyHoldsIt) {
    Texture first = loadTexture("Pub/plain"), second = loadTexture("Pub/plain");
    EXPECT_EQ(first, second);
    first.pixels()[0] = {0, 0, 0, 1};
    first.upload();
    first = {};
    EXPECT_EQ(second.pixels()[0], (Color{0, 0, 0, 1}));
    second = {};
    EXPECT_EQ(loadTexture("Pub/plain").pixels()[0], (Color{1, 1, 1, 1}));  // made anew
}

// The program keeps many textures in static fields: they outlive the window and must show in the next one.
TEST_F(Textures, PicturesComeBackWithANewWindow) {
    Texture loaded = loadTexture("Pub/plain"), made = createTexture(2, 2);
    for (Color& pixel : made.pixels()) pixel = {0, 1, 0, 1};
    made.upload();
    for (int window = 0; window < 2; ++window) {
        AppConfig config = harness::sceneOf([&] {
            gui::drawTexture({0, 0, 100, 100}, loaded);
            gui::drawTexture({100, 0, 100, 100}, made);
        });
        config.assetFolder = folder.string();
        harness::Player player(config);
        player.frame();
        const std::string shot = (folder / "shot.png").string();
        ASSERT_TRUE(player.screenshot(shot));
        SDL_Surface* picture = IMG_Load(shot.c_str());
        ASSERT_TRUE(picture);
        const auto at = [&](int x, int y) {
            Uint8 r, g, b;
            const auto* pixel =
                static_cast<const Uint8*>(picture->pixels) + y * picture->pitch + x * picture->format->BytesPerPixel;
            Uint32 value = 0;
            std::copy_n(pixel, picture->format->BytesPerPixel, reinterpret_cast<Uint8*>(&value));
            SDL_GetRGB(value, picture->format, &r, &g, &b);
            return int(r) << 16 | int(g) << 8 | int(b);
        };
        EXPECT_EQ(at(50, 50), 0xffffff);
        EXPECT_EQ(at(150, 50), 0x00ff00);
        SDL_FreeSurface(picture);
    }
    EXPECT_EQ(loaded.data->gl, 0u);  // no window, no name on the graphics card
}

// A scroll through hundreds of cards: those long out of sight leave memory, come back when they are seen again, and what the
// program has written itself stays.
TEST_F(Textures, PicturesOutOfSightLeaveMemory) {
    write("pictures.txt", "Many/# 512x512 fill white 100\n");
    std::vector<Texture> cards;
    std::size_t shown = 0;
    Texture made = createTexture(512, 512);
    made.pixels()[0] = {1, 0, 0, 1};
    made.upload();
    AppConfig config = harness::sceneOf([&] {
        gui::drawTexture({0, 0, 9, 9}, shown == 0 ? made : cards[shown]);
        for (std::size_t i = shown; i < std::min(cards.size(), shown + 6); ++i) gui::drawTexture({10.f * float(i - shown), 9, 9, 9}, cards[i]);
    });
    config.assetFolder = folder.string();
    config.width = 64, config.height = 36;
    for (int i = 0; i < 120; ++i) cards.push_back(loadTexture("Many/" + std::to_string(i)));
    harness::Player player(config);
    for (Texture& card : cards) card.leavesEarly();
    const auto inMemory = [&] { return std::ranges::count_if(cards, [](const Texture& card) { return card.data->gl != 0; }); };
    const std::string shot = (folder / "shot.png").string();
    for (shown = 0; shown + 6 < cards.size(); shown += 6) {
        player.frames(12);
        ASSERT_TRUE(player.screenshot(shot));
        EXPECT_EQ(std::ranges::count_if(cards.begin() + int(shown), cards.begin() + int(shown) + 6,
                                        [](const Texture& card) { return card.data->gl != 0; }), 6);
        EXPECT_LE(inMemory(), 70);
    }
    EXPECT_EQ(cards[0].data->gl, 0u);
    EXPECT_NE(made.data->gl, 0u);
    shown = 0;
    player.frame();
    ASSERT_TRUE(player.screenshot(shot));
    EXPECT_NE(cards[0].data->gl, 0u);
}

// What is put together for each runner of a race takes megabytes: it is held once, by the card.
TEST_F(Textures, PicturesPutTogetherLeaveMainMemoryOnceDrawn) {
    Texture runner = textureOf({256, 256, std::vector<std::uint8_t>(256 * 256 * 4, 255)});
    AppConfig config = harness::sceneOf([&] { gui::drawTexture({0, 0, 64, 36}, runner); });
    config.width = 64, config.height = 36;
    harness::Player player(config);
    for (const char* name : {"first.png", "second.png"}) {
        const std::string file = (folder / name).string();
        ASSERT_TRUE(player.screenshot(file));
        EXPECT_EQ(runner.data->bytes.capacity(), 0u);
        std::ifstream in(file, std::ios::binary);
        const std::string png{std::istreambuf_iterator<char>(in), {}};
        const Image shown = decodeImage(std::as_bytes(std::span(png)));
        ASSERT_FALSE(shown.bytes.empty());
        EXPECT_EQ(shown.bytes[0], 255) << name;
    }
}

// The game's own manifest: every look exists and paints something.
TEST(Pictures, EveryStandInShowsSomething) {
    setSetting("assets", SOURCE_DIR "/assets");
    prepareStandins();
    std::ifstream in(SOURCE_DIR "/assets/pictures.txt");
    std::string line;
    int checked = 0;
    while (std::getline(in, line)) {
        if (line.empty() || line[0] == '#' || line.starts_with("word ")) continue;
        std::string path = line.substr(0, line.find(' '));
        for (std::size_t open; (open = path.find('{')) != path.npos;) {  // the first of each choice
            const std::size_t end = path.find('}', open), stop = path.find_first_of(",-}", open);
            path = path.substr(0, open) + (path.compare(open, 6, "{lang}") ? path.substr(open + 1, stop - open - 1) : "eng") + path.substr(end + 1);
        }
        if (const std::size_t digits = path.find('#'); digits != path.npos) path.replace(digits, 1, "001");
        const auto standin = findStandin(path);
        ASSERT_TRUE(standin) << path;
        if (standin->width * standin->height > 1'000'000) continue;  // the screens' grounds take their time
        const std::vector<std::uint8_t> bytes = paintStandin(*standin);
        ASSERT_EQ(bytes.size(), std::size_t(standin->width) * standin->height * 4) << path;
        EXPECT_TRUE(std::any_of(bytes.begin(), bytes.end(), [](std::uint8_t b) { return b > 60; })) << path;
        ++checked;
    }
    EXPECT_GT(checked, 200);
    // Tinted by the game, so it must stay white.
    const std::vector<std::uint8_t> white = paintStandin(*findStandin("Line/PT_line1"));
    EXPECT_TRUE(std::all_of(white.begin(), white.end(), [](std::uint8_t b) { return b == 255; }));
}
