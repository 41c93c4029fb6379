// The symbols of the stand-in pictures, as small drawings on a grid of 48 by 48.
#include "engine/standins/looks.h"

#include <algorithm>
#include <cstdlib>

namespace engine::paint {
namespace {

// Layers from the back to the front: a colour letter, for a line its width behind it, then path commands.
constexpr struct { std::string_view name, art; } icons[] = {
    {"close", "c8 M10 10L38 38|c8 M38 10L10 38"},
    {"back", "c6 M22 11L9 24L22 37|c6 M11 24L39 24"},
    {"home", "c M24 6L45 25L39 26L39 41L29 41L29 29L19 29L19 41L9 41L9 26L3 25Z"},
    {"petal", "p M24 45C2 30 6 8 19 3L24 10L29 3C42 8 46 30 24 45Z|w1.2 M24 38L24 16"},
    {"leaf", "e M6 42C4 14 20 4 44 4C44 30 30 44 12 38Z|w1.6 M6 43L34 14"},
    {"spark", "w S4 24 24 23 4.5"},
    {"flake", "w O24 24 15 15"},
    {"tick", "c7.5 M10 25L20 35L39 13"},
    {"plus", "c7 M24 9L24 39|c7 M9 24L39 24"},
    {"minus", "c7 M9 24L39 24"},
    {"left", "c8 M31 8L15 24L31 40"},
    {"right", "c8 M17 8L33 24L17 40"},
    {"up", "c M24 5L43 28L31 28L31 43L17 43L17 28L5 28Z"},
    {"down", "c M24 43L43 20L31 20L31 5L17 5L17 20L5 20Z"},
    {"point", "c M6 18L26 18L26 8L44 24L26 40L26 30L6 30Z"},
    {"lock", "i4.5 M15 22L15 16C15 4 33 4 33 16L33 22|c B9 20 30 23 5|d O24 29 3.4 3.4|d B22.4 29 3.2 8 1"},
    {"horseshoe", "c7 M15 39C3 20 11 8 24 8C37 8 45 20 33 39|d O12 24 1.3 1.3|d O36 24 1.3 1.3|d O24 8.5 1.3 1.3"},
    {"coin", "s O24 25 21 21|g O24 23.5 21 20.5|y O24 23.5 17 16.5|g O24 24 16 15.5|n4 M18 33C10 22 15 14 24 14C33 14 "
             "38 22 30 33"},
    {"credits", "d O24 38 20 8.5|e O24 35 20 8.5|d O24 31 20 8.5|e O24 28 20 8.5|d O24 24 20 8.5|e O24 20 20 9|w2.6 O24 19.5 "
                "15 6|w S5 24 19.5 6.5 2.8"},
    {"gem", "b M13 8L35 8L46 20L24 44L2 20Z|q M13 8L18 20L2 20Z|w M13 8L24 8L18 20Z|q M24 8L35 8L30 20Z|b M35 8L46 "
            "20L30 20Z|q M18 20L30 20L24 44Z|t M2 20L18 20L24 44Z"},
    {"bolt", "o M28 2L8 28L21 28L17 46L40 18L27 18Z|y M26 8L13 25.5L24 25.5L27 20Z"},
    {"heart", "r M24 43C-6 22 7 3 18 6C22 7 24 11 24 13C24 11 26 7 30 6C41 3 54 22 24 43Z|p O15 15 5 4"},
    {"star", "s S5 24 26 22 10|g S5 24 25 21 9.5|y S5 24 25 12 5.4"},
    {"person", "c O24 14 9.5 9.5|c M5 44C5 20 43 20 43 44Z"},
    {"people", "s O13 17 6.5 6.5|s M1 41C1 22 25 22 25 41Z|s O35 17 6.5 6.5|s M23 41C23 22 47 22 47 41Z|c O24 15 8 8|c "
               "M9 44C9 20 39 20 39 44Z"},
    {"globe", "c3.5 O24 24 19 19|c2.6 O24 24 8.5 19|c2.6 M5 24L43 24|c2.6 M8.5 14L39.5 14|c2.6 M8.5 34L39.5 34"},
    {"speaker", "c M5 18L14 18L26 7L26 41L14 30L5 30Z|c3.5 M32 17Q37 24 32 31|c3.5 M37 11Q46 24 37 37"},
    {"note", "c4 M18 36L18 11L38 7L38 32|c O13 36 7 5.5|c O33 32 7 5.5|c7 M18 13L38 9"},
    {"dice", "s B8 9 32 34 7|w B8 6 32 32 7|d O16 14 3 3|d O32 14 3 3|d O24 22 3 3|d O16 30 3 3|d O32 30 3 3"},
    {"pencil", "o M9 32L31 10L39 18L17 40Z|d M6 43L9 32L17 40Z|p M31 10L35 6L43 14L39 18Z"},
    {"rotate", "c4.5 M9 27C6 8 34 2 40 20|c M31 19L46 25L45 9Z|c4.5 M39 29C34 44 14 44 9 33"},
    {"info", "c O24 10 4.6 4.6|c B20 19 8 24 3"},
    {"carrot", "e4.5 M33 15L31 3|e4.5 M34 15L41 4|e4.5 M35 16L46 12|o M29 10C35 9 40 14 39 20C35 30 20 41 4 45C8 29 19 14 29 10Z|s2 M23 "
               "17L28 22|s2 M28 31L24 27|s2 M14 28L19 33"},
    {"cart", "c4 M3 8L11 8L17 32L39 32|c M13 12L44 12L39 27L17 27Z|c O20 40 4 4|c O36 40 4 4"},
    {"bag", "c3.5 M16 17C16 2 32 2 32 17|c M8 15L40 15L43 43L5 43Z"},
    {"play", "c M12 6L42 24L12 42Z"},
    {"apple", "c M24 15C14 9 6 16 8 28C10 39 18 45 24 41C30 45 38 39 40 28C42 16 34 9 24 15Z|c3.5 M24 14Q24 7 30 4"},
    {"f", "c7 M34 8C25 6 22 11 22 18L22 45|c6 M13 23L33 23"},
    {"camera", "c B4 13 40 28 6|c M16 13L20 7L28 7L32 13Z|d O24 27 10 10|l O24 27 6.5 6.5"},
    {"trophy", "g4 M13 10C-2 10 4 26 16 25|g4 M35 10C50 10 44 26 32 25|g M11 5L37 5C37 22 33 29 24 30C15 29 11 22 11 "
               "5Z|y M16 8L21 8C20 17 21 22 23 26C17 23 16 16 16 8Z|s B21.5 29 5 8 1|n B12 36 24 8 2"},
    {"cup", "s4 M13 10C-2 10 4 26 16 25|s4 M35 10C50 10 44 26 32 25|c M11 5L37 5C37 22 33 29 24 30C15 29 11 22 11 5Z|l M16 "
            "8L21 8C20 17 21 22 23 26C17 23 16 16 16 8Z|s B21.5 29 5 8 1|n B12 36 24 8 2|w S5 26 16 6 2.6"},
    {"grandcup", "g4 M13 14C0 14 5 28 16 27|g4 M35 14C48 14 43 28 32 27|v M11 9L37 9C37 24 33 31 24 32C15 31 11 24 11 9Z|q M16 "
                 "12L20 12C20 20 21 25 23 28C17 25 16 19 16 12Z|g B10 7 28 5 2|g S5 24 4 6 2.7|g S5 26 19 6 2.8|g B21.5 31 5 6 "
                 "1|n B12 37 24 8 2|y B15 39 18 3 1"},
    {"ticket", "s M3 14L45 14L45 21C40 22 40 28 45 29L45 37L3 37L3 29C8 28 8 22 3 21Z|c M3 11L45 11L45 19C40 20 40 26 "
               "45 27L45 34L3 34L3 27C8 26 8 20 3 19Z|w1.6 M14 14L14 31|w S5 29 23 8 3.6"},
    {"fire", "r M24 2C27 13 42 19 40 33C38 43 31 46 24 46C17 46 8 42 8 32C8 24 14 21 15 13C19 16 20 19 20 22C24 17 25 "
             "9 24 2Z|o M25 17C27 24 35 27 34 35C33 42 28 44 24 44C19 44 14 41 14 35C14 30 18 28 19 24C21 26 22 27 22 "
             "29C25 26 26 22 25 17Z|y M24 29C25 33 29 35 28 39C27 43 21 43 20 39C19 36 23 34 24 29Z"},
    {"sun", "o S12 24 24 22 14|g O24 24 13 13|y O22 22 8 8"},
    {"cloud", "i O16 29 12 9|i O33 29 12 9|w O24 20 12 12|w O14 27 10 8|w O34 27 10 8|w B10 24 28 11 5"},
    {"rain", "i O24 16 12 11|i O14 22 10 8|i O34 22 10 8|i B10 19 28 11 5|b3.5 M14 34L11 42|b3.5 M25 34L22 42|b3.5 M36 "
             "34L33 42"},
    {"medal", "r M12 3L22 3L28 22L20 22Z|b M36 3L26 3L20 22L28 22Z|g O24 31 14 14|y O24 31 10 10|g S5 24 31.5 8 3.6"},
    {"key", "g5 O14 16 8 8|g5 M20 22L40 42|g5 M33 35L39 29|g4.5 M27 29L32 24"},
    {"clock", "n O24 26 20 20|w O24 26 16 16|d3 M24 26L24 15|d3 M24 26L32 30|n B20 1 8 6 2"},
    {"chest", "n B4 12 40 31 5|c M4 22L4 18C4 6 44 6 44 18L44 22Z|g B4 20 40 4 0|g B19 17 10 12 2|d O24 23 2.2 2.2"},
    {"book", "s B8 5 33 39 4|c B8 3 31 38 4|w B12 37 27 4 1|g2 M14 9L33 9|g S5 24 20 8 3.6"},
    {"drink", "i B19 2 10 7 2|c M18 9L30 9L36 20L36 42Q24 48 12 42L12 20Z|w B14 23 20 13 1|o M26 24L19 30L24 30L22 "
              "35L29 29L24.5 29Z"},
    {"spring", "b O24 34 20 9|q O24 33 15 6|w3 M15 24Q10 18 15 13Q19 8 15 4|w3 M25 24Q20 18 25 13Q29 8 25 4|w3 M35 "
               "24Q30 18 35 13Q39 8 35 4"},
    {"shard", "v M24 2L38 17L31 45L15 42L8 19Z|q M24 2L27 22L8 19Z|w M24 2L38 17L27 22Z|p M27 22L31 45L15 42Z"},
    {"stone", "e O24 26 20 18|q O20 20 10 7|g3 M18 35C12 25 16 17 24 17C32 17 36 25 30 35"},
    {"flag", "n3.5 M11 3L11 46|c M12 5C22 0 30 11 42 5L42 26C30 32 22 21 12 26Z"},
    {"wing", "c M5 40C10 14 24 6 45 5C42 12 38 15 32 17C37 17 39 18 40 19C35 25 30 26 25 27C29 28 31 29 32 31C24 37 16 "
             "35 5 40Z|w2 M9 37C15 24 24 17 34 12"},
    {"dumbbell", "i B12 21 24 6 1|c B5 10 9 28 3|c B34 10 9 28 3|s B1 16 5 16 2|s B42 16 5 16 2"},
    {"burst", "o S9 24 24 23 11|y S9 24 24 14 7|w O24 24 4 4"},
    {"target", "r O24 24 21 21|w O24 24 16 16|r O24 24 11 11|w O24 24 6 6|r O24 24 3 3"},
    {"swift", "c6 M7 40C7 16 20 13 33 14|c M30 3L45 15L29 26Z|l3 M17 42C17 29 22 26 30 25"},
    {"girls", "n O24 20 18 18|n B6 20 36 22 8|k O24 23 12 14|n M11 22C10 4 38 4 37 22C32 20 29 16 28 13C24 19 17 21 11 "
              "22Z|d O19 25 2 3|d O29 25 2 3|r2 M20 32Q24 35 28 32"},
    {"arrows", "c M24 3L40 19L31 19L31 25L17 25L17 19L8 19Z|s M24 21L40 37L31 37L31 44L17 44L17 37L8 37Z"},
    {"split", "c4.5 M24 45L24 28Q24 20 12 15|c4.5 M24 28Q24 20 36 15|c M4 12L17 6L15 21Z|c M44 12L31 6L33 21Z"},
    {"list", "c O9 11 4 4|c O9 24 4 4|c O9 37 4 4|c B18 8 26 6 3|c B18 21 26 6 3|c B18 34 26 6 3"},
    {"gift", "r B5 20 38 24 3|s B3 13 42 10 3|g B20 13 8 31 0|g3.5 M24 12C10 12 12 1 18 3C22 4 24 9 24 12C24 9 26 4 30 "
             "3C36 1 38 12 24 12"},
    {"share", "c3.5 M13 24L35 11|c3.5 M13 24L35 37|c O12 24 7 7|c O36 10 7 7|c O36 38 7 7"},
    {"skip", "c M5 8L23 24L5 40Z|c M22 8L40 24L22 40Z|c B39 8 5 32 1"},
    {"gear", "c7.5 M24 4L24 44|c7.5 M4 24L44 24|c7.5 M10 10L38 38|c7.5 M38 10L10 38|c O24 24 14.5 14.5|d O24 24 6.5 6.5"},
    {"mail", "s B4 12 40 28 4|c B4 9 40 28 4|s3 M7 13L24 26L41 13"},
    {"chat", "c B4 6 40 27 12|c M12 29L9 44L25 32Z|d O15 20 2.8 2.8|d O24 20 2.8 2.8|d O33 20 2.8 2.8"},
    {"tasks", "n B8 7 32 38 4|w B12 13 24 28 2|g B17 3 14 9 3|e3.4 M15 21L18 24L23 18|i3.2 M27 21L32 21|e3.4 M15 32L18 "
              "35L23 29|i3.2 M27 32L32 32"},
    {"podium", "i B3 28 14 16 1|g B17 20 14 24 1|n B31 33 14 11 1|y S5 24 10 9 4.2|w2.4 M22 28L24 26L24 36"},
    {"crown", "g M6 38L3 13L14 22L24 7L34 22L45 13L42 38Z|o B6 35 36 6 2|r O24 27 3.6 3.6|q O12.5 29 2.5 2.5|q O35.5 29 2.5 "
              "2.5"},
    {"hammer", "n6.5 M12 43L29 19|c M19 9L28 4L43 16L40 24L35 22L31 28L20 20L24 14Z"},
    {"shirt", "c M16 5Q24 12 32 5L46 14L40 25L35 22L35 44L13 44L13 22L8 25L2 14Z|l M16 5Q24 12 32 5L27 20L24 24L21 20Z"},
    {"boots", "c M9 4L21 4L21 30L22 40L22 44L4 44Q3 37 9 34Z|c M27 4L39 4L39 34Q45 37 44 44L26 44L26 40L27 30Z|l B9 4 12 6 "
              "1|l B27 4 12 6 1"},
    {"helmet", "c M5 28C4 8 18 4 25 4C38 4 45 14 44 28Z|s M3 27L46 27Q48 34 41 34L5 34Z|l O25 5 4 3"},
    {"calendar", "s B5 8 38 36 4|w B8 19 32 22 1|r B5 7 38 10 4|d3 M14 3L14 11|d3 M34 3L34 11|e3.5 M16 30L22 36L33 24"},
    {"trash", "c B11 16 26 28 3|c B6 9 36 5 2|c B18 4 12 6 2|s2.6 M18 21L18 38|s2.6 M24 21L24 38|s2.6 M30 21L30 38"},
    {"send", "c M3 22L46 3L34 43L22 30Z|s M22 30L46 3L27 33L24 44Z"},
    {"search", "c5.5 O20 20 13 13|c7.5 M31 31L42 42"},
    {"refresh", "c5.5 M8 26C7 13 17 8 25 9|c M24 1L36 9L24 18Z|c5.5 M40 22C41 35 31 40 23 39|c M24 30L12 39L24 47Z"},
    {"hourglass", "n B9 2 30 6 2|n B9 40 30 6 2|w M13 8L35 8C35 18 27 21 27 24C27 27 35 30 35 40L13 40C13 30 21 27 21 "
                  "24C21 21 13 18 13 8Z|o M16 39L32 39C31 33 25 31 24 28C23 31 17 33 16 39Z|o M17 15L31 15C29 19 25 21 24 "
                  "23C23 21 19 19 17 15Z"},
    {"finish", "n3.5 M9 3L9 46|w B11 5 34 24 0|d B11 5 8.5 8 0|d B28 5 8.5 8 0|d B19.5 13 8.5 8 0|d B36.5 13 8.5 8 0|d B11 21 "
               "8.5 8 0|d B28 21 8.5 8 0"},
    {"upstar", "s S5 24 31 17 8|g S5 24 30 16.5 8|c M24 0L38 13L30 13L30 17L18 17L18 13L10 13Z"},
    {"more", "c O9 24 5.5 5.5|c O24 24 5.5 5.5|c O39 24 5.5 5.5"},
    {"rail", "c4 M2 14L46 14|c4 M2 26L46 26|c5 M10 8L10 43|c5 M38 8L38 43|e4 M2 43L46 43"},
    {"male", "c5 O19 29 13 13|c5 M28.5 19.5L42 6|c5 M30 6L42 6L42 18"},
    {"female", "c5 O24 17 13 13|c5 M24 30L24 46|c5 M15 38L33 38"},
    {"whip", "n5 M8 42L30 18|d2.5 M30 18Q44 2 40 22"},
};

Color layerColor(char letter, Color main) {
    switch (letter) {
        case 'l': return lighter(main, 0.45f);
        case 's': return darker(main, 0.35f);
        case 'w': return white;
        case 'g': return rgb(0xedb63f);
        case 'y': return rgb(0xffe69a);
        case 'd': return rgb(0x26324a);
        case 'r': return rgb(0xd8434a);
        case 'b': return rgb(0x3a8fe0);
        case 'q': return rgb(0xa9dcff);
        case 't': return rgb(0x2568b8);
        case 'e': return rgb(0x35a873);
        case 'o': return rgb(0xf08a2c);
        case 'n': return rgb(0x8a5a2e);
        case 'p': return rgb(0xf59dba);
        case 'v': return rgb(0x8d6be0);
        case 'i': return rgb(0xc3cedb);
        case 'k': return rgb(0xffe0cb);
        default: return main;
    }
}

// Flags fill the square; the caller cuts them to a circle or a card.
void flag(Canvas& canvas, std::string_view region) {
    const auto area = [&](float x, float y, float w, float h, Color color) {
        canvas.fill(Path().box(x, y, w, h), color);
    };
    if (region == "hk") {
        area(0, 0, 48, 48, rgb(0xd32b33));
        for (int i = 0; i < 5; ++i)
            canvas.fill(
                Path().add(Path().draw("M0 0C-9 -6 -6 -17 3 -16C0 -13 7 -8 0 0Z"), move(24, 24) * turn(72.f * i)),
                white);
    } else if (region == "jp") {
        area(0, 0, 48, 48, white);
        canvas.fill(Path().circle(24, 24, 12), rgb(0xcc2940));
    } else if (region == "us") {
        for (int i = 0; i < 9; ++i) area(0, 48.f * i / 9, 48, 48.f / 9, i % 2 ? white : rgb(0xc23a45));
        area(0, 0, 24, 26.7f, rgb(0x2f4584));
        for (int i = 0; i < 9; ++i)
            canvas.fill(Path().star(5, 5 + 7.f * (i % 3), 5.5f + 8.f * (i / 3), 3, 1.2f), white);
    } else if (region == "eu") {
        area(0, 0, 48, 48, rgb(0x23479b));
        for (int i = 0; i < 12; ++i) {
            const Vec2 at = turn(30.f * i)({0, -15});
            canvas.fill(Path().star(5, 24 + at.x, 24 + at.y, 3.6f, 1.5f), rgb(0xffd447));
        }
    } else {  // Australia
        area(0, 0, 48, 48, rgb(0x1d3a84));
        for (const auto& [width, color] : {std::pair(6.f, white), std::pair(2.6f, rgb(0xd0343f))})
            canvas.fill(Path().draw("M-3 -3L27 23").add(Path().draw("M27 -3L-3 23")).stroke(width), color);
        for (const auto& [width, color] : {std::pair(8.f, white), std::pair(4.4f, rgb(0xd0343f))})
            canvas.fill(Path().box(12 - width / 2, 0, width, 21).box(0, 10 - width / 2, 25, width), color);
        area(25, 0, 23, 24, rgb(0x1d3a84));
        area(0, 21, 48, 27, rgb(0x1d3a84));
        canvas.fill(Path().draw("S7 12 34 6.5 3 S7 36 10 4 1.8 S7 36 39 4 1.8 S7 42 22 3.6 1.6 S7 29 24 3.6 1.6"),
                    white);
    }
}

}  // namespace

bool drawIcon(Canvas& canvas, std::string_view name, float x, float y, float size, Color color) {
    const Map before = canvas.to;
    canvas.to = before * move(x - size / 2, y - size / 2) * zoom(size / 48);
    bool found = false;
    if (name.starts_with("flag_")) {
        flag(canvas, name.substr(5));
        found = true;
    }
    for (const auto& icon : icons) {
        if (found || icon.name != name) continue;
        found = true;
        for (std::string_view art = icon.art; !art.empty();) {
            const std::string_view layer = art.substr(0, art.find('|'));
            art.remove_prefix(std::min(layer.size() + 1, art.size()));
            const std::size_t gap = layer.find(' ');
            const float width = std::strtof(std::string(layer.substr(1, gap - 1)).c_str(), nullptr);
            Path path = Path().draw(layer.substr(gap + 1));
            if (width > 0) path = path.stroke(width);
            const Color main = layerColor(layer[0], color);
            canvas.fill(path, {lighter(main, 0.16f), darker(main, 0.1f), {0, 4}, {0, 44}});
        }
    }
    canvas.to = before;
    return found;
}

}  // namespace engine::paint
