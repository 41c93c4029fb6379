// The stand-in characters: young women in racing silks, each number with her own hair, eyes, colours and pose.
#include "engine/standins/looks.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace engine::paint {
namespace {

// In colours that the models can have, too: one person looks the same as a picture and in a race.
constexpr unsigned hairColors[] = {0x52240a, 0x343434, 0x764627, 0xe7cd8b, 0xac5a22, 0xdfdfde, 0xfca5a5, 0x8f84ae,
                                   0x74a6d9, 0xce0a0a, 0x995f1d, 0x646464, 0x3a5f4b, 0xf1881c, 0x507bb1, 0x652525};
constexpr unsigned eyeColors[] = {0x507bb1, 0x66c8ad, 0x995f1d, 0x8f84ae, 0xce0a0a, 0x74a6d9, 0xf1881c, 0x3a5f4b};
constexpr unsigned skinColors[] = {0xffe4d2, 0xffdcc4, 0xfbd0b0, 0xf0bd98, 0xd99f78};
constexpr unsigned silkColors[][2] = {{0x3a5f4b, 0xebc00a}, {0x507bb1, 0xf4f4f4}, {0xce0a0a, 0xf4f4f4}, {0xebc00a, 0x343434},
                                      {0x8f84ae, 0xebc00a}, {0xf4f4f4, 0xce0a0a}, {0x66c8ad, 0xf4f4f4}, {0xf0620a, 0x343434},
                                      {0xfca5a5, 0xf4f4f4}, {0x343434, 0xce0a0a}, {0x74a6d9, 0xebc00a}, {0x652525, 0xe7cd8b}};

struct Person {
    explicit Person(int number) {
        const auto pick = [&](int purpose, int count) { return int(chance(number, purpose) * float(count)); };
        hair = rgb(hairColors[pick(1, std::size(hairColors))]);
        eyes = rgb(eyeColors[pick(2, std::size(eyeColors))]);
        skin = rgb(skinColors[pick(3, std::size(skinColors))]);
        const auto& silks = silkColors[pick(4, std::size(silkColors))];
        silk = rgb(silks[0]);
        second = rgb(silks[1]);
        cut = pick(5, 10);
        fringe = pick(6, 6);
        pattern = pick(7, 8);
        pose = pick(8, 4);
        extra = pick(9, 7);
        chin = pick(12, 3);
        look = pick(13, 4);
        parted = chance(number, 14) < 0.5f;
        mouth = pick(10, 3);
        skirt = pick(11, 2);
    }
    Color hair, eyes, skin, silk, second;
    int cut, fringe, pattern, pose, extra, mouth, skirt, chin, look;
    bool parted;   // her fringe falls to the other side
};

const Map mirror = zoom(-1, 1);

struct Painter {
    Canvas& canvas;
    Person p;
    Color hairLine = darker(p.hair, 0.55f), skinLine = mix(p.skin, rgb(0x9c4a34), 0.55f),
          skinShade = mix(p.skin, rgb(0xd98468), 0.42f);
    Color clothLine = rgb(0x27293c, 0.75f);

    void shape(const Path& path, const Ink& ink, Color line, float width = 2.6f) {
        canvas.fill(path, ink);
        canvas.fill(path.stroke(width), line);
    }
    void shape(std::string_view art, const Ink& ink, Color line, float width = 2.6f) {
        shape(Path().draw(art), ink, line, width);
    }
    void both(std::string_view art, const Ink& ink, Color line, float width = 2.6f) {  // and its mirror image
        const Path path = Path().draw(art);
        shape(path, ink, line, width);
        shape(Path().add(path, mirror), ink, line, width);
    }
    void line(std::string_view art, float width, float end, Color color) {
        canvas.fill(Path().draw(art).stroke(width, end), color);
    }
    void bothLines(std::string_view art, float width, float end, Color color) {
        const Path path = Path().draw(art);
        canvas.fill(path.stroke(width, end), color);
        canvas.fill(Path().add(path, mirror).stroke(width, end), color);
    }
    void limb(std::string_view art, float width, const Ink& ink, Color line) {
        const Path path = Path().draw(art);
        canvas.fill(path.stroke(width + 5), line);
        canvas.fill(path.stroke(width), ink);
    }
    Ink hairInk(float top, float bottom) const {
        return {lighter(p.hair, 0.14f), darker(p.hair, 0.25f), {0, top}, {0, bottom}};
    }

