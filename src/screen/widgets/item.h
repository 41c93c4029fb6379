// One item or reward: what the player owns, buys or receives.
#pragma once
#include "engine/texture.h"

#include <cstdint>

namespace PubF {

inline constexpr int creditsItem = 100, coinItem = 101;

// Item numbers: 1 to 24 plain items, 25 to 30 five-star and 31 to 36 four-star fragments, credits and coin. Another
// number draws no picture. Level: the rarity frame, 0 to 5. Quantity: -1 shows none. Size: 1 full (about 165 x 210 with
// its quantity), 2 small (about 115 x 115, the quantity in a dark tag).
void Draw_Item(int lLeft, int lTop, int lItemNo, int lLevel, std::int64_t lItemQty, int lSize, bool lHighLight = false);
const engine::Texture& itemPicture(int item);            // of a plain item, credits or coin, without its tile

}  // namespace PubF
