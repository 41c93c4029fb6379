// What stands in the first row of a table of columns, named in the order in which a reply brings its fields.
#pragma once
#include <string>
#include <vector>

std::string firstCell(const auto& list) {
    if constexpr (requires { std::string(list[1]); }) return list[1];
    else return std::to_string(list[1]);
}

// FIRST_ROW(gFriend_, UserID, Name): a function that gives the texts of gFriend_UserID[1] and gFriend_Name[1].
#define AGAIN() EACH_NEXT
#define PARENTHESES ()
#define EACH_NEXT(P, name, ...) firstCell(P##name), __VA_OPT__(AGAIN PARENTHESES(P, __VA_ARGS__))
#define SCAN1(...) __VA_ARGS__
#define SCAN2(...) SCAN1(SCAN1(SCAN1(__VA_ARGS__)))
#define SCAN3(...) SCAN2(SCAN2(SCAN2(__VA_ARGS__)))
#define SCAN4(...) SCAN3(SCAN3(SCAN3(__VA_ARGS__)))
#define SCAN5(...) SCAN4(SCAN4(SCAN4(__VA_ARGS__)))
#define FIRST_ROW(P, ...) [] { return std::vector<std::string>{SCAN5(EACH_NEXT(P, __VA_ARGS__))}; }
