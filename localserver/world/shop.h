// What the shop offers: packages for money, which nobody can pay here, and Lumars for items.
#pragma once
#include "world/recruits.h"
#include "world/row.h"

#include <ctime>
#include <string_view>
#include <vector>

namespace server {

struct Package {
    int id, type;                             // 1 newcomers, 2 daily or recommended, 3 weekly, 4 the hub's, 5 tickets
    std::string_view price;                   // US dollars
    int credits, coin;
    std::string_view items;                   // an item string with "~"
    bool oneTime;
};
extern const std::vector<Package> packages;

// A Lumar for a price in item 3. Players name an offer by its place in the list that they were sent.
struct Offer {
    int star = 0, price = 0;                  // which of exchangeStars
    std::time_t from = 0, until = 0;          // 0: always
    bool isOpen(std::time_t now) const { return now >= from && (until == 0 || now < until); }
};
void columns(Row& row, Offer& offer);
std::vector<Offer> offersAt(std::time_t now);
inline constexpr int exchangeStars[] = {71, 72, 73, 74, 75};   // characters

inline constexpr int giftStars[] = {81, 82, 83, 84, 85};       // to choose from on the last day of the gifts: SR

}  // namespace server
