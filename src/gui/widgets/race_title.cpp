// Race titles.
#include "gui/widgets/race_title.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "race/programme/programme.h"
#include "state/language.h"
#include "state/records.h"

namespace PubF {

RaceTitle raceTitle(int group, int race) {
    std::string number;
    if (group >= 1 && group <= RaceF::gNoofGroup) number = RaceF::getRaceGroupChar(group) + leadingZeros(race, 2);
    return {engine::loadTexture("RaceTitle/racetitle" + number + gLangStr), RaceF::gRaceDesc[group][race]};
}

void RaceTitle::draw(float left, float top, float width, float height, float scale) const {
    if (picture) {
        const float drawnWidth = float(picture.width()) * scale, drawnHeight = float(picture.height()) * scale;
        return Draw2F::DrawTex8(picture, left, top, width, height, drawnWidth, drawnHeight);
    }
    // As large as the place allows, in two lines if need be; the dark edge keeps it readable on any ground.
    left += width * 0.13f;
    width *= 0.74f;
    Draw2F::Font font{1.1f * scale};
    const bool wraps = Draw2F::fitted(name, width, font).size < font.size / 1.5f;
    if (!wraps) font = Draw2F::fitted(name, width, font);
    const auto tooHigh = [&] { return float(Draw2F::measureText(name, width, font, true).height) > height; };
    while (wraps && font.size > 0.6f && tooHigh()) font.size *= 0.9f;
    constexpr engine::Vec2 edge[] = {{-2, -2}, {2, -2}, {-2, 2}, {2, 3}};
    constexpr engine::Color dark{0.1f, 0.07f, 0.2f, 1}, bright{1, 0.95f, 0.78f, 1};
    for (const engine::Vec2& shift : edge) {
        Draw2F::DrawText1(name, left + shift.x, top + shift.y, width, height, font, dark, Draw2F::Middle, wraps);
    }
    Draw2F::DrawText1(name, left, top, width, height, font, bright, Draw2F::Middle, wraps);
}

}  // namespace PubF
