// Reads and writes a row's values.
#include "world/row.h"

#include <charconv>

namespace server {

bool Row::next(std::string& value) {
    if (at >= text.size() || text[at] == groupEnd) return false;
    const std::size_t end = std::min(text.find('\t', at), text.size());
    value = text.substr(at, end - at);
    at = end + 1;
    return true;
}

void Row::append(std::string_view value) { text.append(value) += '\t'; }

bool Row::beginGroup() {
    if (!reading) append({&groupBegin, 1});
    if (!reading || !grouped) return true;
    std::string mark;
    return at < text.size() && text[at] == groupBegin && next(mark);
}

void Row::endGroup() {
    if (!reading) append({&groupEnd, 1});
    if (!reading || !grouped) return;
    // What a later server has added is left out.
    for (int open = 1; open > 0 && at < text.size(); at = std::min(text.find('\t', at), text.size()) + 1) {
        open += (text[at] == groupBegin) - (text[at] == groupEnd);
    }
}

void Row::column(std::string& value) {
    if (reading) {
        next(value);
        return;
    }
    std::string plain = value;
    for (char& c : plain) {
        if (static_cast<unsigned char>(c) < ' ') c = ' ';
    }
    append(plain);
}

void Row::column(std::set<int>& numbers) {
    std::string list;
    if (!reading) {
        for (const int number : numbers) list += std::to_string(number) + ' ';
        append(list);
    } else if (next(list)) {
        numbers.clear();
        for (std::size_t from = 0, end; (end = list.find(' ', from)) != list.npos; from = end + 1) {
            numbers.insert(numberIn<int>(list.substr(from, end - from)));
        }
    }
}

std::int64_t Row::wholeNumberIn(const std::string& digits) {
    constexpr std::int64_t largest = 1'000'000'000'000'000;      // beyond any id, balance or date
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error == std::errc() && end == digits.data() + digits.size() && -largest <= value && value <= largest) return value;
    nonsense = true;
    return 0;
}

}  // namespace server
