// Numbers to and from text, in one form whatever the device's language: digits, "-" and ".".
#include "state/records.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace PubF {
namespace {

std::string_view trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    // Text of blanks only must leave early, since substr throws when it starts at npos.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

template <class Number>
std::string general(Number value, int digits) {
    char text[40];
    // to_chars writes no closing zero, so the string is built from the start and the returned end.
    return {text, std::to_chars(text, text + sizeof text, value, std::chars_format::general, digits).ptr};
}

}  // namespace

double Val(std::string_view text) {
    std::string number(trimmed(text));
    const auto point = std::find(number.begin(), number.end(), '.');
    // Only commas before the first point go: "1,234.5" is 1234.5, while "1.2,3" keeps its comma
    // and fails the character check, giving 0. The pointers are taken after this, because erasing
    // shortens the text.
    number.erase(std::remove(number.begin(), point, ','), point);   // group separators
    const char* first = number.data();
    const char* last = first + number.size();
    // from_chars takes no leading plus, so it is skipped here; "+-5" keeps its plus and is thereby
    // refused instead of read as -5.
    if (number.starts_with('+') && !number.starts_with("+-")) ++first;
    if (number.find_first_not_of("0123456789.+-eE") != number.npos) return 0;   // no "inf", no "nan"
    double value = 0;
    const auto [end, error] = std::from_chars(first, last, value);
    // The number must fill the whole text: "12-3" gives 0, as does "1e999", which is out of range.
    return error == std::errc() && end == last ? value : 0;
}

std::int64_t toInt64(double value) {
    // Converting a double that does not fit is undefined, so both ends are tested first. The upper
    // test includes 2 to the 63rd, which no longer fits; the lower one leaves out its negative,
    // which does.
    constexpr double limit = 9223372036854775808.0;   // 2 to the 63rd
    if (std::isnan(value)) return 0;
    if (value >= limit) return std::numeric_limits<std::int64_t>::max();
    return value < -limit ? std::numeric_limits<std::int64_t>::min() : std::int64_t(value);
}

std::int64_t toInt64(std::string_view text) {
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Whole numbers are read directly because a double is exact only up to 2 to the 53rd. Other
    // forms go through Val: "1,200" gives 1200, "12.7" gives 12, and too many digits end at the
    // type's limit.
    return error == std::errc() && end == text.data() + text.size() ? value : toInt64(Val(text));
}

static int clamped(std::int64_t value) {
    return int(std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
int toInt(std::string_view text) { return clamped(toInt64(text)); }
int toInt(double value) { return clamped(toInt64(value)); }

// Rounds down where toInt cuts towards zero: -2.5 becomes -3 here and -2 there.
std::int64_t Int(float value) { return toInt64(double(std::floor(value))); }

float Round(float value, int digits) {
    constexpr float scales[] = {1, 10, 100, 1000, 10000, 100000};
    const float scale = scales[std::clamp(digits, 0, 5)];
    const double scaled = value * scale;
    const double whole = std::trunc(scaled), part = scaled - whole;
    double rounded = scaled < 0 ? std::ceil(scaled - 0.5) : std::floor(scaled + 0.5);
    // Exact halves go to the even neighbour: 2.5 to 2, 3.5 to 4, -3.5 to -4.
    if (std::abs(part) == 0.5) rounded = std::fmod(whole, 2) == 0 ? whole : whole + std::copysign(1, scaled);
    return float(rounded) / scale;
}

float CalBarRatio(float part, float whole) { return whole > 0 ? std::clamp(part / whole, 0.0f, 1.0f) : 0; }

std::string CStr(double value) { return general(value, 15); }
// Seven digits hide a float's noise, so 0.1f reads "0.1". From ten million on the exponent form
// appears, "1e+07", which Val reads back.
std::string CStr(float value) { return general(value, 7); }

std::string leadingZeros(std::int64_t value, int digits) {
    const std::string text = std::to_string(value);
    const std::size_t width = std::size_t(std::max(digits, 0));
    // Too long a number loses its front digits: 1234 in 3 gives "234", 7 gives "007". The minus
    // sign counts as a character, so -5 gives "0-5".
    return text.size() >= width ? text.substr(text.size() - width) : std::string(width - text.size(), '0') + text;
}

// Clamping first makes the texts sort as the numbers do: in 3 digits 1234 becomes "999" and -5
// "000". The largest value fits the type for up to 18 digits.
std::string sortDigits(std::int64_t value, int digits) {
    std::int64_t most = 0;
    for (int i = 0; i < digits; ++i) most = most * 10 + 9;
    return leadingZeros(std::clamp<std::int64_t>(value, 0, most), digits);
}

engine::Color StrToColor(std::string_view text) {
    const Fields parts = getData2(text, ",");
    const auto part = [&](int i) { return float(std::clamp(ArrayNum(parts, i), 0.0, 1.0)); };
    return {part(0), part(1), part(2), part(3)};
}

std::string ColorToStr(const engine::Color& color) {
    return CStr(color.r) + "," + CStr(color.g) + "," + CStr(color.b) + "," + CStr(color.a) + ",";
}

}  // namespace PubF
