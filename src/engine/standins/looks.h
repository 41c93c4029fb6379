// What the painters share: the order to paint, the palette, lettering, icons and characters.
#pragma once
#include "engine/standins/canvas.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::paint {

// One recipe of the manifest, taken apart: "pill yellow1 lang=_eng "START"" gives the look "pill", the word "yellow1",
// the caption "START" and the language.
struct Order {
    int width = 0, height = 0;      // of what is painted
    int left = 0, top = 0;          // its place in the picture
    std::string_view look;
    std::vector<std::string_view> words;
    std::string_view caption, language;

    std::string_view word(std::size_t i) const { return i < words.size() ? words[i] : std::string_view(); }
    int number(std::size_t i) const;  // of the digits at the word's end; 0 without
    int value(std::string_view name) const;  // the number behind "room=" and the like; 0 without
    bool has(std::string_view word) const;
};

using Look = void (*)(Canvas&, const Order&);
Look findWidget(std::string_view name);  // buttons, panels, badges: widgets.cpp
Look findScene(std::string_view name);   // backgrounds, cloth: places.cpp
Look findGirl(std::string_view name);    // characters: girls.cpp
Look findRaceLook(std::string_view name);  // what only the race screens show: races.cpp
Look findCourseLook(std::string_view name);  // grounds and buildings of the racecourses: courses.cpp
Look findModelLook(std::string_view name);  // what the characters' models wear: models.cpp
Look findPoster(std::string_view name);  // illustrated buttons and banners: posters.cpp

// The palette: racing green, night blue and warm gold.
inline const Color green = rgb(0x14513f), navy = rgb(0x12213d), ink = rgb(0x0a1526), gold = rgb(0xe2b659),
                   paleGold = rgb(0xffeab0), ivory = rgb(0xfbf5e6), white = rgb(0xffffff);
Color colorNamed(std::string_view name);  // "yellow", "blue2".. : digits behind the name don't count

// A repeatable number in [0, 1) for each seed and purpose.
float chance(int seed, int purpose);

// A text on one line in the middle of a box, made smaller where it doesn't fit. Units are the canvas's.
struct Lettering {
    enum Face { Sans, Serif } face = Sans;
    std::string_view language;
    Color rim = {0, 0, 0, 0};  // a soft edge around the letters
    float rimWidth = 0;
    int anchor = 0;            // -1 left, 0 middle, 1 right
};
void write(Canvas& canvas, std::string_view text, Rect box, float size, const Ink& ink, const Lettering& style = {});
float widthOf(std::string_view text, float size, std::string_view language);

// A small shield with a race class or a place ("INT", "G1", "2"), each in its own colour wherever it stands.
void drawShield(Canvas& canvas, std::string_view letters, Rect place);
// The texts between the '|' of a caption.
std::vector<std::string_view> pieces(std::string_view caption, char mark = '|');

// A symbol in a square around (x, y); `color` is its main colour. False for a name that has none.
bool drawIcon(Canvas& canvas, std::string_view name, float x, float y, float size, Color color);

// A character. Each number is a person of her own; (0, 0) is between her eyes and her head is about 245 units high, her
// feet stand at y = 860.
void drawGirl(Canvas& canvas, int number);
// Which way to wear her hair ("cut", "fringe"), which eyes ("look"), "mouth", "pattern" on her jacket or "extra" she has, counted
// from 0; -1 for anything else.
int portraitTrait(int number, std::string_view kind);
// The same face for a model, whose head it covers from (-75, -104) to (75, 93), with closed eyes and without a mouth. Those
// are pieces that lie over it: open eyes with their brows between (4, -52) and (72, 51) or at the mirrored place, whose iris
// comes in a colour of its own, and a mouth between (-22, 50) and (22, 82).
Color skinTone(int number);         // 1 to 5
void drawModelFace(Canvas& canvas, int skin);
void drawModelEye(Canvas& canvas, int skin, float side);
void drawModelIris(Canvas& canvas, float side);
void drawModelMouth(Canvas& canvas, int skin, int mouth);
void drawModelPattern(Canvas& canvas, int pattern);   // of a jacket, which lies from (-95, 100) to (95, 410)
void drawLandscape(Canvas& canvas, std::string_view mood);  // "day", "dawn", "dusk", "night"
void drawPlace(Canvas& canvas, std::string_view name);      // these and the rooms, each 1920 by 1080 units

}  // namespace engine::paint
