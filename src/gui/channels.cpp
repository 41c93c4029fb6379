// Draw channels.
#include "gui/channels.h"

#include "engine/clock.h"
#include "engine/gui.h"
#include "state/but.h"

#include <cmath>
#include <cstdlib>
#include <utility>

namespace Draw2F {
namespace {

// A pass mostly asks for its channels in the same order as the one before: the search begins behind the last hit.
int lastFound = -1;
int clears = 0;

float gShrink_Interval[6]{}, gShrink_Alpha[6]{};
int gShrink_UpDown[6]{};
std::uint32_t gShrink_Pass[6]{};

}  // namespace

int channelCount() { return int(gDraw_Rect.cells.size()); }

int AddDrawChannel(float left, float top, float width, float height, AnimationDetail detail) {
#define DRAW_CHANNEL_ADD(type, name, initial) name.cells.push_back({name.fresh});
    DRAW_CHANNEL_COLUMNS(DRAW_CHANNEL_ADD)
#undef DRAW_CHANNEL_ADD
    const int channel = channelCount() - 1;
    gDraw_Rect.at(channel) = {left, top, width, height};
    gDraw_AnimationDetail.at(channel) = detail;
    return channel;
}

void ClearDrawChannel() {
#define DRAW_CHANNEL_CLEAR(type, name, initial) name.cells.clear();
    DRAW_CHANNEL_COLUMNS(DRAW_CHANNEL_CLEAR)
#undef DRAW_CHANNEL_CLEAR
    lastFound = -1;
    ++clears;
}

int timesCleared() { return clears; }

void ClearDrawChannel(int channel) {
    if (channel < 0 || channel >= channelCount()) return;
    const engine::Rect key = gDraw_Rect[channel];
#define DRAW_CHANNEL_RESET(type, name, initial) name.at(channel) = name.fresh;
    DRAW_CHANNEL_COLUMNS(DRAW_CHANNEL_RESET)
#undef DRAW_CHANNEL_RESET
    gDraw_Rect.at(channel) = key;
}

void ClearDrawChannel(const engine::Rect& rect) {
    for (int channel = 0; channel < channelCount(); ++channel) {
        if (gDraw_Rect[channel] == rect) return ClearDrawChannel(channel);
    }
}

void ReverseChannel(int channel) {
    ClearDrawChannel(channel);
    if (channel >= 0 && channel < channelCount()) gDraw_Reverse.at(channel) = true;
}

int channelOf(const engine::Rect& rect, AnimationDetail detail) {
    const int count = channelCount();
    const auto& keys = gDraw_Rect.cells;
    for (int step = 1; step <= count; ++step) {
        int channel = lastFound + step;
        if (channel >= count) channel -= count;
        if (keys[std::size_t(channel)].value == rect) return lastFound = channel;
    }
    return lastFound = AddDrawChannel(rect.x, rect.y, rect.width, rect.height, detail);
}

int getAnimationTexNo(int left, int top, int width, int height, int frames, AnimationDetail detail) {
    const int channel = channelOf({float(left), float(top), float(width), float(height)}, detail);
    int& frame = gDraw_TexNo.at(channel);
    int& cycles = gDraw_NoofTime.at(channel);
    float& clock = gDraw_Interval.at(channel);
    float& hold = gDraw_StopInterval.at(channel);
    if (frames < 1 || (detail.cycles != 0 && detail.cycles <= float(cycles))) return frame;

    const float elapsed = engine::clock::frameTime();
    const auto endCycle = [&] {
        frame = 0;
        if (detail.cycles > 0) ++cycles;
    };
    if (hold > 0) {
        hold += elapsed;
        if (hold >= detail.holdTime) {
            hold = clock = 0;
            endCycle();
        } else {
            frame = frames - 1;
        }
        return frame;
    }
    clock += elapsed;
    const float frameLength = detail.cycleTime / float(frames);
    if (clock < frameLength) return frame;
    if (++frame >= frames) {
        if (detail.holdTime > 0) {
            hold += elapsed;
            frame = frames - 1;
        } else {
            endCycle();
        }
    }
    clock -= frameLength;
    return frame;
}

float pulse(float& clock, int& phase, float period, int rising) {
    clock += engine::clock::frameTime();
    if (clock >= period) {
        clock -= period;
        phase = 1 - phase;
    }
    const float part = period > 0 ? 0.8f * clock / period : 0;
    return phase == rising ? 0.4f + part : 1.3f - part;
}

void setAlpha(float alpha) {
    engine::Color color = engine::gui::color();
    color.a = alpha;
    engine::gui::setColor(color);
}

void ShrinkStart(int slot, float period) {
    if (slot < 0 || slot > 5) return;
    // It moves on once a pass, however many things pulse with it.
    if (std::exchange(gShrink_Pass[slot], gGuiPass) != gGuiPass) {
        gShrink_Alpha[slot] = pulse(gShrink_Interval[slot], gShrink_UpDown[slot], period, 1);
    }
    setAlpha(gShrink_Alpha[slot]);
}

void ShrinkEnd() { setAlpha(1); }

Entrance entrance(const engine::Rect& rect, float duration) {
    const int channel = channelOf(rect);
    float& clock = gDraw_Interval.at(channel);
    if (clock == duration) return {channel, true, 1};
    clock = std::fmin(clock + engine::clock::frameTime(), duration);
    return {channel, false, clock / duration};
}

void record(int channel, float left, float top, const engine::Color& color, bool finished) {
    gDraw_Left.at(channel) = int(left);
    gDraw_Top.at(channel) = int(top);
    gDraw_Color.at(channel) = color;
    gDraw_Finish.at(channel) = finished;
}

GrowOrigin growOrigin(int type, int left, int top, int width, int height) {
    const int right = left + width, bottom = top + height, centre = left + width / 2, middle = top + height / 2;
    switch (type) {
    case 0: return {centre, middle, true, true};
    case 1: return {left, top, true, true};
    case 2: return {right, top, true, true};
    case 3: return {left, bottom, true, true};
    case 4: return {right, bottom, true, true};
    case 5: return {left, top, false, true};
    case 6: return {left, bottom, false, true};
    case 7: return {left, top, true, false};
    case 8: return {right, top, true, false};
    case 9: return {left, middle, false, true};
    case 10: return {centre, top, true, false};
    default: return {0, 0, true, true};
    }
}

int moved(int from, int to, float t) {
    const int way = int(t * float(std::abs(to - from)));
    return to < from ? from - way : from + way;
}

}  // namespace Draw2F
