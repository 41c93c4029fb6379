// Tables of columns: lists whose rows come, go and move together. Row 0 is a placeholder, rows 1 to n hold the data.
//
// One list of the columns makes them, and everything that is done with them:
//   #define ROOM_USERS(X) X(std::int64_t, gRoom_UserID) X(std::string, gRoom_UserName, Text) X(But, ButRoom)
//   ROOM_USERS(COLUMN_LIST)                                             // the lists themselves
//   inline constexpr Column roomUsers[] = {ROOM_USERS(COLUMN_ENTRY)};   // and what the routines below take
// Replies are read with the same list, or with one of their own where their fields come in another order.
#pragma once
#include "state/dates.h"
#include "state/records.h"
#include "state/tables.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#define COLUMN_LIST(type, name, ...) inline List<type> name;
#define COLUMN_ENTRY(type, name, ...) Column{&name __VA_OPT__(, Column::__VA_ARGS__)},

struct Column {
    enum Form : char {
        Plain,
        Text,      // in the transport form: names and whatever people write; marks in it don't colour it
        Date,      // seconds from now, kept as a date string
        Own        // no field of a reply; so are columns that can't come in one, such as buttons
    };
    struct Type {
        int (*size)(const void*);
        void (*push)(void*);
        void (*clear)(void*);
        void (*erase)(void*, int row);
        void (*reorder)(void*, std::span<const int> order);
        void (*assign)(void*, int row, const std::string& field);
    };
    void* cells;
    const Type* type;
    Form form;

    template <class Cells>
    constexpr Column(Cells* itsCells, Form itsForm = Plain)
        : cells(itsCells), type(&typeOf<Cells>), form(readable<Cells> ? itsForm : Own) {}

    void read(int row, const std::string& field) const {
        if (form == Text) type->assign(cells, row, PubF::asTyped(PubF::gUTF8ToStr(field)));
        else if (form == Date) type->assign(cells, row, PubF::DateToStr(PubF::NowAddSec(PubF::toInt64(field))));
        else type->assign(cells, row, field);
    }

private:
    template <class Cells>
    using Element = std::remove_cvref_t<decltype(std::declval<Cells&>()[0])>;
    template <class Cells>
    static constexpr bool readable = !std::same_as<Element<Cells>, bool> && (std::is_arithmetic_v<Element<Cells>> ||
                                                                             std::same_as<Element<Cells>, std::string>);
    template <class Cells>
    static constexpr bool grows = requires(Cells& cells) { cells.erase(0); };   // a fixed table keeps its rows

    template <class Cells>
    static constexpr Type typeOf = {
        [](const void* cells) { return static_cast<const Cells*>(cells)->size(); },
        [](void* cells) {
            if constexpr (grows<Cells>) static_cast<Cells*>(cells)->push_back({});
        },
        [](void* cells) { static_cast<Cells*>(cells)->clear(); },
        [](void* cells, int row) {
            if constexpr (grows<Cells>) static_cast<Cells*>(cells)->erase(row);
        },
        [](void* cells, std::span<const int> order) {
            if constexpr (grows<Cells>) static_cast<Cells*>(cells)->reorder(order);
        },
        [](void* cells, int row, const std::string& field) {
            if constexpr (readable<Cells>) {
                auto& cell = (*static_cast<Cells*>(cells))[row];
                if constexpr (std::is_floating_point_v<Element<Cells>>) cell = Element<Cells>(PubF::Val(field));
                else PubF::assign(cell, field);
            }
        },
    };
};

namespace tables {

using Columns = std::span<const Column>;

inline int size(Columns table) { return table[0].type->size(table[0].cells); }   // the placeholder counts

inline void pushPlaceholder(Columns table) {                                     // of a list that may stay empty
    if (size(table) > 0) return;
    for (const Column& column : table) column.type->push(column.cells);
}
// Adds a row of empty values, behind the placeholder, and returns its number.
inline int push(Columns table) {
    pushPlaceholder(table);
    for (const Column& column : table) column.type->push(column.cells);
    return size(table) - 1;
}
inline void clear(Columns table) {                                               // the placeholder too
    for (const Column& column : table) column.type->clear(column.cells);
}
inline void erase(Columns table, int row) {
    if (row < 1 || row >= size(table)) return;
    for (const Column& column : table) column.type->erase(column.cells, row);
}
// Puts row order[k] at position k, as PubF::SortArray_... gives it.
inline void reorder(Columns table, std::span<const int> order) {
    if (int(order.size()) != size(table)) return;
    for (const Column& column : table) column.type->reorder(column.cells, order);
}
// By a column of the table: type 1 smallest first, any other largest first.
inline void sort(Columns table, const List<std::string>& key, int type) {
    reorder(table, PubF::SortArray_String(key, type));
}
inline void sort(Columns table, const List<std::int64_t>& key, int type) {
    reorder(table, PubF::SortArray_Long(key, type));
}

// The fields that a row has in a reply.
constexpr int recordFields(Columns table) {
    int fields = 0;
    for (const Column& column : table) fields += column.form != Column::Own;
    return fields;
}
// The first number that isn't its place, where the fields of a record are listed by number; none: -1.
constexpr int misplacedField(std::initializer_list<int> numbers) {
    int place = 0;
    for (const int number : numbers) {
        if (number != place++) return number;
    }
    return -1;
}
// Fills a row from the record that begins at a field; what a record cut short leaves out reads as empty.
inline void read(Columns table, int row, const PubF::Fields& fields, std::size_t first) {
    static const std::string nothing;
    for (const Column& column : table) {
        if (column.form == Column::Own) continue;
        column.read(row, first < fields.size() ? fields[first] : nothing);
        ++first;
    }
}

}  // namespace tables