    void hairBehind() {
        const Ink ink{darker(p.hair, 0.12f), darker(p.hair, 0.4f), {0, -100}, {0, 300}};
        shape("M-90 0C-104 -82 -62 -130 0 -130C62 -130 104 -82 90 0C94 44 72 82 44 92Q0 74 -44 92C-72 82 -94 44 -90 0Z",
              ink, hairLine);
        switch (p.cut) {
            case 0:  // long and straight
                shape("M-90 0C-106 -82 -62 -130 0 -130C62 -130 106 -82 90 0C104 90 120 200 104 330Q84 318 70 340Q36 "
                      "322 0 342Q-36 322 -70 340Q-84 318 -104 330C-120 200 -104 90 -90 0Z",
                      ink, hairLine);
                break;
            case 1:  // a bob
                shape("M-92 0C-106 -82 -62 -130 0 -130C62 -130 106 -82 92 0C112 50 112 92 84 112Q40 96 0 100Q-40 96 "
                      "-84 112C-112 92 -112 50 -92 0Z",
                      ink, hairLine);
                break;
            case 2:  // a high ponytail
                shape("M40 -112C120 -170 190 -90 172 30C166 90 186 130 150 196C146 150 122 130 118 70C114 10 104 -40 "
                      "40 -70Z",
                      ink, hairLine);
                line("M76 -112C140 -110 150 -30 146 40C144 90 156 120 152 160", 3, 1, hairLine);
                break;
            case 3:  // two tails
                both("M76 -66C150 -104 186 -20 168 80C160 140 176 180 138 246C134 190 110 170 108 100C106 50 110 0 76 "
                     "-30Z",
                     ink, hairLine);
                bothLines("M100 -62C146 -50 142 40 138 90C136 140 146 160 141 206", 3, 1, hairLine);
                break;
            case 4:  // two buns
                both("O72 -104 36 34", ink, hairLine);
                bothLines("M56 -118Q80 -130 92 -104Q86 -86 68 -92", 3, 1, hairLine);
                break;
            case 5:  // long waves
                shape("M-90 0C-106 -82 -62 -130 0 -130C62 -130 106 -82 90 0C130 40 96 80 122 120C146 160 104 190 126 "
                      "236C134 262 112 290 84 286Q0 250 -84 286C-112 290 -134 262 -126 236C-104 190 -146 160 -122 "
                      "120C-96 80 -130 40 -90 0Z",
                      ink, hairLine);
                break;
            case 7:  // short, with tips that stand out
                both("M80 -20C116 10 124 50 108 92C102 74 94 64 78 60Z", ink, hairLine);
                both("M70 40C98 62 100 92 84 116C80 100 70 90 58 88Z", ink, hairLine);
                break;
            case 8:  // half up, with a large bow behind
                shape("M-88 0C-104 -82 -62 -130 0 -130C62 -130 104 -82 88 0C112 80 112 170 92 250Q70 236 52 256Q0 240 "
                      "-52 256Q-70 236 -92 250C-112 170 -112 80 -88 0Z",
                      ink, hairLine);
                both("M6 -118C34 -152 108 -156 110 -122C110 -90 44 -88 6 -108Z",
                     {lighter(p.silk, 0.2f), darker(p.silk, 0.15f), {0, -176}, {0, -100}}, clothLine);
                break;
            default:  // braids, which lie in front of the shoulder
                break;
        }
    }

    void legs() {
        const Ink white{ivory, rgb(0xd9d5cd), {0, 380}, {0, 700}};
        const Ink skin{p.skin, skinShade, {-60, 0}, {70, 0}};
        both("M4 420L66 396C84 480 72 600 58 716L18 716C16 600 8 500 4 420Z", p.skirt ? skin : white,
             p.skirt ? skinLine : clothLine);
        const Color boot = p.skirt ? mix(p.second, white.from, 0.15f) : rgb(0x2a2530);
        both("M12 690Q40 704 66 690C64 770 56 850 56 916Q70 940 74 962Q74 974 50 974L20 974Q14 960 20 920C20 840 12 "
             "770 12 690Z",
             {lighter(boot, 0.12f), darker(boot, 0.3f), {0, 690}, {0, 970}}, clothLine);
        both("M11 686Q40 702 68 686L66 720Q40 734 12 720Z", p.skirt ? Ink(p.silk) : Ink(rgb(0x9a6235)), clothLine);
        bothLines("M28 740C30 800 34 850 34 900", 5, 1, clear(paint::white, 0.28f));
    }

