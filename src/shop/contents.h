// What a mission gives or a package holds.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <vector>

struct Content {
    int item;                                 // as PubF::Draw_Item takes it: 100 credits, 101 coin
    std::int64_t quantity;
};
// Those of these that there are any of, then the items of an item string with "~".
std::vector<Content> contentsOf(std::initializer_list<Content> first, std::string_view itemString);
