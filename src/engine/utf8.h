// UTF-8: which character stands at a place in a text.
#pragma once
#include <cstddef>
#include <string_view>

namespace engine::utf8 {

constexpr bool begins(char byte) { return (byte & 0xC0) != 0x80; }   // a character; the other bytes continue one
// How many 16-bit units, in which the game counts texts, the character takes that begins with this byte.
constexpr int units(char byte) { return !begins(byte) ? 0 : static_cast<unsigned char>(byte) >= 0xF0 ? 2 : 1; }

constexpr char32_t damaged = 0xFFFD;     // stands for bytes that are no character

struct Character {
    char32_t code;
    std::size_t length;                  // in bytes
};
// The one at the start of a text that isn't empty. Damaged ones never take their neighbours along.
constexpr Character first(std::string_view text) {
    const auto lead = static_cast<unsigned char>(text[0]);
    if (lead < 0x80) return {lead, 1};
    if (lead < 0xC0 || lead >= 0xF8) return {damaged, 1};
    const std::size_t length = lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    char32_t code = lead & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if (i >= text.size() || begins(text[i])) return {damaged, i};
        code = code << 6 | (text[i] & 0x3F);
    }
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};         // in so many bytes
    const bool surrogate = code >= 0xD800 && code < 0xE000;
    if (code < least[length] || surrogate || code > 0x10FFFF) return {damaged, 1};
    return {code, length};
}

}  // namespace engine::utf8
