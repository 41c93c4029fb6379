// The region filter of the lists.
#include "stable/region_filter.h"

#include "gui/textures.h"

#include <algorithm>

namespace PubF {

RegionFilter::RegionFilter(bool& hongKong, bool& japan, bool& europe, bool& australia, bool& america)
    : regions{{hongKong, Texicon_flag_hk_on, Texicon_flag_hk_off, 1},
              {japan, Texicon_flag_jp_on, Texicon_flag_jp_off, 3},
              {europe, Texicon_flag_eu_on, Texicon_flag_eu_off, 4},
              {australia, Texicon_flag_an_on, Texicon_flag_an_off, 2},
              {america, Texicon_flag_us_on, Texicon_flag_us_off, 5}} {}

bool RegionFilter::showsAll() const {
    return std::ranges::all_of(regions, [](const Region& region) { return region.shown; });
}

void RegionFilter::draw(int left, int top) {
    constexpr int step = 88;
    all.draw(left, top, showsAll() ? Texicon_flag_all_on : Texicon_flag_all_off);
    for (Region& region : regions) {
        Draw2F::DrawTex1(Texicon_flag_line, float(left + step - 16), float(top + 35));
        left += step;
        region.button.draw(left, top, region.shown ? region.on : region.off);
    }
}

bool RegionFilter::release() {
    if (all.tapped(SoundF::AudClick)) {
        showOnly(showsAll() ? -1 : 0);
        return true;
    }
    for (Region& region : regions) {
        if (!region.button.tapped(SoundF::AudClick)) continue;
        region.shown = !region.shown;
        return true;
    }
    return false;
}

bool RegionFilter::shows(int code) const {
    const auto region = std::ranges::find(regions, code, &Region::code);
    return region == std::end(regions) || region->shown;
}

void RegionFilter::showOnly(int code) {
    for (Region& region : regions) region.shown = code == 0 || region.code == code;
}

}  // namespace PubF
