// The jockeys that are known by name, and the names made of theirs that new players are offered.
#pragma once
#include "state/tables.h"

#include <string>

namespace JockeyF {

inline constexpr int gNoofJockey = 198;
inline Table<std::string, gNoofJockey + 1> gJOCName;   // in the language of the last getJockeyList()

void getJockeyList();
std::string RandomName();   // three characters of three jockeys; "" but in the Chinese languages

}  // namespace JockeyF