    void jacket() {
        if (p.skirt) {
            shape("M-58 330L-112 506Q-56 530 0 524Q56 530 112 506L58 330Z",
                  {lighter(p.second, 0.1f), darker(p.second, 0.18f), {0, 330}, {0, 520}}, clothLine);
            for (const char* fold : {"M-30 350L-62 514", "M-10 350L-20 520", "M12 350L22 520", "M32 350L64 514"})
                line(fold, 2.4f, 1, clear(clothLine, 0.4f));
        }
        const Path torso = Path().draw("M-30 112C-60 118 -86 124 -94 152C-98 204 -62 280 -56 336L-68 402Q0 424 68 "
                                       "402L56 336C62 280 98 204 94 152C86 124 60 118 30 112Q0 134 -30 112Z");
        canvas.fill(torso, {lighter(p.silk, 0.1f), darker(p.silk, 0.16f), {0, 112}, {0, 410}});
        const Mask inside = canvas.mask(torso);
        canvas.clip = &inside;
        pattern();
        canvas.fill(Path().draw("M40 100Q30 260 46 430L120 430L120 100Z"), rgb(0x14163a, 0.14f));
        canvas.clip = nullptr;
        canvas.fill(torso.stroke(2.6f), clothLine);
        shape("M-57 326Q0 346 57 326L59 350Q0 370 -59 350Z", rgb(0x2a2530), clothLine);
        shape("B-13 330 26 24 4", gold, clothLine);
    }

    void pattern() {
        const Ink second = p.second;
        Path path;
        switch (p.pattern) {
            case 0: path.draw("M-110 130L-60 90L110 330L110 410Z"); break;
            case 1: path.draw("B-120 170 240 36 0 B-120 246 240 36 0"); break;
            case 2: path.draw("B-76 90 26 330 0 B-13 90 26 330 0 B50 90 26 330 0"); break;
            case 3:
                for (int row = 0; row < 5; ++row)
                    for (int i = -2; i <= 2; ++i) path.star(4, 46.f * i + (row % 2 ? 23 : 0), 150.f + 42 * row, 21, 21);
                break;
            case 4: path.draw("B0 90 130 340 0"); break;
            case 5:
                for (int row = 0; row < 4; ++row)
                    for (int i = -2; i <= 2; ++i)
                        path.star(5, 50.f * i + (row % 2 ? 25 : 0), 165.f + 46 * row, 17, 7.5f);
                break;
            case 6: path.draw("M-120 150L0 236L120 150L120 196L0 282L-120 196Z"); break;
            default: path.draw("B-18 90 36 330 0 B-120 196 240 36 0"); break;
        }
        canvas.fill(path, second);
    }

    void hand(float x, float y, float angle) {
        const Map before = canvas.to;
        canvas.to = before * move(x, y) * turn(angle);
        shape("M-13 2C-18 -18 -10 -32 0 -33C12 -32 16 -18 13 2Z", ivory, clothLine, 2.4f);
        shape("M-12 -4C-24 -12 -25 -22 -18 -24C-12 -22 -9 -14 -7 -10Z", ivory, clothLine, 2.2f);
        shape("B-15 -2 30 12 5", p.second, clothLine, 2.2f);
        canvas.to = before;
    }

