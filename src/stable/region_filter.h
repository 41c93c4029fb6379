// The row of flags by which a list shows the Lumars of some regions only.
#pragma once
#include "engine/texture.h"
#include "screen/popup.h"

namespace PubF {

class RegionFilter {
public:
    // A switch for each region.
    RegionFilter(bool& hongKong, bool& japan, bool& europe, bool& australia, bool& america);
    void draw(int left, int top);
    bool release();                        // true when it has changed
    bool shows(int region) const;          // codes other than 1 to 5 always do
    void showOnly(int region);             // 0: all, -1: none

private:
    struct Region {
        bool& shown;
        const engine::Texture &on, &off;
        int code;
        popup::Button button{};
    };
    bool showsAll() const;

    Region regions[5];
    popup::Button all;
};

}  // namespace PubF
