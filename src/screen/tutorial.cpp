// How the tutorial goes from step to step, and the gate that lets only the control of the step through.
#include "screen/tutorial.h"

#include "engine/log.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "screen/tutorial_step.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/waiting.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace tutorial {
namespace {

bool isHere(const Place& place) {
    return place.scene == LoadingBoxF::gCurrentScene && (!place.isOpen || place.isOpen());
}

// The step that stands, if the player is where it belongs.
const Step* current() {
    const auto found = std::ranges::find_if(steps, [](const Step& s) { return s.number == gNewUser && isHere(s.place); });
    return found == std::end(steps) ? nullptr : &*found;
}

bool guides() {
    constexpr int accountIsMade = 100;
    return gNewUser > accountIsMade && !LoadingBoxF::gShowLoadingBox &&
           std::ranges::any_of(steps, [](const Step& s) { return s.place.scene == LoadingBoxF::gCurrentScene; });
}

void moveTo(int next) {
    if (next) gNewUser = next == over ? 0 : next;
}

// The first step that waits for the control, wherever it belongs.
const Step* waiting(Control control) {
    if (gNewUser < 1 || control == Control::None) return nullptr;
    const auto found = std::ranges::find_if(steps, [&](const Step& s) { return s.number == gNewUser && s.control == control; });
    return found == std::end(steps) ? nullptr : &*found;
}

bool covered() {
    return NetProcessF::gNetProcessStart || MsgBoxF::CheckShowBox() || EffectF::running();
}

void talk(const Step& now) {
    if (covered()) return;
    if (gNewUser_Interval > 0) gNewUser_Interval -= gTimeElapsed;
    if (gNewUser_Interval > 0) return;
    if (now.act) now.act();
    gNewUser_Interval = now.countdown;
    moveTo(now.during);
    MsgBoxF::Start_MsgBox(TxtF::getMsg(now.text), MsgBoxF::MsgBox::Dialogue, now.speaker);
    if (now.next == 0) return;
    MsgBoxF::whenAnswered([&now](int) {
        if (gNewUser == now.during) moveTo(now.next);
    }, true);
}

float stuckTime = 0;                   // ms that nobody could do anything

}  // namespace

bool speaksOf(Topic topic) {
    return gNewUser > 0 && std::ranges::any_of(steps, [=](const Step& s) { return s.number == gNewUser && s.topic == topic; });
}

bool awaits(Control control) { return waiting(control) != nullptr; }

void tapped(Control control) {
    const Step* step = waiting(control);
    if (step && step->text.empty() && !step->untilDone) moveTo(step->next);
}

void done(Control control) {
    const Step* step = waiting(control);
    if (step && step->untilDone) moveTo(step->next);
}

void undone(Control control) {
    const auto asked = std::ranges::find_if(steps, [&](const Step& s) { return s.untilDone && s.control == control && s.next == gNewUser; });
    if (gNewUser > 0 && asked != std::end(steps)) gNewUser = asked->number;
}

void step() {
    const Step* now = guides() ? current() : nullptr;
    if (!now) return;
    if (!now->text.empty()) return talk(*now);
    if (now->act) now->act();
    if (now->hand.left > 0 && !covered()) Draw2F::DrawTex2(Texicon_point, now->hand.left, now->hand.top, 0.5f);
    if (now->control == Control::None) gNewUser_Interval = now->countdown;
    if (now->control != Control::None || now->next == 0) return;
    moveTo(now->next);
}

bool letsThrough(bool drawn, bool touched, bool inPanel) {
    constexpr float longest = 15000;
    if (!guides()) return true;
    const Step* now = current();
    const bool talks = now && !now->text.empty();
    if (now && now->control == Control::Anywhere) {
        if (Control2F::isMouseUp(gScreenRect, true)) {
            SoundF::playEffect(SoundF::AudClick);
            tapped(Control::Anywhere);
        }
        return false;
    }
    if (!drawn && inPanel && !talks) return true;      // opened by the way, and to be closed again
    if (drawn || (talks && gNewUser_Interval > 0)) {
        stuckTime = 0;
        return touched;
    }
    stuckTime += gTimeElapsed;
    if (stuckTime < longest) return false;
    engine::log("the tutorial ends, since nothing leads on from step", gNewUser);
    stuckTime = 0;
    gNewUser = 0;
    return false;
}

bool letsBackKey() { return !guides() || awaits(Control::Back); }

}  // namespace tutorial
