// From a line of the manifest to a painted picture: its recipe, colours and letters.
#include "engine/standins.h"

#include "engine/font.h"
#include "engine/log.h"
#include "engine/standins/looks.h"

#include <SDL_ttf.h>
#include <algorithm>
#include <charconv>
#include <cmath>
#include <mutex>
#include <utility>

namespace engine {
namespace paint {
namespace {

// SDL_ttf opens fonts on the main thread only; workers then take turns with them.
struct Fonts {
    std::mutex mutex;
    TTF_Font* serif = nullptr;
    TTF_Font* sans[3] = {};  // Japanese (also Latin), Simplified and Traditional Chinese cut
};

Fonts& fonts() {
    static Fonts& instance = *new Fonts;  // workers may still write while the program ends
    return instance;
}

void openFonts() {
    Fonts& all = fonts();
    if (TTF_Init() != 0) return;
    const std::string& file = font::fontFile(true);
    const auto open = [](const std::string& file, int cut) {
        TTF_Font* font = file.empty() ? nullptr : TTF_OpenFontIndex(file.c_str(), 40, cut);
        if (font) TTF_SetFontHinting(font, TTF_HINTING_NONE);
        return font;
    };
    constexpr std::string_view regions[] = {"JP", "SC", "TC"};
    for (int i = 0; i < 3; ++i) all.sans[i] = open(file, font::regionFace(regions[i]));
    std::string serif = file;  // its sister with serifs lies beside it
    if (const std::size_t at = serif.rfind("Sans"); at != serif.npos) serif.replace(at, 4, "Serif");
    all.serif = open(serif, 0);
    if (!all.serif) all.serif = open(file, 0);
}

// The font set to that size, for who holds the lock; none where there is no font at all.
TTF_Font* fontFor(Lettering::Face face, std::string_view language, float pixels) {
    const Fonts& all = fonts();
    TTF_Font* font = face == Lettering::Serif ? all.serif : all.sans[language == "_sim" ? 1 : language == "_chi" ? 2 : 0];
    if (font) TTF_SetFontSize(font, std::clamp(int(pixels + 0.5f), 5, 900));
    return font;
}

// The letters at a size in pixels, as wide as they are.
Mask letters(std::string_view text, float pixels, const Lettering& style) {
    std::lock_guard lock(fonts().mutex);
    TTF_Font* font = fontFor(style.face, style.language, pixels);
    Mask mask;
    if (!font) return mask;
    SDL_Surface* surface = TTF_RenderUTF8_Blended(font, std::string(text).c_str(), {255, 255, 255, 255});
    if (!surface) return mask;
    mask.width = surface->w;
    mask.height = surface->h;
    mask.cover.resize(std::size_t(mask.width) * mask.height);
    for (int y = 0; y < mask.height; ++y) {
        const auto* row =
            reinterpret_cast<const std::uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
        for (int x = 0; x < mask.width; ++x) mask.cover[std::size_t(y) * mask.width + x] = std::uint8_t(row[x] >> 24);
    }
    SDL_FreeSurface(surface);
    return mask;
}

// "13,2,13,30": so much stays clear at the left, top, right and bottom.
void setMargins(Order& order, std::string_view text) {
    int right = 0, bottom = 0;
    std::sscanf(std::string(text).c_str(), "%d,%d,%d,%d", &order.left, &order.top, &right, &bottom);
    const auto shrink = [](int& size, int& before, int after) {
        before = std::clamp(before, 0, size - 1);
        size -= before;
        size -= std::clamp(after, 0, size - 1);
    };
    shrink(order.width, order.left, right);
    shrink(order.height, order.top, bottom);
}

Order readRecipe(const Standin& standin) {
    Order order;
    order.width = standin.width;
    order.height = standin.height;
    std::string_view text = standin.recipe;
    while (!text.empty()) {
        if (text[0] == ' ') {
            text.remove_prefix(1);
        } else if (text[0] == '"') {
            order.caption = text.substr(1, text.find('"', 1) - 1);
            break;
        } else {
            const std::string_view word = text.substr(0, text.find(' '));
            if (order.look.empty()) order.look = word;
            else if (word.starts_with("lang=")) order.language = word.substr(5);
            else if (word.starts_with("in=")) setMargins(order, word.substr(3));
            else order.words.push_back(word);
            text.remove_prefix(word.size());
        }
    }
    return order;
}

}  // namespace

int Order::number(std::size_t i) const {
    const std::string_view text = word(i);
    const std::size_t first = std::min(text.find_last_not_of("0123456789") + 1, text.size());
    int value = 0;
    std::from_chars(text.data() + first, text.data() + text.size(), value);
    return value;
}

int Order::value(std::string_view name) const {
    for (std::size_t i = 0; i < words.size(); ++i)
        if (words[i].starts_with(name)) return number(i);
    return 0;
}

bool Order::has(std::string_view word) const { return std::find(words.begin(), words.end(), word) != words.end(); }

Color colorNamed(std::string_view name) {
    static constexpr struct { std::string_view name; unsigned hex;
    } colors[] = {{"yellow", 0xe39a1f}, {"orange", 0xe56f24}, {"red", 0xc73a3f},    {"blue", 0x2b6fbe},
                  {"green", 0x2a8d5c},  {"grey", 0x6d7684},   {"brown", 0x7a5236},  {"purple", 0x7b53b5},
                  {"gold", 0xe2b659},   {"navy", 0x1b3157},   {"teal", 0x1f8c8f},   {"white", 0xffffff},
                  {"black", 0x000000},  {"night", 0x0b1a33},  {"silver", 0xb9c4d2}, {"bronze", 0xc0814f},
                  {"straw", 0xfbdf95},  {"pink", 0xe0719c},   {"ivory", 0xfbf5e6},  {"sky", 0x5ab0e8}};
    while (!name.empty() && name.back() >= '0' && name.back() <= '9') name.remove_suffix(1);
    for (const auto& color : colors)
        if (color.name == name) return rgb(color.hex);
    if (!name.empty()) mistake("manifest: no such colour:", name);
    return rgb(0x2c4a63);
}

float chance(int seed, int purpose) {
    std::uint32_t x = std::uint32_t(seed) * 2654435761u ^ std::uint32_t(purpose) * 0x9e3779b9u;
    x = (x ^ x >> 16) * 0x7feb352du;
    x = (x ^ x >> 15) * 0x846ca68bu;
    x ^= x >> 16;
    return float(x >> 8) / float(1 << 24);
}

float widthOf(std::string_view text, float size, std::string_view language) {
    std::lock_guard lock(fonts().mutex);
    int width = 0;
    if (TTF_Font* font = fontFor(Lettering::Sans, language, size))
        TTF_SizeUTF8(font, std::string(text).c_str(), &width, nullptr);
    return float(width);
}

void write(Canvas& canvas, std::string_view text, Rect box, float size, const Ink& ink, const Lettering& style) {
    if (text.empty()) return;
    const float scale = canvas.to.scale();
    Mask mask = letters(text, size * scale, style);
    if (mask.width > box.width * scale)
        mask = letters(text, size * scale * box.width * scale / float(mask.width), style);
    const Vec2 corner = canvas.to({box.x, box.y}), end = canvas.to({box.xMax(), box.yMax()});
    const float free = end.x - corner.x - float(mask.width);
    mask.x = int(std::lround(corner.x + (style.anchor < 0 ? 0 : style.anchor > 0 ? free : free / 2)));
    mask.y = int(std::lround((corner.y + end.y - float(mask.height)) / 2));
    if (style.rimWidth > 0) {
        Mask rim = mask;
        rim.blur(style.rimWidth * scale);
        rim.strengthen(3.5f);
        canvas.fill(rim, style.rim);
    }
    canvas.fill(mask, ink);
}

}  // namespace paint

void prepareStandins() {
    static bool opened = false;   // tried once: a font that isn't there won't come
    if (!std::exchange(opened, true)) paint::openFonts();
}

std::vector<std::uint8_t> paintStandin(const Standin& standin) {
    const paint::Order order = paint::readRecipe(standin);
    paint::Canvas canvas(order.width, order.height);
    paint::Look look = nullptr;
    for (const auto find : {paint::findWidget, paint::findScene, paint::findGirl, paint::findPoster,
                            paint::findRaceLook, paint::findCourseLook, paint::findModelLook})
        if (!look) look = find(order.look);
    if (look) look(canvas, order);
    else mistake("manifest: no such look of a picture:", order.look);
    std::vector<std::uint8_t> art = canvas.bytes();
    if (order.width == standin.width && order.height == standin.height) return art;
    std::vector<std::uint8_t> whole(std::size_t(standin.width) * standin.height * 4);
    for (int y = 0; y < order.height; ++y)
        std::copy_n(&art[std::size_t(y) * order.width * 4], std::size_t(order.width) * 4,
                    &whole[(std::size_t(y + order.top) * standin.width + order.left) * 4]);
    return whole;
}

}  // namespace engine
