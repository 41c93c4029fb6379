// The window of the best trainers or Lumars of the player's chat room: a podium, and a page with all of them.
#pragma once
#include "screen/popup.h"

namespace RecordF {

inline bool gShowCurRecordDetail = false;    // the page with all; it stays chosen

class TopWindow {
public:
    void open();
    void draw(bool lumars);
    void release();                          // its buttons; the cross closes it

private:
    void drawTrainers();
    void drawLumars();

    popup::Entrance entrance;
    popup::Button cross, page;
    popup::ScrollView list{{240, 240, 1490, 660}};
};

}  // namespace RecordF
