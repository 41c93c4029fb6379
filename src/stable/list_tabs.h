// What the Lumar list asks of each of its tabs.
#pragma once

namespace HorseListF {

struct Tab {
    int sortType;                              // the roster's order while it shows
    bool (*shows)(int row, int previous);      // besides the region filter; previous: the row shown before, or 0
    void (*drawCard)(int row, int left, int top);
    void (*drawControls)();
    void (*cardTapped)(int row);
    void (*MouseUp)();                         // of its controls
};
extern const Tab advancementTab, decompositionTab;

// A card of the two tabs, which show Lumars that aren't entered in a race.
void drawRosterCard(int row, int left, int top, bool highlighted);

}  // namespace HorseListF
