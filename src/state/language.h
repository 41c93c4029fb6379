// The language that the game speaks.
#pragma once
#include <string>

namespace PubF {

// 1 Traditional Chinese, 2 English, 3 Simplified Chinese, 4 Japanese, 5 Spanish.
inline int gLang = 2;
// How the path of a picture with words on it ends: "_chi", "_eng", "_sim", "_jpn" or "_spa".
inline std::string gLangStr = "_eng";
inline constexpr const char* languageSuffixes[] = {"", "_chi", "_eng", "_sim", "_jpn", "_spa"};   // by number

}  // namespace PubF