    void arms() {
        const Ink sleeve{lighter(p.second, 0.08f), darker(p.second, 0.14f), {0, 130}, {0, 360}};
        limb("M-82 156Q-118 230 -122 268Q-112 316 -78 348", 38, sleeve, clothLine);
        hand(-72, 354, 130);
        if (p.pose == 0) {
            limb("M82 156Q118 230 122 268Q112 316 78 348", 38, sleeve, clothLine);
            hand(72, 354, -130);
        } else if (p.pose == 1) {  // waves
            limb("M82 156Q136 214 150 196Q160 150 154 96", 36, sleeve, clothLine);
            hand(153, 82, 8);
        } else if (p.pose == 3) {  // a fist before her heart
            limb("M82 156Q132 226 104 256Q76 270 44 240", 36, sleeve, clothLine);
            hand(36, 232, -38);
        } else {  // holds a whip
            line("M86 400L176 250", 6, 6, rgb(0x6b4024));
            line("M176 250L214 186", 4, 2, rgb(0x2b2026));
            limb("M82 156Q112 230 118 270Q120 300 118 330", 38, sleeve, clothLine);
            hand(118, 336, 170);
        }
    }

    void collar() {
        shape("M-21 66L-24 122Q0 144 24 122L21 66Z", {skinShade, p.skin, {0, 84}, {0, 126}}, skinLine, 2);
        shape("M-34 108Q0 150 34 108L40 132Q18 150 6 146L0 156L-6 146Q-18 150 -40 132Z", ivory, clothLine, 2.2f);
        shape("M-7 146L-20 186L0 176L20 186L7 146Z", ivory, clothLine, 2.2f);
        shape("O0 147 8 8", gold, clothLine, 2);
    }

    std::string_view outline() const {
        constexpr std::string_view chins[] = {
            "M-75 -16C-78 34 -52 62 -12 87Q0 93 12 87C52 62 78 34 75 -16C75 -80 40 -104 0 -104C-40 -104 -75 -80 -75 -16Z",
            "M-77 -16C-82 40 -60 70 -22 85Q0 90 22 85C60 70 82 40 77 -16C75 -80 40 -104 0 -104C-40 -104 -75 -80 -77 -16Z",
            "M-74 -16C-75 28 -46 62 -9 93Q0 98 9 93C46 62 75 28 74 -16C75 -80 40 -104 0 -104C-40 -104 -75 -80 -74 -16Z"};
        return chins[p.chin];
    }

    void face() {
        shape(outline(), p.skin, skinLine);
        blush();
        for (const float side : {-1.f, 1.f}) {
            eye(side, White | Iris | Lashes);
            brow(side);
        }
        nose();
        mouth();
    }

    void blush() { canvas.fill(Path().ellipse(-47, 45, 15, 8).ellipse(47, 45, 15, 8), {rgb(0xff7d7d, 0.42f)}); }

    // Round and open, keen, gentle, calm: how the eyes stand, and the brows with them.
    struct EyeLook { float tilt, wide, high, brow; };
    const EyeLook& eyeLook() const {
        static constexpr EyeLook looks[] = {{0, 1, 1, 0}, {-9, 1.03f, 0.88f, -9}, {8, 1.02f, 0.96f, 9}, {-2, 1.06f, 0.76f, 3}};
        return looks[p.look];
    }

    enum EyeParts { White = 1, Iris = 2, Lashes = 4 };
    void eye(float side, int parts) {
        const EyeLook& look = eyeLook();
        const Map before = canvas.to;
        canvas.to = before * zoom(side, 1) * move(38, 20) * turn(look.tilt) * zoom(look.wide, look.high) * move(-38, -20);
        if (parts & White) canvas.fill(Path().draw("M14 16C16 -8 58 -10 60 12C60 34 50 43 37 43C24 43 14 34 14 16Z"), white);
        if (parts & Iris) {
            canvas.fill(Path().ellipse(37, 19, 15.5f, 20.5f),
                        {darker(p.eyes, 0.6f), lighter(p.eyes, 0.25f), {0, 0}, {0, 38}});
            canvas.fill(Path().ellipse(37, 17, 6.5f, 9.5f), darker(p.eyes, 0.82f));
            canvas.fill(Path().ellipse(37, 32, 8, 4.5f), clear(lighter(p.eyes, 0.6f), 0.55f));
        }
        if (parts & Lashes) {
            canvas.fill(lashes(), darker(p.hair, 0.72f));
            if (p.look == 1) canvas.fill(Path().draw("M56 4L74 -7L64 14Z"), darker(p.hair, 0.72f));
            line("M22 -10C32 -18 46 -18 55 -11", 2, 1, clear(skinLine, 0.7f));
            line("M30 43.5Q42 46 52 39", 2, 1, clear(skinLine, 0.8f));
        }
        canvas.to = before;
        if (parts & Iris) canvas.fill(glints(side), white);
    }
    static Path lashes() { return Path().draw("M11 19C15 -8 48 -16 63 8L68 2C66 12 64 16 60 18C54 0 24 -4 11 19Z"); }
    Path glints(float side) const {
        const float high = eyeLook().high;
        return Path().circle(37 * side - 6, 20 - 10 * high, 5.2f).circle(37 * side + 6, 20 + 8 * high, 2.6f);
    }

