// Puts the pictures of the 3D models together.
#include "gui/composition.h"

#include "gui/textures.h"
#include "stable/colors.h"
#include "state/prices.h"
#include "state/records.h"
#include "state/roster.h"

#include <algorithm>
#include <map>

namespace PubF {
namespace {

constexpr int firstColor = 10;                // colour codes count from here

int firstPair(int value) { return toInt(CStr(value).substr(0, 2)); }
int lastPair(int value) {
    const std::string digits = CStr(value);
    return toInt(digits.substr(digits.size() - std::min<std::size_t>(digits.size(), 2)));
}

struct Pixel {
    std::uint8_t r, g, b, a;
};

std::uint8_t toByte(float part) { return std::uint8_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

// Rows from the top.
struct Image {
    int width = 0, height = 0;
    std::vector<Pixel> pixels;

    Texture finish() const {
        Texture texture = engine::createTexture(width, height);
        const auto to = texture.pixels();
        for (int row = 0; row < height; ++row) {
            const Pixel* from = &pixels[std::size_t(height - 1 - row) * std::size_t(width)];
            for (int x = 0; x < width; ++x) {
                to[std::size_t(row) * std::size_t(width) + std::size_t(x)] = {float(from[x].r) / 255, float(from[x].g) / 255,
                                                                              float(from[x].b) / 255, float(from[x].a) / 255};
            }
        }
        texture.upload();
        return texture;
    }
};

Image read(Texture texture) {
    Image image{texture.width(), texture.height(), {}};
    const auto from = texture.pixels();
    image.pixels.reserve(from.size());
    for (int row = image.height - 1; row >= 0; --row) {
        for (const engine::Color& c : from.subspan(std::size_t(row) * std::size_t(image.width), std::size_t(image.width))) {
            image.pixels.push_back({toByte(c.r), toByte(c.g), toByte(c.b), toByte(c.a)});
        }
    }
    return image;
}

// The layers read so far, by path. Reading costs more than all the rest, and every runner needs the same few.
std::map<std::string, Image, std::less<>> layers;
Table<Texture, gMaxGirlSkin + 1> faces;

const Image& layer(const std::string& path, const std::string& fallback = {}) {
    const auto found = layers.find(path);
    if (found != layers.end()) return found->second;
    Texture texture;
    LoadTextureFromRes(texture, path);
    if (!texture && !fallback.empty()) return layers[path] = layer(fallback);
    return layers[path] = read(texture);      // an empty one draws nothing
}

// What a colour takes away from a white template: only the colour is left of white, and shadows stay darker.
struct Tint {
    int r = 0, g = 0, b = 0;
    explicit Tint(int colorCode) {
        const engine::Color c = ComHorseF::getJockeyColor(colorCode - firstColor, true);
        r = toByte(c.r), g = toByte(c.g), b = toByte(c.b);
    }
    Tint() = default;
    Pixel operator()(Pixel p) const {
        return {std::uint8_t(std::max(p.r - r, 0)), std::uint8_t(std::max(p.g - g, 0)), std::uint8_t(std::max(p.b - b, 0)), p.a};
    }
};

struct Canvas : Image {
    Canvas(int side) : Image{side, side, std::vector<Pixel>(std::size_t(side) * std::size_t(side))} {}

    // Calls back with the canvas's and the image's pixel wherever the two meet.
    template <class Put>
    void over(const Image& image, int left, int top, Put put) {
        const int right = std::min(width, left + image.width), bottom = std::min(height, top + image.height);
        for (int y = std::max(top, 0); y < bottom; ++y) {
            Pixel* to = &pixels[std::size_t(y) * std::size_t(width)];
            const Pixel* from = &image.pixels[std::size_t(y - top) * std::size_t(image.width)];
            for (int x = std::max(left, 0); x < right; ++x) put(to[x], from[x - left]);
        }
    }
    void copy(const Image& image, Tint tint = {}) {
        over(image, 0, 0, [tint](Pixel& to, Pixel from) { to = tint(from); });
    }
    void blend(const Image& image, Tint tint, int left = 0, int top = 0) {
        over(image, left, top, [tint](Pixel& to, Pixel from) {
            if (from.a == 0) return;
            from = tint(from);
            const auto mix = [a = from.a](int under, int above) { return std::uint8_t((under * (255 - a) + above * a + 127) / 255); };
            to = {mix(to.r, from.r), mix(to.g, from.g), mix(to.b, from.b), 255};
        });
    }
};

int within(int value, int most) { return value >= 1 && value <= most ? value : 1; }

}  // namespace

int Outfit::clothStyle() const { return within(HB - 10, 2); }
int Outfit::hairStyle() const { return within(firstPair(Hair) - 10, gMaxGirlHairBase); }
int Outfit::face() const { return within(HR - 10, gMaxGirlSkin); }

Outfit rosterOutfit(int row) {
    return {gHORHR[row], gHORHair[row], gHORHair2[row], gHORHB[row], gHORHBColor[row], gHORHC[row], gHORHGColor1[row]};
}

Texture Prepare_GirlTexture(const Outfit& outfit) {
    const int style = outfit.clothStyle();
    const std::string base = "GirlTex/BaseS" + CStr(style) + "_Tune";
    Canvas canvas(1024);
    canvas.copy(layer(base + leadingZeros(outfit.face(), 2), base + "01"));

    const Tint jacket(firstPair(outfit.HBColor)), bands(lastPair(outfit.HBColor)), trimmings(outfit.HC);
    if (outfit.HB == 12) {
        canvas.blend(layer("GirlTex/S2A1_000-00660000"), jacket, 66, 0);
        canvas.blend(layer("GirlTex/S2B1_000-00660000"), bands, 66, 0);
        canvas.blend(layer("GirlTex/S2C1_000-00000000"), trimmings);
    } else if (outfit.HB == 11) {             // any other value: no clothes over the first style's base
        canvas.blend(layer("GirlTex/S1A1_000-00780000"), jacket, 78, 0);
        canvas.blend(layer("GirlTex/S1B1_000-00000000"), bands);
        canvas.blend(layer("GirlTex/S1C1_000-00000407"), trimmings, 0, 407);
    }
    const Tint eyes(lastPair(outfit.HGColor1));
    canvas.blend(layer("GirlTex/E1_000-04450826"), eyes, 445, 826);
    canvas.blend(layer("GirlTex/F1_000-06230825"), eyes, 623, 825);
    return canvas.finish();
}

Texture Prepare_GirlHairTexture(const Outfit& outfit) {
    const int style = outfit.hairStyle(), streaks = lastPair(outfit.Hair2);
    Canvas canvas(512);
    canvas.copy(layer("GirlTex/Base_hair" + CStr(style)), Tint(lastPair(outfit.Hair)));
    if (streaks > firstColor) {
        canvas.blend(layer(std::string("GirlTex/hair") + "ABC"[style - 1] + "_A1_000-00010001"), Tint(streaks));
    }
    return canvas.finish();
}

Texture Prepare_GirlNoTexture(int number) {
    Canvas canvas(128);
    canvas.copy(layer("GirlTex/CharacterNumber_BG"));
    if (number >= 1 && number <= 20) canvas.blend(layer("GirlTex/CharacterNumber" + CStr(number)), Tint(0));   // in black
    return canvas.finish();
}

Texture Init_Texture(std::string_view path, int color) {
    Texture source;
    LoadTextureFromRes(source, path);
    if (!source) return {};
    Image image = read(source);
    if (color > 0) std::ranges::transform(image.pixels, image.pixels.begin(), Tint(color + firstColor));
    return image.finish();
}

const Texture& girlFaceSkin(int face) {
    Texture& slot = faces[within(face, gMaxGirlSkin)];
    if (!slot) LoadTextureFromRes(slot, "GirlTex/basehead_2D_View_Tune" + leadingZeros(within(face, gMaxGirlSkin), 2));
    if (!slot) LoadTextureFromRes(slot, "GirlTex/basehead_2D_View_Tune01");
    return slot;
}

void Reset_Texture() {
    layers.clear();
    faces.clear();
}

}  // namespace PubF
