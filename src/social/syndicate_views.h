// The larger views of the scene "UserGroup", each with its buttons, and what they are laid out with.
#pragma once
#include "gui/label.h"
#include "screen/popup.h"
#include "social/list_view.h"
#include "social/syndicate.h"

#include <array>
#include <string_view>

namespace UserGroupF {

// A button with its words.
struct LabelledButton {
    popup::Button button;
    void draw(int left, int top, int width, std::string_view label, const engine::Texture& picture);
    bool tapped(engine::AudioClip sound) const { return button.tapped(sound); }
};

inline constexpr engine::Color pale{0.75f, 0.82f, 0.92f, 1}, gold{1, 0.86f, 0.45f, 1};
void write(std::string_view text, int left, int top, int width, float size = 1, const engine::Color& color = {1, 1, 1, 1},
           Draw2F::Alignment alignment = Draw2F::MiddleLeft);

// The members, and at the right the selected one with what the player may do.
class MemberView {
public:
    void draw();
    void release();
    void toStart() { list.toStart(); }

private:
    void drawSelected(int member);
    void drawDeletion();

    ListView list;
    popup::Button previous{.eachTap = true}, next{.eachTap = true};
    LabelledButton nextRecord{.button = {.eachTap = true}}, deleteRecord, mail;
    std::array<LabelledButton, 6> actions;
    int record = 1;                          // of the syndicate, 1 to 3: the one that can be deleted
};

// What each position may do, and how the syndicate rises.
class HelpView {
public:
    void draw();
    void release();

private:
    std::array<LabelledButton, 4> positions;
    int shown = Leader;
};

}  // namespace UserGroupF
