// A row of the accounts file: values between tabs. One routine names a topic's columns, for writing and for reading. A
// value with columns of its own is a group, which marks its beginning and end.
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
    explicit Row(std::string_view line)
        : text(line), reading(true), grouped(line.find(groupBegin) != line.npos) {}

    // Writes the values, or reads them. What an older file doesn't hold yet stays as it is, so new columns come last in
    // the row or in their group.
    template <typename... Values>
    void operator()(Values&... values) {
        (column(values), ...);
    }
    const std::string& line() const { return text; }
    bool makesSense() const { return !nonsense; }     // every number so far, read or written, is one and fits

private:
    static constexpr char groupBegin = 2, groupEnd = 3;

    bool next(std::string& value);
    bool beginGroup();                                // false when the line doesn't hold it yet
    void endGroup();
    void append(std::string_view value);
    void column(std::string& value);                  // tabs and line ends become spaces
    template <typename Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    void column(Number& number) {
        std::string value = std::to_string(std::int64_t(number));
        if (reading && !next(value)) return;
        const Number checked = numberIn<Number>(value);
        if (reading) number = checked;
        else append(value);
    }
    template <typename Value, std::size_t count>
    void column(std::array<Value, count>& values) {
        for (Value& value : values) column(value);
    }
    void column(std::set<int>& numbers);
    template <typename Value>
        requires requires(Row& row, Value& value) { columns(row, value); }
    void column(Value& value) {
        if (!beginGroup()) return;
        columns(*this, value);
        endGroup();
    }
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
    bool grouped = true;                              // else an early server wrote it: only its last group may grow
};

}  // namespace server