    void brow(float side) {
        const Map before = canvas.to;
        canvas.to = before * zoom(side, 1) * move(38, -32) * turn(eyeLook().brow) * move(-38, 32);
        line("M18 -28Q38 -40 60 -27", 4.5f, 1.5f, darker(p.hair, 0.4f));
        canvas.to = before;
    }

    void nose() { line("M-2 42Q1 45 4 43", 2.4f, 1, skinLine); }

    void mouth() {
        if (p.mouth == 0) line("M-13 60Q0 71 13 60", 3, 1.4f, rgb(0xa8423c));
        else if (p.mouth == 1)
            shape("M-15 58Q0 63 15 58Q12 77 0 77Q-12 77 -15 58Z", {rgb(0xb8434a), rgb(0xf08a86), {0, 60}, {0, 76}},
                  rgb(0x9a3a38), 2);
        else line("M-11 62Q-5 67 0 62Q5 67 11 62", 2.8f, 1.4f, rgb(0xa8423c));
    }

    void hairInFront() {
        constexpr std::string_view fringes[] = {
            "M-86 12C-98 -70 -62 -128 0 -130C62 -128 98 -70 86 12Q78 -28 64 -48Q60 -18 44 -4Q42 -36 26 -54Q16 -20 -6 "
            "-2Q2 -36 -4 -56Q-22 -20 -46 -4Q-40 -28 -48 -50Q-74 -24 -86 12Z",
            "M0 -130C-56 -128 -94 -76 -88 14Q-70 -8 -58 -42Q-22 -58 2 -96Q20 -60 58 -42Q70 -8 88 14C94 -76 56 -128 0 "
            "-130Z",
            "M-30 -126C-86 -108 -98 -50 -88 14Q-78 -14 -66 -30Q-16 -28 34 -78Q50 -40 72 -24Q82 -6 88 14C98 -64 60 -140 "
            "-30 -126Z",
            "M-88 12C-98 -74 -58 -130 0 -130C58 -130 98 -74 88 12Q82 -14 76 -24L52 -14L46 -26L22 -12L14 -26L-12 "
            "-11L-20 -26L-46 -13L-54 -26L-76 -18Q-82 -8 -88 12Z",
            "M-87 14C-98 -70 -62 -128 0 -130C62 -128 98 -70 87 14Q82 -18 66 -42Q42 -64 18 -70Q14 -22 1 10Q-12 -22 -14 -70Q-42 "
            "-62 -66 -40Q-82 -18 -87 14Z",
            "M-88 12C-98 -74 -58 -130 0 -130C58 -130 98 -74 88 12Q86 -18 74 -38Q36 -52 0 -52Q-36 -52 -74 -38Q-86 -18 -88 "
            "12Z"};
        const Path fringe = Path().add(Path().draw(fringes[p.fringe]), p.parted ? mirror : Map());
        {   // its shadow on the face
            const Mask inside = canvas.mask(Path().draw(outline()));
            canvas.clip = &inside;
            canvas.fill(Path().add(fringe, move(0, 9)), clear(skinShade, 0.75f));
            canvas.clip = nullptr;
        }
        if (p.cut == 7) both("M86 -34C100 4 96 34 84 62C76 48 68 40 68 14C69 4 70 -14 66 -34Z", hairInk(-40, 60), hairLine);
        else both("M86 -34C104 20 98 70 84 122C76 100 66 84 68 40C69 12 70 -10 66 -34Z", hairInk(-40, 120), hairLine);
        if (p.cut != 7) bothLines("M82 -10C88 30 86 60 82 92", 2, 1, clear(hairLine, 0.7f));
        shape(fringe, hairInk(-130, 10), hairLine);
        for (const char* strand :
             {"M-20 -122C-50 -100 -62 -70 -62 -46", "M22 -122C50 -100 66 -76 70 -44", "M4 -124C12 -100 16 -80 14 -58"})
            line(strand, 2.2f, 0.6f, clear(hairLine, 0.55f));
        line("M-62 -72Q-40 -98 -8 -98", 9, 2, clear(white, 0.3f));
        line("M14 -98Q42 -94 58 -76", 7, 2, clear(white, 0.22f));
        if (p.cut == 6 || p.cut == 9) {  // a braid, or two
            for (const float side : {-1.f, 1.f}) {
                if (side > 0 && p.cut == 6) continue;
                for (int i = 0; i < 6; ++i)
                    shape(Path().ellipse(side * (78 - 3.f * i), 96 + 27.f * i, 19 - 1.4f * i, 17),
                          hairInk(60.f + 27 * i, 120.f + 27 * i), hairLine);
                shape(Path().box(side * 65 - 13, 236, 26, 12, 5), p.second, clothLine, 2);
            }
        }
    }

