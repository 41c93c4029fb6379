// Touch and keys: events wait in a queue, and each frame takes as many as it can show.
#include "engine/input.h"

#include <SDL.h>
#include <deque>
#include <utility>

namespace engine::input {
namespace {

struct Event {
    enum Kind { Began, Moved, Ended } kind;
    Vec2 position;
};
std::deque<Event> touches;
std::vector<Edit> arriving, current;
bool escapeArriving = false, escapeNow = false;
bool down = false;
int began = 0, known = 0;    // touches so far; the number of the last one, unless it is forgotten
Vec2 place{-1, -1};
std::string composing;
std::string ended;           // a composition that counts as typed: some input methods still write it when they listen again
int composingCaret = 0;

void add(std::string_view utf8) {
    Edit edit;
    for (const char c : utf8)
        if (static_cast<unsigned char>(c) >= ' ' && c != 127) edit.text += c;
    if (!edit.text.empty()) arriving.push_back(std::move(edit));
}

}  // namespace

bool touchDown() { return down; }
int touchNumber() { return known; }
Vec2 touchPosition() { return place; }
bool escapePressed() { return escapeNow; }

void forgetTouch() {
    touches.clear();
    down = false;
    known = 0;
}

void reset() {
    forgetTouch();
    endComposition();
    arriving.clear();
    current.clear();
    escapeArriving = escapeNow = false;
}

void touchBegan(Vec2 position) { touches.push_back({Event::Began, position}); }
void touchMoved(Vec2 position) { touches.push_back({Event::Moved, position}); }
void touchEnded(Vec2 position) { touches.push_back({Event::Ended, position}); }

void keyPressed(std::string_view key) {
    if (key == "escape") escapeArriving = true;
    arriving.push_back({std::string(key), {}});
}

void textTyped(std::string_view utf8) {
    if (ended.starts_with(utf8)) {
        ended.erase(0, utf8.size());                 // long texts come in pieces
        return;
    }
    ended.clear();
    composing.clear();
    add(utf8);
}

void textPasted(std::string_view utf8) {
    endComposition();
    add(utf8);
}

void textComposed(std::string_view utf8, int caret) {
    if (!utf8.empty()) ended.clear();
    composing = utf8;
    composingCaret = caret;
}

void endComposition() {
    if (composing.empty()) return;
    add(composing);
    ended = std::exchange(composing, {});
    SDL_StopTextInput();                             // the input method begins anew
    SDL_StartTextInput();
}

void forgetEnded() { ended.clear(); }

void beginFrame() {
    // Moves melt into one. Each frame shows one change, so that a screen sees where a touch began, where it went and
    // that it ended.
    while (!touches.empty()) {
        Event event = touches.front();
        touches.pop_front();
        if (event.kind == Event::Moved) {
            for (; !touches.empty() && touches.front().kind == Event::Moved; touches.pop_front()) event = touches.front();
            if (!down || event.position == place) continue;
        } else {
            if (event.kind == Event::Ended && !down) continue;   // forgotten meanwhile
            down = event.kind == Event::Began;
            if (down) {
                known = ++began;
                endComposition();                    // what is tapped is meant for all that shows
            }
        }
        place = event.position;
        break;
    }
    current.swap(arriving);
    arriving.clear();
    escapeNow = escapeArriving;
    escapeArriving = false;
}

const std::vector<Edit>& edits() { return current; }
std::string_view composition() { return composing; }
int compositionCaret() { return composingCaret; }

}  // namespace engine::input
