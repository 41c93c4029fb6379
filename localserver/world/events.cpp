// Dates and rewards of the race events.
#include "world/events.h"

#include <algorithm>
#include <span>

namespace server {
namespace {


// Months are counted from that of the first block.
std::time_t monthStart(std::int64_t number) {
    std::tm month{};
    month.tm_year = 120;
    month.tm_mon = 2 + int(number);
    month.tm_mday = 1;
    return timegm(&month);
}

std::int64_t monthOf(std::time_t now) {
    std::tm date{};
    gmtime_r(&now, &date);
    return (date.tm_year - 120) * 12 + date.tm_mon - 2;
}

std::span<const Reward> rewardTable(int event) {
    static constexpr Reward week[] = {
        {1, 1, 3000, 30, 9, 5}, {2, 3, 1500, 15, 9, 2}, {4, 10, 500, 5, 8, 5}, {11, 25, 200, 0, 0, 0}};
    static constexpr Reward month[] = {
        {1, 1, 10000, 100, 10, 10}, {2, 3, 5000, 50, 10, 5}, {4, 10, 2000, 20, 9, 5}, {11, 50, 500, 5, 8, 5}};
    static constexpr Reward daily[] = {
        {1, 1, 500, 5, 12, 1}, {2, 3, 300, 3, 6, 10}, {4, 10, 100, 0, 6, 5}, {11, 25, 50, 0, 0, 0}};
    return event == 4 ? std::span(month) : event == 5 ? std::span(daily) : std::span(week);
}

}  // namespace

Edition edition(int event, std::int64_t number) {
    if (event == 4) return {event, number, number ? monthStart(number) : firstBlock, monthStart(number + 1)};
    const std::time_t length = event == 5 ? day : 7 * day;
    return {event, number, firstBlock + number * length, firstBlock + (number + 1) * length};
}

Edition editionAt(int event, std::time_t now) {
    return edition(event, event == 4 ? monthOf(now) : (now - firstBlock) / (event == 5 ? day : 7 * day));
}

const Reward* rewardOf(int event, int rank) {
    const auto table = rewardTable(event);
    const auto found = std::ranges::find_if(table, [&](const Reward& r) { return r.from <= rank && rank <= r.to; });
    return found == table.end() ? nullptr : &*found;
}

std::string rewards(int event) {
    std::string text;
    for (const Reward& r : rewardTable(event)) {
        for (const int number : {r.from, r.to, r.credits, r.coin}) text += std::to_string(number) + "/";
        text += r.item ? "1~" + std::to_string(r.item) + "~" + std::to_string(r.quantity) + "~" : "0~";
        text += "/0//";                       // no Lumars
    }
    return text;
}

}  // namespace server
