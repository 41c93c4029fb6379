// What the other owners say in the chat rooms: each in one language.
#pragma once
#include <span>
#include <string_view>

namespace server {

inline constexpr int languages = 5;
// A line may begin with when it is said: at some hours ("6-11|", also over midnight), in reply to whatever a player has said
// ("reply|"), or to a question ("answer|"). Nobody knows what that was: "Hello", a joke, sad news or "Does anybody like me?".
// So no reply laughs, agrees or puts off. {race} is the time of a race that can still be entered, "01:05" or "13:05". All of
// them are said again after a while, at any place and in any weather, so each must be able to be true again, whatever race
// cards and rankings show. They stand in the same order in each language, so that nobody says what another one has just said
// in hers.
std::span<const std::string_view> sayingsIn(int language);   // 1 to 5

// What stands before a line, with its bar.
constexpr std::string_view occasionOf(std::string_view line) { return line.substr(0, line.find('|') + 1); }

}  // namespace server
