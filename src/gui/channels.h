// Draw channels: what an animated thing remembers from one GUI pass to the next. A channel belongs to the exact
// rectangle that is drawn at, so calling the same primitive there on every pass continues one animation.
#pragma once
#include "engine/types.h"

#include <vector>

// How a frame animation runs: cycles (0 endless), seconds of one cycle, seconds to hold its last frame.
struct AnimationDetail {
    float cycles = 0, cycleTime = 0, holdTime = 0;
    friend bool operator==(const AnimationDetail&, const AnimationDetail&) = default;
};

// type, name, value of a new channel
#define DRAW_CHANNEL_COLUMNS(COLUMN)                       \
    COLUMN(engine::Rect, gDraw_Rect, {})                   \
    COLUMN(float, gDraw_Interval, 0)                       \
    COLUMN(float, gDraw_StopInterval, 0)                   \
    COLUMN(int, gDraw_TexNo, 0)                            \
    COLUMN(int, gDraw_NoofTime, 0)                         \
    COLUMN(int, gDraw_UpDown, 0)                           \
    COLUMN(bool, gDraw_Reverse, false)                     \
    COLUMN(AnimationDetail, gDraw_AnimationDetail, {})     \
    COLUMN(int, gDraw_Left, -10000)                        \
    COLUMN(int, gDraw_Top, -10000)                         \
    COLUMN(engine::Color, gDraw_Color, {})                 \
    COLUMN(bool, gDraw_Finish, false)

namespace Draw2F {

// One property of every channel. Reading a channel that isn't there gives the value of a new one.
template <class T>
struct ChannelColumn {
    struct Cell { T value; };
    std::vector<Cell> cells;
    T fresh;
    const T& operator[](int channel) const {
        return channel >= 0 && channel < int(cells.size()) ? cells[std::size_t(channel)].value : fresh;
    }
    T& at(int channel) { return cells[std::size_t(channel)].value; }  // for the primitives, which know it is there
};

#define DRAW_CHANNEL_FIELD(type, name, initial) inline ChannelColumn<type> name{{}, initial};
DRAW_CHANNEL_COLUMNS(DRAW_CHANNEL_FIELD)
#undef DRAW_CHANNEL_FIELD

int channelCount();
int AddDrawChannel(float left, float top, float width, float height, AnimationDetail detail = {});
void ClearDrawChannel();                          // all: the next draws begin their animations anew
int timesCleared();                               // what has a clock of its own begins anew then, too
void ClearDrawChannel(int channel);               // one plays again from its start
void ClearDrawChannel(const engine::Rect& rect);
void ReverseChannel(int channel);                 // one plays again, backwards

// The frame that an array of so many pictures shows now.
int getAnimationTexNo(int left, int top, int width, int height, int frames, AnimationDetail detail);

void setAlpha(float alpha);                       // of the GUI colour, for whatever is drawn next
// Everything drawn between the two pulses together; slots 0 to 5, period in seconds.
void ShrinkStart(int slot, float period);
void ShrinkEnd();

// For the primitives.
int channelOf(const engine::Rect& rect, AnimationDetail detail = {});  // finds or makes it

// A timed entrance: `complete` from the call after the one that reached its end; before that, t runs to 1.
struct Entrance {
    int channel = -1;
    bool complete = false;
    float t = 1;
};
Entrance entrance(const engine::Rect& rect, float duration);
void record(int channel, float left, float top, const engine::Color& color, bool finished);

// The opacity of a pulse, 0.4 to 1.3; `rising` is the phase (0 or 1) in which it grows.
float pulse(float& clock, int& phase, float period, int rising);

// Where a thing that grows in begins, and whether its width and height grow. Types 0 to 10.
struct GrowOrigin {
    int x, y;
    bool width, height;
};
GrowOrigin growOrigin(int type, int left, int top, int width, int height);
// From a start toward a place, in whole units.
int moved(int from, int to, float t);

}  // namespace Draw2F
