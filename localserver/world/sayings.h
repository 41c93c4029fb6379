// What the other owners say and write: each in one language.
#pragma once
#include <span>
#include <string_view>

namespace server {

struct LetterText {
    std::string_view title, body;             // {lumar} is one of the reader's
    bool toWinner = false;                    // for those who have just won
};
// A line of small talk may begin with when it fits: the hours ("6-11|", also over midnight) or the weather ("rain|",
// "dry|"). {race} is the time of a race that can still be entered. All of them are said again after a while, so each must be
// able to be true again. They stand in the same order in each language, so that nobody says what another one has just said
// in hers.
struct Sayings {
    std::span<const std::string_view> smallTalk;
    std::span<const std::string_view> replies, answers;      // to whatever a player has said, and to any question
    std::span<const LetterText> letters;
};
inline constexpr int languages = 5;
const Sayings& sayingsIn(int language);       // 1 to 5

}  // namespace server
