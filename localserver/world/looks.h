// How a Lumar looks, by her picture: by the same rule as the client's stand-in portraits
// (src/engine/standins/girls.cpp).
#pragma once
#include <array>
#include <cstdint>

namespace server {

// The codes of an outfit, in their order in the protocol. They have two digits, number plus 10; some values hold two.
inline std::array<int, 13> outfitOf(int picture) {
    constexpr int hairColors[] = {14, 20, 13, 5, 4, 17, 1, 11, 9, 21, 12, 19, 8, 3, 10, 2};
    constexpr int eyeColors[] = {10, 7, 12, 11, 21, 9, 3, 8};
    constexpr int silks[][2] = {{8, 6}, {10, 16}, {21, 16}, {6, 20}, {11, 6}, {16, 21}, {7, 16}, {22, 20}, {1, 16}, {20, 21}, {9, 6}, {2, 5}};
    constexpr int styles[] = {3, 2, 1, 1, 1, 3, 1, 2, 3, 1};                  // of the ten ways to wear one's hair
    const auto pick = [&](std::uint32_t purpose, int count) {
        std::uint32_t x = std::uint32_t(picture) * 2654435761u ^ purpose * 0x9e3779b9u;
        x = (x ^ x >> 16) * 0x7feb352du;
        x = (x ^ x >> 15) * 0x846ca68bu;
        x ^= x >> 16;
        return int(float(x >> 8) / float(1 << 24) * float(count));
    };
    const int hair = hairColors[pick(1, 16)] + 10, eyes = eyeColors[pick(2, 8)] + 10, skin = pick(3, 5) + 11, style = styles[pick(5, 10)] + 10;
    const int *const silk = silks[pick(4, 12)], cloth = pick(11, 2) + 11;
    constexpr int none = 10, white = 26;
    return {skin, style * 100 + hair, none * 101, 11, cloth, (silk[0] + 10) * 100 + silk[1] + 10,
            cloth == 12 ? silk[1] + 10 : white, 11, 0, 0, 0, 0, none * 100 + eyes};
}

}  // namespace server
