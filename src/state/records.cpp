// Records, slices, sorting and the classes of characters.
#include "state/records.h"

#include "engine/utf8.h"

#include <algorithm>
#include <cstring>
#include <numeric>

namespace PubF {
namespace {

constexpr std::size_t block = sizeof(std::uint64_t);
bool plainBlock(const char* bytes) {   // eight bytes of ASCII
    std::uint64_t word;
    std::memcpy(&word, bytes, block);
    return (word & 0x8080808080808080u) == 0;
}

// Where the first character begins that has its first unit at this one (counted from 0) or later.
std::size_t byteOf(std::string_view text, std::int64_t unit) {
    std::size_t at = 0;
    std::int64_t passed = 0;
    while (at < text.size()) {
        if (passed + std::int64_t(block) <= unit && at + block <= text.size() && plainBlock(&text[at])) {
            at += block;
            passed += block;
            continue;
        }
        const int units = engine::utf8::units(text[at]);
        if (units > 0 && passed >= unit) break;
        passed += units;
        ++at;
    }
    return at;
}

std::string slice(std::string_view text, std::int64_t from, std::int64_t to) {
    const std::size_t begin = byteOf(text, from);
    return std::string(text.substr(begin, byteOf(text, to) - begin));
}

template <class T>
std::vector<int> sorted(const List<T>& keys, int type) {
    std::vector<int> order(std::size_t(keys.size()));
    std::iota(order.begin(), order.end(), 0);
    if (order.size() < 2) return order;
    std::stable_sort(order.begin() + 1, order.end(),
                     [&](int a, int b) { return type == 1 ? keys[a] < keys[b] : keys[b] < keys[a]; });
    return order;
}

bool allOf(std::string_view text, std::string_view allowed) {
    return text.find_first_not_of(allowed) == std::string_view::npos;
}

constexpr std::string_view lettersAndDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz1234567890";

}  // namespace

// Records.

Fields getData2(std::string_view data, std::string_view separator) {
    Fields fields;
    if (separator.empty()) return fields;
    for (std::size_t at = 0, end; (end = data.find(separator, at)) != data.npos; at = end + separator.size())
        fields.emplace_back(data.substr(at, end - at));
    return fields;
}

std::array<std::string, 2> getData1(std::string_view data, std::string_view separator) {
    const std::size_t end = separator.empty() ? data.npos : data.find(separator);
    if (end == data.npos) return {};
    return {std::string(data.substr(0, end)), std::string(data.substr(end + separator.size()))};
}

std::string getData(std::string& data, std::string_view separator) {
    auto [first, rest] = getData1(data, separator);
    data = std::move(rest);
    return gUTF8ToStr(first);
}

std::string ArrayStr(const Fields& fields, std::int64_t index, bool decode) {
    if (std::uint64_t(index) >= fields.size()) return {};
    const std::string& field = fields[std::size_t(index)];
    return decode ? gUTF8ToStr(field) : field;
}

std::string ArrayText(const Fields& fields, std::int64_t index) { return asTyped(ArrayStr(fields, index, true)); }

static std::string_view fieldAt(const Fields& fields, std::int64_t index) {
    return std::uint64_t(index) < fields.size() ? std::string_view(fields[std::size_t(index)]) : std::string_view();
}
double ArrayNum(const Fields& fields, std::int64_t index) { return Val(fieldAt(fields, index)); }
int ArrayInt(const Fields& fields, std::int64_t index) { return toInt(fieldAt(fields, index)); }
std::int64_t ArrayInt64(const Fields& fields, std::int64_t index) { return toInt64(fieldAt(fields, index)); }

RecordWriter& RecordWriter::text(std::string_view anything) {
    return field(std::string_view(gStrToUTF8(asWritten(anything))));
}

// Slices.

int Len(std::string_view text) {
    int units = 0;
    for (std::size_t at = 0; at < text.size();) {
        if (at + block <= text.size() && plainBlock(&text[at])) {
            units += int(block);
            at += block;
        } else {
            units += engine::utf8::units(text[at++]);
        }
    }
    return units;
}

std::string Left(std::string_view text, std::int64_t count) { return Mid(text, 1, count); }

std::string Right(std::string_view text, std::int64_t count) {
    if (count <= 0) return {};
    return std::string(text.substr(byteOf(text, std::max<std::int64_t>(Len(text) - count, 0))));
}

std::string Mid(std::string_view text, std::int64_t start, std::int64_t count) {
    if (start <= 0 || count <= 0) return {};
    return slice(text, start - 1, start - 1 + std::min<std::int64_t>(count, std::int64_t(text.size())));
}

int inStr(std::string_view text, std::string_view part) {
    const std::size_t at = part.empty() ? text.npos : text.find(part);
    return at == text.npos ? -1 : Len(text.substr(0, at)) + 1;
}

// Sorting.

std::vector<int> SortArray_String(const List<std::string>& keys, int type) { return sorted(keys, type); }
std::vector<int> SortArray_Int(const List<int>& keys, int type) { return sorted(keys, type); }
std::vector<int> SortArray_Long(const List<std::int64_t>& keys, int type) { return sorted(keys, type); }
std::vector<int> SortArray_Float(const List<float>& keys, int type) { return sorted(keys, type); }

int InArray(const List<int>& list, int value) {
    for (int i = 0; i < list.size(); ++i)
        if (list[i] == value) return i;
    return -1;
}

// Classes of characters.

bool CheckisEnglish(std::string_view text) {
    return std::all_of(text.begin(), text.end(), [](char c) { return c >= 32 && c <= 126 && c != '"' && c != '\\'; });
}
bool CheckisNumber(std::string_view text) { return allOf(text, "0123456789.,/+-Mm:x "); }
bool CheckInvalidChar(std::string_view text) { return text.find_first_of("\"/\\") == text.npos; }
bool CheckMemberID(std::string_view text) { return allOf(text, "1234567890"); }
bool CheckPassword(std::string_view text) { return text.size() >= 8 && text.size() <= 10 && CheckKeyCode(text); }
bool CheckEmail(std::string_view text) { return allOf(text, std::string(lettersAndDigits) + "_-@."); }
bool CheckKeyCode(std::string_view text) { return allOf(text, lettersAndDigits); }

}  // namespace PubF
