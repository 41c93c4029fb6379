// Puts the pictures of the 3D models together.
#include "gui/composition.h"

#include "engine/log.h"
#include "gui/colors.h"
#include "gui/textures.h"
#include "state/prices.h"
#include "state/records.h"

#include <algorithm>
#include <map>
#include <span>

namespace PubF {
namespace {

using engine::Image;

constexpr int firstColor = 10;                // colour codes count from here

int firstPair(int value) { return toInt(CStr(value).substr(0, 2)); }
int lastPair(int value) {
    const std::string digits = CStr(value);
    return toInt(digits.substr(digits.size() - std::min<std::size_t>(digits.size(), 2)));
}

struct Pixel {
    std::uint8_t r, g, b, a;
};
static_assert(sizeof(Pixel) == 4);

std::span<Pixel> pixelsOf(Image& image) { return {reinterpret_cast<Pixel*>(image.bytes.data()), image.bytes.size() / 4}; }
std::span<const Pixel> pixelsOf(const Image& image) {
    return {reinterpret_cast<const Pixel*>(image.bytes.data()), image.bytes.size() / 4};
}

// The layers read so far, by path: every runner needs the same few.
std::map<std::string, Image, std::less<>> layers;
Table<Texture, gMaxGirlSkin + 1> faces;

// Reads those that aren't there yet, all at once.
void readLayers(std::vector<std::string> paths) {
    std::erase_if(paths, [](const std::string& path) { return layers.contains(path); });
    std::vector<Image> images = engine::readImages(paths);
    for (std::size_t i = 0; i < paths.size(); ++i) {
        if (images[i].bytes.empty()) engine::log("composition: no picture", paths[i]);
        layers[paths[i]] = std::move(images[i]);      // an empty one draws nothing
    }
}

const Image& layer(const std::string& path) {
    if (!layers.contains(path)) readLayers({path});
    return layers[path];
}

// What a colour takes away from a white template: only the colour is left of white, and shadows stay darker.
struct Tint {
    int r = 0, g = 0, b = 0;
    explicit Tint(int colorCode) {
        const engine::Color c = ComHorseF::getJockeyColor(colorCode - firstColor, true);
        r = int(c.r * 255 + 0.5f), g = int(c.g * 255 + 0.5f), b = int(c.b * 255 + 0.5f);
    }
    Tint() = default;
    Pixel operator()(Pixel p) const {
        return {std::uint8_t(std::max(p.r - r, 0)), std::uint8_t(std::max(p.g - g, 0)), std::uint8_t(std::max(p.b - b, 0)), p.a};
    }
};

struct Canvas {
    Image image;
    explicit Canvas(int side) : image{side, side, std::vector<std::uint8_t>(std::size_t(side) * std::size_t(side) * 4)} {}

    // Calls back with the canvas's and the layer's pixel wherever the two meet.
    template <class Put>
    void over(const Image& layer, int left, int top, Put put) {
        const int right = std::min(image.width, left + layer.width), bottom = std::min(image.height, top + layer.height);
        for (int y = std::max(top, 0); y < bottom; ++y) {
            Pixel* to = &pixelsOf(image)[std::size_t(y) * std::size_t(image.width)];
            const Pixel* from = &pixelsOf(layer)[std::size_t(y - top) * std::size_t(layer.width)];
            for (int x = std::max(left, 0); x < right; ++x) put(to[x], from[x - left]);
        }
    }
    void copy(const Image& layer, Tint tint = {}) {
        over(layer, 0, 0, [tint](Pixel& to, Pixel from) { to = tint(from); });
    }
    void blend(const Image& layer, Tint tint, int left = 0, int top = 0) {
        over(layer, left, top, [tint](Pixel& to, Pixel from) {
            if (from.a == 0) return;
            from = tint(from);
            const auto mix = [a = from.a](int under, int above) { return std::uint8_t((under * (255 - a) + above * a + 127) / 255); };
            to = {mix(to.r, from.r), mix(to.g, from.g), mix(to.b, from.b), 255};
        });
    }
    Texture finish() { return engine::textureOf(std::move(image)); }
};

int within(int value, int most) { return value >= 1 && value <= most ? value : 1; }
int numberOf(int code, int most) { return code > 10 ? within(code - 10, most) : 1; }   // codes are 10 more

}  // namespace

int Outfit::clothStyle() const { return numberOf(HB, 2); }
int Outfit::hairStyle() const { return numberOf(firstPair(Hair), gMaxGirlHairBase); }
int Outfit::face() const { return numberOf(HR, gMaxGirlSkin); }

Texture Prepare_GirlTexture(const Outfit& outfit) {
    struct Part {
        std::string path;
        int colorCode, left = 0, top = 0;
    };
    std::vector<Part> parts;
    const int jacket = firstPair(outfit.HBColor), bands = lastPair(outfit.HBColor), eyes = lastPair(outfit.HGColor1);
    if (outfit.HB == 12) {
        parts = {{"GirlTex/S2A1_000-00660000", jacket, 66},
                 {"GirlTex/S2B1_000-00660000", bands, 66},
                 {"GirlTex/S2C1_000-00000000", outfit.HC}};
    } else if (outfit.HB == 11) {             // any other value: no clothes over the first style's base
        parts = {{"GirlTex/S1A1_000-00780000", jacket, 78},
                 {"GirlTex/S1B1_000-00000000", bands},
                 {"GirlTex/S1C1_000-00000407", outfit.HC, 0, 407}};
    }
    parts.push_back({"GirlTex/E1_000-04450826", eyes, 445, 826});
    parts.push_back({"GirlTex/F1_000-06230825", eyes, 623, 825});

    const std::string base = "GirlTex/BaseS" + CStr(outfit.clothStyle()) + "_Tune";
    const std::string skin = base + leadingZeros(outfit.face(), 2);
    std::vector<std::string> paths{skin};
    for (const Part& part : parts) paths.push_back(part.path);
    readLayers(paths);

    Canvas canvas(1024);
    canvas.copy(layer(layer(skin).bytes.empty() ? base + "01" : skin));
    for (const Part& part : parts) canvas.blend(layer(part.path), Tint(part.colorCode), part.left, part.top);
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
    Image image = std::move(engine::readImages(std::vector{std::string(path)}).front());
    if (color > 0) std::ranges::transform(pixelsOf(image), pixelsOf(image).begin(), Tint(color + firstColor));
    return engine::textureOf(std::move(image));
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
