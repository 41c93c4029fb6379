// The runners' pictures.
#include "race/outfits.h"

#include "gui/model.h"
#include "simulation/card.h"

namespace RaceF {

PubF::Outfit runnerOutfit(int runner) {
    return {gRAC_HOR_HR[runner], gRAC_HOR_Hair[runner], gRAC_HOR_Hair2[runner], gRAC_HOR_HB[runner],
            gRAC_HOR_HBColor[runner], gRAC_HOR_HC[runner], gRAC_HOR_HGColor1[runner], gRAC_HOR_PicNo[runner]};
}

}  // namespace RaceF

namespace MainF {

bool composeRunner(int runner) {
    engine::Texture* made = nullptr;
    if (!TexGirl[runner]) *(made = &TexGirl[runner]) = PubF::Prepare_GirlTexture(RaceF::runnerOutfit(runner));
    else if (!TexGirlHair[runner]) *(made = &TexGirlHair[runner]) = PubF::Prepare_GirlHairTexture(RaceF::runnerOutfit(runner));
    else if (!TexGirlNo[runner]) *(made = &TexGirlNo[runner]) = PubF::Prepare_GirlNoTexture(runner);
    else return true;
    engine::prepare(*made);                    // else all of them would hold up the race's first picture
    return false;
}

void dressRunner(int runner) {
    while (!composeRunner(runner)) {}
    PubF::Change_ShirtObject(RaceF::runnerOutfit(runner), TexGirl[runner], TexGirlHair[runner], TexGirlNo[runner]);
}

void clearRunnerPictures() {
    for (auto* pictures : {&TexGirl, &TexGirlHair, &TexGirlNo}) pictures->clear();
}

}  // namespace MainF
