// Records, dates, the text-transport form and the scrambled form.
#include "wire.h"

#include "world/chance.h"

#include <algorithm>
#include <charconv>
#include <fstream>

namespace server {
namespace {

// Texts take two steps to the wire: toTransport() writes one field so that no special character
// stands in it, and scramble() shifts a whole message by a key from a shared table.
// fromTransport() and unscramble() undo these and check what they read. loadKeys() must have
// succeeded before either scrambling function runs, as both index the table without looking at its
// size.
constexpr int keyCount = 50, keyLength = 66, startPositions = 60;
std::vector<std::string> keys;

// -1 when the text is anything but a number.
int numberIn(std::string_view text) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? value : -1;
}

// Takes the last characters off.
std::string_view takeLast(std::string_view& text, std::size_t count) {
    // The count must not exceed the length; the checks in unscramble() see to that.
    const std::string_view taken = text.substr(text.size() - count);
    text.remove_suffix(count);
    return taken;
}

}  // namespace

// The last field needs its end mark too. An empty record is good and has no fields; after a
// failure the fields before the unfinished one remain.
bool split(std::string_view record, std::vector<std::string>& fields) {
    fields.clear();
    while (!record.empty()) {
        const auto end = record.find(fieldEnd);
        if (end == record.npos) return false;
        fields.emplace_back(record.substr(0, end));
        record.remove_prefix(end + 1);
    }
    return true;
}

Record& Record::text(std::string_view anything) { return add(toTransport(anything)); }

Record& Record::zeros(int count) {
    for (int i = 0; i < count; ++i) add(0);
    return *this;
}

// The places of the counts in rows aren't taken over, so withCounts() leaves those numbers alone.
Record& Record::append(const Record& rows) {
    bytes += rows.bytes;
    return *this;
}

Record& Record::count(std::int64_t rows) {
    const std::string number = std::to_string(rows);
    // Noted before the number is added, while the size is still the place where it will begin.
    counts.push_back({bytes.size(), number.size()});
    return add(number);
}

std::string Record::withCounts(std::int64_t instead) const {
    std::string changed = bytes;
    // From last to first: a longer number moves only what stands behind it, so the earlier places
    // stay right.
    for (auto count = counts.rbegin(); count != counts.rend(); ++count) {
        changed.replace(count->at, count->length, std::to_string(instead));
    }
    return changed;
}

std::string dateText(std::time_t time) {
    std::tm fields{};
    gmtime_r(&time, &fields);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &fields)};
}

std::time_t dateOf(const std::string& text) {
    std::tm fields{};
    strptime(text.c_str(), "%Y/%m/%d %H:%M:%S", &fields);
    // Read as UTC, as dateText() writes it. timegm also carries over days that a month doesn't
    // have.
    return timegm(&fields);
}

namespace {

std::string hexForm(std::string_view text) {
    // The number in front is one less than the bytes: C3 A9 becomes "1 C3A9" and the end mark. The
    // text must not be empty; both callers keep to that.
    std::string out = std::to_string(text.size() - 1) + " ";
    for (const unsigned char c : text) {
        out += "0123456789ABCDEF"[c >> 4];
        out += "0123456789ABCDEF"[c & 15];
    }
    return out + textEnd;
}

}  // namespace

std::string toTransport(std::string_view text) {
    const auto plain = [](unsigned char c) { return c < 128 && (c >= 32 || c == 13); };
    return std::ranges::all_of(text, plain) ? std::string(text) : hexForm(text);
}

std::string keyedMessage(std::string_view key, const std::vector<std::string>& fields) {
    std::string message = "STM~" + std::string(key) + "~";
    // "~" ends a field, so it must not stand in one.
    for (const std::string& field : fields) {
        message += (field.find('~') == field.npos ? toTransport(field) : hexForm(field)) + "~";
    }
    return message;
}

bool fromTransport(std::string_view field, std::string& text) {
    text.clear();
    if (field.find(textEnd) == field.npos) {
        text = field;
    } else {
        // Begins behind the blank and leaves the last character, the end mark, unread.
        for (std::size_t i = field.find(' ') + 1; i + 2 < field.size(); i += 2) {
            int value = 0;
            std::from_chars(&field[i], &field[i] + 2, value, 16);
            text += char(value);
        }
    }
    // This also catches a wrong count, small hex letters, and hex for a text that could stand
    // plain, such as "0 41" for "A".
    return toTransport(text) == field;               // there is only one way to write a text
}

bool loadKeys(const std::string& file) {
    std::ifstream in(file);
    keys.clear();
    for (std::string line; std::getline(in, line);) keys.push_back(line);
    // A carriage return before the line break counts towards the length. On failure the table
    // keeps the lines read.
    return keys.size() == keyCount &&
           std::ranges::all_of(keys, [](const std::string& key) { return key.size() == keyLength; });
}

// "M ", the text with the key's characters added, key number (2 digits), sum of the body's units, how many digits that
// has (1), and the place in the key where the text begins (2). A carriage return stays one.
std::string scramble(std::string_view plain) {
    if (plain.empty()) return {};
    const int key = between(1, keyCount), start = between(1, startPositions);
    std::string out = "M ";
    std::int64_t sum = 0;
    std::size_t at = std::size_t(start - 1);
    for (const unsigned char unit : plain) {
        int value = unit;
        if (unit != 13) {
            // With 65 and a key character of 80, 145 becomes 46; unscramble() gets -34 and adds 99
            // to reach 65 again.
            value += keys[std::size_t(key - 1)][at];
            while (value > 126) value -= 99;
        }
        out += char(value);
        // Sums the scrambled units, so the receiver can add them up without the key.
        sum += value;
        at = (at + 1) % keyLength;
    }
    const auto two = [](int number) { return std::string{char('0' + number / 10), char('0' + number % 10)}; };
    const std::string total = std::to_string(sum);
    // Key 7, sum 1234 and start 5 give "07", "1234", "4", "05" behind the text.
    return out + two(key) + total + std::to_string(total.size()) + two(start);
}

bool unscramble(std::string_view text, std::string& plain) {
    plain.clear();
    if (text.size() < 7 || !text.starts_with("M ")) return false;
    text.remove_prefix(2);
    // Read from the end, since only the last three characters have a fixed place; the start must
    // come off before the digit count.
    const int start = numberIn(takeLast(text, 2)), sumDigits = numberIn(takeLast(text, 1));
    if (start < 1 || start > startPositions) return false;
    // Leaves room for the key number and at least one character of text.
    if (sumDigits < 1 || std::size_t(sumDigits) + 2 >= text.size()) return false;
    // A sum that isn't a number becomes -1, which can't reach 0 by subtraction, so the final check
    // turns it down.
    std::int64_t sum = numberIn(takeLast(text, std::size_t(sumDigits)));
    const int key = numberIn(takeLast(text, 2));
    if (key < 1 || key > keyCount) return false;
    std::size_t at = std::size_t(start - 1);
    for (const unsigned char unit : text) {
        int value = unit;
        if (unit != 13) {
            value -= keys[std::size_t(key - 1)][at];
            while (value < 28) value += 99;
        }
        plain += char(value);
        sum -= unit;
        at = (at + 1) % keyLength;
    }
    // The text is already filled in when this fails, so the result must be looked at first.
    return sum == 0;
}

}  // namespace server
