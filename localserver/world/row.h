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

private:
    bool next(std::string& value);
    void append(std::string_view value);
    void column(std::string& value);                  // tabs and line ends become spaces
    template <typename Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    void column(Number& number) {
        std::string value = std::to_string(std::int64_t(number));
        if (!reading) append(value);
        else if (next(value)) number = Number(numberIn(value));
    }
    template <typename Value, std::size_t count>
    void column(std::array<Value, count>& values) {
        for (Value& value : values) column(value);
    }
    void column(std::set<int>& numbers);
    static std::int64_t numberIn(const std::string& text);

    std::string text;
    std::size_t at = 0;
    bool reading = false;
};

}  // namespace server
