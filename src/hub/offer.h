// The hub's one-time offer: a sheet that shows what is in the package and closes with any tap.
#pragma once

namespace MainScrF {

void wantOffer();                         // the sheet opens once the shop has been asked, if it has an offer
void openOfferOnceThere();                // the hub's step while nothing is busy
void forgetOffer();                       // the hub's start

inline bool gShowBigSales = false;
void Draw_BigSales(float elapsed);        // the frame dispatcher's call, once per pass

}  // namespace MainScrF
