// The transport form, and what it needs of UTF-8.
#include "state/records.h"

#include "engine/utf8.h"

#include <algorithm>

namespace PubF {
namespace {

namespace utf8 = engine::utf8;

constexpr std::string_view replacement = "\xEF\xBF\xBD";

std::string validUtf8(std::string_view text) {
    std::string valid;
    valid.reserve(text.size());
    while (!text.empty()) {
        const auto [code, length] = utf8::first(text);
        valid += code == utf8::damaged ? replacement : text.substr(0, length);
        text.remove_prefix(length);
    }
    return valid;
}

int hexDigit(char c) { return c >= '0' && c <= '9' ? c - '0' : c >= 'A' && c <= 'F' ? c - 'A' + 10 : 0; }

// Characters that plain records and the scrambled form carry unchanged.
bool carried(char c) { return (c >= 32 && c <= 126) || c == 13; }

}  // namespace

std::string gStrToUTF8(std::string_view text) {
    if (std::all_of(text.begin(), text.end(), carried)) return std::string(text);
    const std::string bytes = validUtf8(text);
    std::string field = std::to_string(bytes.size() - 1) + " ";
    field.reserve(field.size() + 2 * bytes.size() + 1);
    for (unsigned char byte : bytes) field += gIntToHex(byte);
    return field + gUTF8;
}

std::string gUTF8ToStr(std::string_view field) {
    const std::size_t end = field.find(gUTF8);
    if (end == field.npos) return std::string(field);
    field = field.substr(0, end);
    const std::size_t blank = field.find(' ');
    if (blank == field.npos) return {};
    const std::string_view digits = field.substr(blank + 1);
    const std::int64_t count = toInt64(field.substr(0, blank));
    if (count < 0 || count >= std::int64_t(digits.size() / 2)) return {};   // it tells more than there is
    std::string bytes;
    for (std::size_t i = 0; i <= std::size_t(count); ++i) bytes += char(gHexToInt(digits.substr(2 * i, 2)));
    return validUtf8(bytes);
}

static constexpr std::string_view joiner = "\u2060";

std::string asTyped(std::string_view text) {
    std::string shown;
    for (std::size_t i = 0; i < text.size(); ++i) {
        shown += text[i];
        if (text[i] == '<' && !text.substr(i + 1).starts_with(joiner)) shown += joiner;
    }
    return shown;
}

std::string asWritten(std::string_view shown) {
    std::string text;
    for (std::size_t i = 0; i < shown.size(); ++i) {
        text += shown[i];
        if (shown[i] == '<' && shown.substr(i + 1).starts_with(joiner)) i += joiner.size();
    }
    return text;
}

std::string gIntToHex(int value) {
    if (value < 0 || value > 255) return "00";
    return {"0123456789ABCDEF"[value / 16], "0123456789ABCDEF"[value % 16]};
}

int gHexToInt(std::string_view digits) {
    return digits.empty() ? 0 : hexDigit(digits.front()) * 16 + hexDigit(digits.back());
}

std::string gJapUnicode(std::string_view text) {
    return Len(text) == 1 ? gIntToHex(Asc(text) / 256) + gIntToHex(Asc(text) % 256) : std::string();
}

int Asc(std::string_view text) {
    if (text.empty()) return 0;
    const char32_t code = utf8::first(text).code;
    return int(code < 0x10000 ? code : 0xD800 + ((code - 0x10000) >> 10));
}

std::string Chr(int code) {
    if (code < 0 || code > 0xFFFF || (code >= 0xD800 && code < 0xE000)) return std::string(replacement);
    if (code < 0x80) return {char(code)};
    if (code < 0x800) return {char(0xC0 | code >> 6), char(0x80 | (code & 0x3F))};
    return {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 0x3F)), char(0x80 | (code & 0x3F))};
}

std::int64_t StrToAsc(std::string_view text) {
    std::int64_t sum = 0;
    for (int position = 1, length = Len(text); position <= length; ++position) sum += Asc(Mid(text, position, 1));
    return sum;
}

}  // namespace PubF
