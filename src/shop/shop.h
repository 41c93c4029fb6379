// What the shop's files share, and the hub's one-time offer with them.
#pragma once
#include "screen/popup.h"
#include "shop/contents.h"

#include <string_view>
#include <vector>

namespace NewShopF {

bool isIn(std::string_view bought, int package);      // a list of ids, each between "~"
void showOffers();                                    // the one-time offers have been chosen anew
void reportMissing(std::string_view what, int package);   // so that it isn't offered: our mistake, if we know the package

void renewLists();                                    // the catalogue is another one

// The tabs' contents, each pass, and what their taps do.
void drawPackages(int type);                          // tab 2, the limited packages, or 3, the tickets
void releasePackages();
void drawNothingOnSale();                             // in place of a tab's content

// "x3" in yellow, with a shadow.
void drawQuantity(std::int64_t quantity, float left, float top, float width, float size);
// Of a row of the catalogue: what is in the package, and the button that says what it costs.
std::vector<Content> packageContents(int row);
void drawPrice(popup::Button& button, int left, int top, const engine::Texture& picture, int row, float size = 1.2f,
               bool bought = false);

}  // namespace NewShopF