    void extra() {
        const Ink silk{lighter(p.silk, 0.16f), darker(p.silk, 0.12f), {0, -150}, {0, -70}};
        switch (p.extra) {
            case 0:  // a riding helmet
                shape("M-96 -52C-100 -120 -56 -156 0 -156C56 -156 100 -120 96 -52Q50 -78 0 -78Q-50 -78 -96 -52Z", silk,
                      clothLine);
                shape("M-98 -50Q-50 -80 0 -80Q50 -80 98 -50Q104 -36 84 -40Q40 -60 0 -60Q-40 -60 -84 -40Q-104 -36 -98 "
                      "-50Z",
                      darker(p.silk, 0.35f), clothLine);
                shape("O0 -154 10 8", p.second, clothLine);
                line("M-66 -112Q-40 -138 -6 -140", 8, 2, clear(white, 0.4f));
                break;
            case 1:  // a ribbon
                shape("M62 -104C40 -140 20 -130 24 -108C24 -92 44 -88 62 -104C84 -130 108 -124 104 -100C100 -82 78 -86 "
                      "62 -104Z",
                      silk, clothLine);
                shape("O62 -104 9 9", p.second, clothLine);
                break;
            case 2:  // a flower
                for (int i = 0; i < 5; ++i)
                    shape(Path().add(Path().ellipse(0, -13, 9, 12), move(-64, -84) * turn(72.f * i)),
                          lighter(p.second, 0.25f), clothLine, 2);
                shape("O-64 -84 7 7", gold, clothLine, 2);
                break;
            case 3:  // a hair band
                canvas.fill(Path().draw("M-84 -62C-66 -112 -34 -122 0 -122C34 -122 66 -112 84 -62").stroke(17),
                            clothLine);
                canvas.fill(Path().draw("M-84 -62C-66 -112 -34 -122 0 -122C34 -122 66 -112 84 -62").stroke(12.5f),
                            silk);
                break;
            case 4:  // hair clips
                canvas.fill(Path().draw("M46 -62L74 -44").stroke(9), p.silk);
                canvas.fill(Path().draw("M40 -48L68 -30").stroke(9), p.second);
                break;
            case 5:  // glasses
                for (const float side : {-1.f, 1.f}) {
                    const Path glass = Path().box(side * 38 - 31, -12, 62, 58, 24);
                    canvas.fill(glass, {rgb(0xffffff, 0.22f), rgb(0xffffff, 0.02f), {0, -12}, {0, 46}});
                    canvas.fill(glass.stroke(5), darker(p.silk, 0.35f));
                }
                line("M-8 12Q0 6 8 12", 5, 5, darker(p.silk, 0.35f));
                break;
            default: break;
        }
    }
};

// Places the character so that her eyes lie at (x, y) of the picture.
void place(Canvas& canvas, int number, float x, float y, float scale, bool turned = false) {
    const Map before = canvas.to;
    canvas.to = before * move(x, y) * zoom(turned ? -scale : scale, scale);
    drawGirl(canvas, number);
    canvas.to = before;
}

// girl NUMBER full | card | bust | owner
void girl(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const int number = order.number(0);
    if (order.has("full")) {
        place(canvas, number, w / 2 - 6, h * 0.19f, h * 0.92f / 1000);
    } else {  // cut to the card or tile that lies behind it
        const bool card = order.has("card"), owner = order.has("owner");
        const Path tile = card    ? Path().box(4, 4, w - 8, h - 8, 20)
                          : owner ? Path().box(8, 8, w - 16, h - 16, 36)
                                  : Path().box(5, 5, w - 10, h - 10, 16);
        const Mask inside = canvas.mask(tile);
        // Her own colours behind her: a grid of cards is told apart at a glance.
        constexpr unsigned grounds[][2] = {{0xffe0b8, 0xd9825a}, {0xc4e6f7, 0x4682c2}, {0xcdf0d4, 0x3f9474},
                                           {0xf9d4e4, 0xb25f90}, {0xe0d4f7, 0x7059b0}, {0xfff2c0, 0xc9953a}};
        const auto& ground = grounds[int(chance(number, 30) * float(std::size(grounds)))];
        if (card || owner)
            canvas.fill(card ? Path().box(8, 8, w - 16, h - 16, 16) : tile,
                        {rgb(ground[0]), rgb(ground[1]), {w / 2, h * 0.3f}, std::max(w, h) * 0.75f});
        Canvas person(canvas.width, canvas.height);
        if (card) place(person, number, w / 2, h * 0.33f, w / 285);
        else if (owner) place(person, number, w / 2, h * 0.53f, h / 400);
        else place(person, number, w * 0.58f, h * 0.35f, h / 365);   // clear of the flag and the badge at the left
        canvas.draw(person, &inside);
    }
}

// cg NUMBER: a full screen of her at the races
void fullScreen(Canvas& canvas, const Order& order) {
    constexpr std::string_view moods[] = {"day", "dawn", "dusk", "night"};
    const int number = order.number(0);
    drawLandscape(canvas, moods[int(chance(number, 20) * 4)]);
    place(canvas, number, 690, 400, 1.75f, chance(number, 21) < 0.5f);   // left of the menus that lie over her
}

// leading 1 to 5: the group of the title picture; the fifth stands in the middle, in front
void leading(Canvas& canvas, const Order& order) {
    static constexpr struct { int number; float x, y, scale; bool turned; } group[] = {
        {9, 315, 250, 1.25f, true}, {1, 400, 215, 1.25f, false}, {21, 180, 255, 1.2f, false},
        {32, 570, 230, 1.2f, true}, {15, 520, 270, 1.6f, false}};
    const auto& one = group[std::clamp(order.number(0), 1, 5) - 1];
    if (order.number(0) == 3 || order.number(0) == 4) {   // a hedge in bloom hides where those behind end
        const float top = order.number(0) == 3 ? 150.f : 40.f, w = float(canvas.width);
        Path bush;
        for (int i = 0; i * 34 < canvas.width + 60; ++i) {
            const float r = 44 + 16 * chance(i, order.number(0) + 40);
            bush.ellipse(34.f * float(i), top + 46, r, r);
        }
        bush.box(0, top + 46, w, 120, 0);
        canvas.fill(bush, {rgb(0x3f9a5e), rgb(0x1d5a3c), {0, top}, {0, top + 166}});
        constexpr unsigned petals[] = {0xffffff, 0xf7a8c4, 0xffd76a};
        for (int i = 0; i * 27 < canvas.width; ++i) {
            const float x = 27.f * float(i) + 14 * chance(i, 50), y = top + 26 + 90 * chance(i, 51);
            canvas.fill(Path().star(5, x, y, 11, 6.5f), rgb(petals[i % 3]));
            canvas.fill(Path().circle(x, y, 3.2f), gold);
        }
        if (order.number(0) == 3) canvas.fadeEdges(150, 0, 0, 0);
        else canvas.fadeEdges(0, 0, 150, 0);
    }
    place(canvas, one.number, one.x, one.y, one.scale, one.turned);
    if (order.number(0) < 3) canvas.fadeEdges(0, 0, 0, 60);   // the others end at the screen's edge
}

}  // namespace

