// What a mission or a rank gives, what a package or a gift holds.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <vector>

struct Content {
    int item;                                 // as PubF::Draw_Item takes it
    std::int64_t quantity;
};
// Those of these that there are any of, then the items of an item string with "~".
std::vector<Content> contentsOf(std::initializer_list<Content> first, std::string_view itemString);
// In a row of small pictures, closer together where the width asks for it.
void drawContents(const std::vector<Content>& contents, int left, int top, int width);
