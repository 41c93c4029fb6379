// The shop's lists.
#include "world/shop.h"

namespace server {

const std::vector<Package> packages = {
    {1, 1, "0.99", 0, 300, "1~9~10~", true},
    {7, 2, "9.99", 3000, 600, "1~16~1~", true},
    {12, 4, "4.99", 2000, 300, "1~10~5~", true},
    {2, 2, "0.99", 500, 60, "1~12~2~", false},
    {3, 2, "1.99", 0, 60, "2~6~100~7~2~", false},
    {4, 3, "9.99", 0, 300, "2~26~25~27~25~", false},
    {5, 3, "4.99", 1000, 0, "2~8~20~9~10~", false},
    {9, 5, "4.99", 0, 0, "2~10~10~6~50~", false},
    {10, 5, "14.99", 0, 0, "2~10~40~6~200~", false},
    {11, 5, "29.99", 0, 0, "2~10~120~6~500~", false},
};

void columns(Row& row, Offer& offer) { row(offer.star, offer.price, offer.from, offer.until); }

std::vector<Offer> offersAt(std::time_t now) {
    const std::time_t week = weekEnd(now);
    constexpr std::time_t weekLength = 7 * day;
    return {{0, 10, 0, 0}, {1, 30, 0, week}, {2, 30, week, week + weekLength}, {3, 60, 0, week}, {4, 120, 0, 0}};
}

}  // namespace server