void drawGirl(Canvas& canvas, int number) {
    Painter painter{canvas, Person(number)};
    const Map body = canvas.to, head = body * move(0, 96) * zoom(1.14f) * move(0, -86),
              legs = body * move(0, 400) * zoom(1, 0.8f) * move(0, -400);
    canvas.to = head;
    painter.hairBehind();
    canvas.to = legs;
    painter.legs();
    canvas.to = body;
    painter.jacket();
    painter.arms();
    painter.collar();
    canvas.to = head;
    painter.face();
    painter.hairInFront();
    painter.extra();
    canvas.to = body;
}

int portraitTrait(int number, std::string_view kind) {
    const Person person(number);
    const std::pair<std::string_view, int> traits[] = {
        {"cut", person.cut},         {"fringe", person.fringe + (person.parted ? 6 : 0)}, {"look", person.look},
        {"mouth", person.mouth},     {"pattern", person.pattern},                         {"extra", person.extra}};
    const auto found = std::ranges::find(traits, kind, &std::pair<std::string_view, int>::first);
    return found == std::end(traits) ? -1 : found->second;
}

namespace {

// Whoever has that skin: the rest of a model's face are pieces that lie on it.
Painter modelPainter(Canvas& canvas, int skin) {
    Person person(0);
    person.skin = skinTone(skin);
    person.hair = rgb(0x3b2a26);
    person.look = 0;
    return {canvas, person};
}

}  // namespace

