// The equipment of the Lumar selected in the stable: four pieces with levels, and their colours.
#pragma once

namespace MainScrF {

inline int gChangeItem = 0;                   // the piece to upgrade, 1 to 4
void PrepareItemUpgrade();                    // asks first, and names the price; so does the other

inline int gSelectChangeColorItem = 2;        // the piece that gets other colours,
inline int gSelectChangeColor1 = 0, gSelectChangeColor2 = 0;   // and which
void PrepareItemChangeColor();

}  // namespace MainScrF
