// What the families of transactions share: reading the fields of PubF::gArr one after the other, and proving that they are
// there.
#pragma once
#include "net/process.h"
#include "net/transaction.h"
#include "screen/dialogs.h"
#include "state/columns.h"
#include "state/dates.h"
#include "state/records.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <optional>
#include <string>
#include <type_traits>

namespace NetProcessF {

// A layout is checked before the first write. These return the field behind a part of the reply, or one that no reply
// reaches when the part isn't all there, so that they can follow each other.
inline constexpr int nowhere = std::numeric_limits<int>::max();
inline int fieldsEnd(int first, int fields) { return first <= nowhere - fields ? first + fields : nowhere; }
// A list: the field that counts its rows, sometimes fields of another matter, then the rows.
inline int rowsEnd(int countField, int fieldsPerRow, int between = 0) {
    const std::int64_t left = std::int64_t(PubF::gArr.size()) - countField - 1 - between;
    if (left < 0) return nowhere;
    const std::int64_t rows = std::max<std::int64_t>(PubF::ArrayInt64(PubF::gArr, countField), 0);
    return rows <= left / fieldsPerRow ? countField + 1 + between + int(rows) * fieldsPerRow : nowhere;
}
inline bool replyHolds(int fields) { return std::size_t(fields) <= PubF::gArr.size(); }
// The same for a list of a table's rows.
inline int rowsEnd(int countField, tables::Columns table) { return rowsEnd(countField, tables::recordFields(table)); }
// A balance that is no number would empty the player's purse: such a reply has failed.
inline bool isNumber(int field) {
    const std::string text = PubF::ArrayStr(PubF::gArr, field);
    double value;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(value);
}
inline bool replyHolds(int fields, std::initializer_list<int> balances) {
    return replyHolds(fields) && std::ranges::all_of(balances, isNumber);
}
// The rows that a field counts: never below 0, and in a checked layout never more than there are.
inline int rowsAt(int countField) {
    const std::int64_t rows = PubF::ArrayInt64(PubF::gArr, countField);
    return int(std::clamp<std::int64_t>(rows, 0, std::int64_t(PubF::gArr.size())));
}
// Where a list that comes in pages goes on; 0 at its end. A page without rows ends it, whatever it says; none: a page that
// leads back to itself.
inline std::optional<std::int64_t> nextPage(int countField, int nextField, std::int64_t current) {
    const std::int64_t next = rowsAt(countField) > 0 ? std::max<std::int64_t>(PubF::ArrayInt64(PubF::gArr, nextField), 0) : 0;
    if (next > 0 && next == current) return std::nullopt;
    return next;
}

// Numbers of rows that follow each other, for a loop over them.
class RowNumbers {
public:
    struct Number {
        int value;
        int operator*() const { return value; }
        Number& operator++() { return ++value, *this; }
        bool operator==(const Number&) const = default;
    };
    RowNumbers(int first, int count) : from{first}, to{first + count} {}
    Number begin() const { return from; }
    Number end() const { return to; }

private:
    Number from, to;
};

// Reads on from a field. Each kind of value has its own form.
struct ReplyReader {
    int at = 0;

    template <class... Values>
    ReplyReader& read(Values&... values) {
        (take(values), ...);
        return *this;
    }
    ReplyReader& text(std::string& value) {
        value = PubF::ArrayText(PubF::gArr, at++);
        return *this;
    }
    // Dates come as seconds from now and are kept as date strings.
    template <class... Dates>
    ReplyReader& dates(Dates&... values) {
        ((values = date()), ...);
        return *this;
    }
    enum class NoDate { Never, Minus9999, BelowOne };  // which numbers stand for none, ""
    std::string date(NoDate none = NoDate::Never) {
        const std::int64_t seconds = PubF::ArrayInt64(PubF::gArr, at++);
        const bool empty = (none == NoDate::Minus9999 && seconds == -9999) || (none == NoDate::BelowOne && seconds < 1);
        return empty ? std::string() : PubF::DateToStr(PubF::NowAddSec(seconds));
    }
    ReplyReader& skip(int fields) {
        at += fields;
        return *this;
    }
    // Rows of a table of columns, added behind those that it holds. They return the numbers of the new rows, for what
    // is to be done with each: for (int row : in.countedRows(friends)) ...
    RowNumbers rows(tables::Columns table, int count) {
        const int first = std::max(tables::size(table), 1);
        for (int i = 0; i < count; ++i, at += tables::recordFields(table))
            tables::read(table, tables::push(table), PubF::gArr, std::size_t(at));
        return {first, count};
    }
    RowNumbers countedRows(tables::Columns table) {          // the field that counts them, then the rows
        const int count = rowsAt(at++);
        return rows(table, count);
    }
    ReplyReader& row(tables::Columns table, int number) {   // over an existing one
        tables::read(table, number, PubF::gArr, std::size_t(at));
        at += tables::recordFields(table);
        return *this;
    }

private:
    template <class Value>
    void take(Value& value) {
        if constexpr (std::is_same_v<Value, std::string>) value = PubF::ArrayStr(PubF::gArr, at++);
        else if constexpr (std::is_floating_point_v<Value>) value = Value(PubF::ArrayNum(PubF::gArr, at++));
        else if constexpr (sizeof(Value) == 8) value = PubF::ArrayInt64(PubF::gArr, at++);
        else value = PubF::ArrayInt(PubF::gArr, at++);
    }
};

// What a refusal brings besides its reason, from field 1 on. Whatever it leaves out stays as it was.
template <class... Values>
void readDetails(Values&... values) {
    ReplyReader in{1};
    const auto readIfThere = [&in](auto& value) {
        if (replyHolds(in.at + 1)) in.read(value);
    };
    (readIfThere(values), ...);
}

// Adds without an overflow, whatever a server has sent.
template <class Number>
void add(Number& value, std::type_identity_t<Number> more) {
    if (__builtin_add_overflow(value, more, &value))
        value = more < 0 ? std::numeric_limits<Number>::min() : std::numeric_limits<Number>::max();
}

using MsgBoxF::notice;

}  // namespace NetProcessF
