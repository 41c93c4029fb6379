// A row of the accounts file: values between tabs. One routine names a topic's columns, for writing and for reading.
#pragma once
#include <array>
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>

namespace server {

class Row {
public:
    Row() = default;                                  // to be written
    explicit Row(std::string_view line) : text(line), reading(true) {}

    // Writes the values, or reads them. What an older file doesn't hold yet stays as it is, so new columns come last.
    template <typename... Values>
    void operator()(Values&... values) {
        (column(values), ...);
    }
    const std::string& line() const { return text; }
    bool makesSense() const { return !nonsense; }     // all that has been read: a number is one, and fits

private:
    bool next(std::string& value);
    void append(std::string_view value);
    void column(std::string& value);                  // tabs and line ends become spaces
    template <typename Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    void column(Number& number) {
        std::string value = std::to_string(std::int64_t(number));
        if (!reading) append(value);
        else if (next(value)) number = numberIn<Number>(value);
    }
    template <typename Value, std::size_t count>
    void column(std::array<Value, count>& values) {
        for (Value& value : values) column(value);
    }
    void column(std::set<int>& numbers);
    template <typename Number>
    Number numberIn(const std::string& digits) {
        const std::int64_t value = wholeNumberIn(digits);
        const Number number = Number(value);
        nonsense = nonsense || std::int64_t(number) != value;
        return number;
    }
    std::int64_t wholeNumberIn(const std::string& digits);

    std::string text;
    std::size_t at = 0;
    bool reading = false, nonsense = false;
};

}  // namespace server
