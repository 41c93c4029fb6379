// The rules of the training board.
#include "state/rules.h"

#include <algorithm>

namespace PubF {
namespace {

bool untrained(char cell) { return cell >= '1' && cell <= '5'; }
bool trained(char cell) { return cell >= 'A' && cell <= 'E'; }
// The ability of a cell, trained or not; 0 for anything else.
int kindOf(char cell) { return untrained(cell) ? cell - '0' : trained(cell) ? cell - 'A' + 1 : 0; }

int boardSide(std::string_view board) {
    for (int side = 3; side <= 7; ++side)
        if (board.size() == std::size_t(side * side)) return side;
    return 0;
}

}  // namespace

int CheckTrainSuccess(std::string_view board, int position, std::string_view wanted) {
    const int side = boardSide(board);
    const auto isWanted = [&](char cell) { return wanted.find(cell) != wanted.npos; };
    if (side == 0 || position < -2 || (position < 0 && wanted.empty())) return 0;
    if (position == -1) return int(std::count_if(board.begin(), board.end(), isWanted));
    const int chosen = position - 1;
    if (position > 0 && wanted == "F" && (chosen >= side * side || !untrained(board[std::size_t(chosen)]))) return 0;

    // Does this cell let its line count?
    const auto fits = [&](int cell, char first) {
        const char now = board[std::size_t(cell)];
        if (position == -2) return isWanted(now);
        if (wanted.empty() && position == 0) return trained(first) && now == first;
        if (wanted.empty()) return kindOf(first) == 0 || kindOf(now) == kindOf(first);
        if (cell == chosen) return true;
        return wanted == "F" ? !untrained(now) : wanted.size() == 1 && now == wanted[0];
    };
    // A line begins at a cell and goes on by a step: rows, columns and the two diagonals.
    const auto counts = [&](int start, int step) {
        bool through = position <= 0;
        for (int i = 0, cell = start; i < side; ++i, cell += step) {
            if (!fits(cell, board[std::size_t(start)])) return 0;
            through |= cell == chosen;
        }
        return through ? 1 : 0;
    };
    int lines = counts(0, side + 1) + counts(side - 1, side - 1);
    for (int i = 0; i < side; ++i) lines += counts(i * side, 1) + counts(i, side);
    return lines;
}

bool CheckFullTraining(std::string_view board) { return std::none_of(board.begin(), board.end(), untrained); }
int CheckNoofTrain(std::string_view board) { return int(std::count_if(board.begin(), board.end(), untrained)); }

std::string CheckBase5Value(int band, int speed, int power, int starting, int heart, int turnRound, int maximum) {
    struct Ability {
        char kind;
        float value;
    };
    // Short distances live on speed and starting, long ones on power and heart. The leading pair is measured against
    // the ceiling and, if that is well, the other pair against the leading one.
    const Ability sprint[] = {{'1', float(speed)}, {'3', float(starting)}};
    const Ability stay[] = {{'2', float(power)}, {'4', float(heart)}};
    const auto& leading = band <= 2 ? sprint : stay;
    const auto& other = band <= 2 ? stay : sprint;
    const bool outer = band == 1 || band == 4;
    std::string weak;
    if (band >= 1 && band <= 4) {
        for (const Ability& ability : leading)
            if (ability.value < (outer ? 0.6f : 0.5f) * float(maximum)) weak += ability.kind;
        const bool well = weak.empty();
        for (int i = 0; i < 2 && well; ++i)
            if (other[i].value < (outer ? leading[i].value * 0.25f : leading[i].value / 6 * 4)) weak += other[i].kind;
    }
    if ((float(speed) + float(power) + float(starting) + float(heart)) / 5 > float(turnRound)) weak += '5';
    return weak;
}

int getTrainEatCredits(int type, int number) {
    constexpr int credits[2][8] = {{2, 8, 5, 5, 5, 10, 3, 10}, {2, 5, 2, 5, 10}};
    return type >= 1 && type <= 2 && number >= 1 && number <= 8 ? credits[type - 1][number - 1] : 0;
}

}  // namespace PubF