Color skinTone(int number) { return rgb(skinColors[std::clamp(number, 1, int(std::size(skinColors))) - 1]); }

void drawModelFace(Canvas& canvas, int skin) {
    Painter painter = modelPainter(canvas, skin);
    canvas.fill(Path().box(-80, -110, 160, 210), painter.p.skin);
    painter.blush();
    painter.nose();
    const Map face = canvas.to;
    for (const float side : {-1.f, 1.f}) {
        canvas.to = face * move(0, 8);         // where the lowest pair of open eyes covers them, too
        painter.brow(side);
        canvas.to = face;
        canvas.fill(Path().add(Path().draw("M14 22Q38 40 62 20").stroke(5, 3), zoom(side, 1)), darker(painter.p.hair, 0.72f));
    }
}

void drawModelEye(Canvas& canvas, int skin, float side) {
    Painter painter = modelPainter(canvas, skin);
    canvas.fill(Path().box(-80, -60, 160, 130), painter.p.skin);
    painter.eye(side, Painter::White | Painter::Lashes);
    painter.brow(side);
    painter.blush();
}

void drawModelMouth(Canvas& canvas, int skin, int mouth) {
    Painter painter = modelPainter(canvas, skin);
    painter.p.mouth = mouth;
    canvas.fill(Path().box(-30, 45, 60, 45), painter.p.skin);
    painter.mouth();
}

void drawModelPattern(Canvas& canvas, int pattern) {
    Painter painter = modelPainter(canvas, 1);
    painter.p.pattern = pattern;
    painter.p.second = white;
    painter.pattern();
}

// White, since the game tints it; the lashes and the glints are left free.
void drawModelIris(Canvas& canvas, float side) {
    const Painter painter = modelPainter(canvas, 1);
    const auto fill = [&](const Path& path, const Ink& ink) {
        Mask iris = canvas.mask(path);
        for (const Path& free : {painter.glints(side), Path().add(Painter::lashes(), zoom(side, 1))}) {
            const Mask hole = canvas.mask(free);
            for (int y = 0; y < iris.height; ++y) {
                for (int x = 0; x < iris.width; ++x) {
                    std::uint8_t& cover = iris.cover[std::size_t(y) * std::size_t(iris.width) + std::size_t(x)];
                    cover = std::uint8_t(float(cover) * (1 - hole.at(x + iris.x, y + iris.y)));
                }
            }
        }
        canvas.fill(iris, ink);
    };
    fill(Path().ellipse(37 * side, 19, 15.5f, 20.5f), {rgb(0x8a8a96), white, {0, 2}, {0, 34}});
    fill(Path().ellipse(37 * side, 17, 6.5f, 9.5f), rgb(0x15151c));
}

Look findGirl(std::string_view name) {
    return name == "girl" ? girl : name == "cg" ? fullScreen : name == "leading" ? leading : nullptr;
}

}  // namespace engine::paint
