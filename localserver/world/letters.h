// What the other owners write to players: each in one language.
#pragma once
#include <span>
#include <string_view>

namespace server {

struct LetterText {
    std::string_view title, body;             // {lumar} is one of the reader's
    bool toWinner = false;                    // for those who have just won
};
std::span<const LetterText> lettersIn(int language);   // 1 to 5

}  // namespace server
