// A margin in words: "Short head", "2-1/4 body".
#include "simulation/rules.h"

#include "text/txtf.h"

#include <cmath>

namespace RunF {

// Names a margin by fixed words up to one length of 430, and beyond that by whole lengths and
// quarters, after 0, 9999 and out-of-range values are dealt with.
std::string getWinDistance(float margin) {
    constexpr float length = 430;
    const struct {
        float upTo;
        const std::string& text;
    } words[] = {
        {5, TxtF::WinDistance_Nose},     {29, TxtF::WinDistance_ShortHead}, {50, TxtF::WinDistance_Head},
        {110, TxtF::WinDistance_Neck},   {140, TxtF::WinDistance_1Over4},   {220, TxtF::WinDistance_1Over2},
        {320, TxtF::WinDistance_3Over4}, {length, TxtF::WinDistance_1Body},
    };
    if (margin == 0) return TxtF::WinDistance_Level;
    if (margin == 9999) return TxtF::WinDistance_Nil;
    // Negating the range test sends NaN here too, along with values between 0 and 1.
    if (!(margin >= 1 && margin <= 9900)) return TxtF::WinDistance_Lost;
    // The limits ascend, so the first one not exceeded decides: 29 is still a short head, 30 a
    // head.
    for (const auto& word : words) {
        if (margin <= word.upTo) return word.text;
    }
    const int lengths = int(margin / length);
    const float rest = std::fmod(margin, length);
    // 1100 leaves 240 after two lengths and gives 2-3/4; 1200 leaves 340 and rounds up to 3.
    const std::string text = rest > 320   ? std::to_string(lengths + 1)
                             : rest > 220 ? std::to_string(lengths) + "-3/4"
                             : rest > 140 ? std::to_string(lengths) + "-1/2"
                                          : std::to_string(lengths) + "-1/4";
    return text + TxtF::WinDistance_Body;
}

}  // namespace RunF
