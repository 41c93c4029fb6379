// Race titles.
#include "screen/widgets/race_title.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "programme/programme.h"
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
    font = wraps ? Draw2F::fittedLines(name, width, height, font, 0.6f) : Draw2F::fitted(name, width, font);
    constexpr engine::Color dark{0.1f, 0.07f, 0.2f, 1}, bright{1, 0.95f, 0.78f, 1};
    Draw2F::drawRimmed(name, left, top, width, height, font, bright, dark, Draw2F::Middle, wraps);
}

}  // namespace PubF
