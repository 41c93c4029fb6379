// What a mission or a rank gives, what a package or a gift holds.
#include "shop/contents.h"

#include "screen/widgets/item.h"
#include "state/prices.h"
#include "state/records.h"

#include <algorithm>

// Gathers gifts as pairs of item and quantity, the fixed ones first and then those of an item
// string, and lays such a list out in a row. Quantities of zero or less are left out, so they take
// up no room in the row.
std::vector<Content> contentsOf(std::initializer_list<Content> first, std::string_view itemString) {
    std::vector<Content> contents;
    const auto add = [&](const Content& content) {
        if (content.quantity > 0) contents.push_back(content);
    };
    for (const Content& content : first) add(content);
    const PubF::Fields parts = PubF::getData2(itemString, "~");
    const int items = std::min(PubF::ArrayInt(parts, 0), PubF::gNoofUserItem);
    // "2~5~10~8~1" gives ten of item 5 and one of item 8.
    for (int i = 0; i < items; ++i) add({PubF::ArrayInt(parts, 2 * i + 1), PubF::ArrayInt64(parts, 2 * i + 2)});
    return contents;
}

void drawContents(const std::vector<Content>& contents, int left, int top, int width) {
    // Six contents in a width of 600 stand 100 apart. The lower bound of 1 avoids a division by
    // zero for an empty list.
    const int step = std::min(150, width / std::max(int(contents.size()), 1));
    for (const auto& [item, quantity] : contents) {
        PubF::Draw_Item(left, top, item, 0, quantity, 2);
        left += step;
    }
}
