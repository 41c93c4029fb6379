// The two containers of the game's tables. Rows and slots count from 1; element 0 is a placeholder. An index outside
// reads as an empty value and drops what is written, and counts as a mistake: what comes from outside is checked first.
#pragma once
#include "engine/log.h"

#include <cstdint>
#include <span>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace tables {

[[gnu::noinline, gnu::cold]] inline void reportIndex(std::int64_t index, std::int64_t size) {
    engine::mistake("index outside a table of " + std::to_string(size), std::to_string(index));
}

// What an index outside the table refers to: empty again at each use.
template <class T>
[[gnu::noinline, gnu::cold]] T& outside(std::int64_t index, std::int64_t size) {
    static T nothing{};
    reportIndex(index, size);
    nothing = T{};
    return nothing;
}

}  // namespace tables

// A fixed table of N elements, 0 to N - 1.
template <class T, int N>
struct Table {
    T cells[N]{};

    static constexpr int size() { return N; }
    constexpr T& operator[](std::int64_t index) {
        return std::uint64_t(index) < N ? cells[index] : tables::outside<T>(index, N);
    }
    constexpr const T& operator[](std::int64_t index) const {
        return std::uint64_t(index) < N ? cells[index] : tables::outside<T>(index, N);
    }
    void clear() { fill(T{}); }
    void fill(const T& value) {
        for (T& cell : cells) cell = value;
    }
    constexpr T* begin() { return cells; }
    constexpr T* end() { return cells + N; }
    constexpr const T* begin() const { return cells; }
    constexpr const T* end() const { return cells + N; }
    operator std::span<const T>() const { return cells; }
};

// A table of A by B elements: grid[a][b].
template <class T, int A, int B>
using Grid = Table<Table<T, B>, A>;

// A growing list: one column of a table whose rows come and go.
template <class T>
class List {
    struct Flag { bool value; };   // std::vector<bool> has no elements to refer to
    using Cell = std::conditional_t<std::is_same_v<T, bool>, Flag, T>;

public:
    constexpr List() = default;
    List(std::initializer_list<T> values) {
        for (const T& value : values) push_back(value);
    }

    int size() const { return int(cells.size()); }
    bool empty() const { return cells.empty(); }
    T& operator[](std::int64_t index) {
        if (std::uint64_t(index) >= cells.size()) return tables::outside<T>(index, size());
        return value(cells[std::size_t(index)]);
    }
    const T& operator[](std::int64_t index) const { return const_cast<List&>(*this)[index]; }
    void push_back(T added) { cells.push_back(Cell{std::move(added)}); }
    void erase(std::int64_t index) {
        if (std::uint64_t(index) < cells.size()) cells.erase(cells.begin() + index);
    }
    void clear() { cells.clear(); }
    void resize(int count) { cells.resize(std::size_t(count)); }
    // Puts row order[k] at position k. The order names each row once.
    void reorder(std::span<const int> order) {
        std::vector<Cell> moved;
        moved.reserve(cells.size());
        for (int from : order) moved.push_back(std::move(cells[std::size_t(from)]));
        cells = std::move(moved);
    }

private:
    static T& value(Cell& cell) {
        if constexpr (std::is_same_v<T, bool>) return cell.value;
        else return cell;
    }
    std::vector<Cell> cells;
};
