// The reveal of recruited Lumars.
#include "gui/textures.h"
#include "screen/card_sound.h"
#include "screen/effects.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "shop/requests.h"
#include "stable/recruitment.h"
#include "state/frame.h"

using namespace PubF;

namespace BuyHorseF {
namespace {

popup::Button ButBuyHorseFinishClose{tutorial::Control::NewItems};                 // the whole screen
float lastCardAge = 0;                                                             // ms since the last one was turned up

// Those who arrive with a fanfare of their own.
bool isRare(int row) { return gBuyHorse_Grade[row] >= 5 && gBuyHorse_GradePer[row] >= 5; }

// The card's back grows in; true once its face can be turned up.
bool drawBack(int row, int left, int top) {
    if (gBuyHorse_Grade[row] <= 4 && !gBuyHorse_PlaySound[row]) {
        gBuyHorse_PlaySound[row] = true;
        PlayCardSound(gBuyHorse_Grade[row]);
    }
    gBuyHorse_Channel[row] = Draw2F::DrawTex5(Texcard_bg, left, top, 0.6f, 0);
    return Draw2F::gDraw_Finish[gBuyHorse_Channel[row]];
}

void drawFace(int row, int left, int top) {
    DrawCard(left, top, {gBuyHorse_Name[row], gBuyHorse_PicNo[row], gBuyHorse_Grade[row], gBuyHorse_GradePer[row], 0,
                         gBuyHorse_Region[row]}, gBuyHorse_Level[row], false, false);
}

void celebrate(int row) {
    gBuyHorse_PlaySound[row] = true;
    EffectF::Setup_NewHorse(gBuyHorse_Name[row], gBuyHorse_PicNo[row], gBuyHorse_Grade[row], gBuyHorse_Region[row]);
    EffectF::gNewHorse_Status = 1;
}

}  // namespace

void startReveal() {
    gBuyhorseAnimationFinish = false;
    gNewHorse_No = 0;
}

void BuyHorseFinish(int cards, bool skip, bool veil) {
    if (skip || veil) Draw2F::Draw_Dark_BG();
    ButBuyHorseFinishClose.place(0, 0, gScreenWidth, gScreenHeight);
    if (cards > 1 && EffectF::gNewHorse_Status) return;
    for (int place = 1; place <= cards; ++place) {
        const int row = gBuyHorse_SortNo[place] ? gBuyHorse_SortNo[place] : place;
        const int left = cards == 1 ? 848 : 312 + (place - 1) % 5 * 264, top = cards == 1 ? 331 : place <= 5 ? 92 : 600;
        const bool ready = drawBack(row, left, top);
        if (!ready && (cards == 1 || !skip)) return;  // the next one waits for her
        drawFace(row, left, top);
        if (place <= gNewHorse_No) continue;
        gNewHorse_No = place;
        lastCardAge = 0;
        if (!skip && isRare(row)) return celebrate(row);
    }
    // The second half of a double tap mustn't close them unseen.
    constexpr float lookTime = 500;
    lastCardAge += gTimeElapsed;
    gBuyhorseAnimationFinish = lastCardAge > lookTime;
}

bool revealTappedAway() {
    if (!gBuyhorseAnimationFinish || !ButBuyHorseFinishClose.tapped(SoundF::AudCoin)) return false;
    for (int row = 1; row < gBuyHorse_Channel.size(); ++row) Draw2F::ClearDrawChannel(gBuyHorse_Channel[row]);
    return true;
}

}  // namespace BuyHorseF
