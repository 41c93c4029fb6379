// Chance that repeats, and the scrambled form.
//
// A race draws from its seed string, so that everybody sees the same race: Rnd(). Whatever else needs chance takes
// engine::random(), also while a seed is loaded, so that nothing but the race moves the string.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace PubF {

// A string of digits from which numbers are drawn, each made of three digits and beginning one digit after the last,
// round and round. Loaded from 100 digits on. A copy draws on from the same place.
class SeedString {
public:
    SeedString() = default;
    explicit SeedString(std::string text) : digits(std::move(text)) {}
    SeedString& operator=(std::string_view text) { return *this = SeedString(std::string(text)); }

    bool loaded() const { return digits.size() >= 100; }
    void clear() { *this = SeedString(); }
    float draw();               // 0.001 to 0.999; the engine's random number while none is loaded
    std::string text() const;   // beginning with the next draw
    std::int64_t drawn() const { return count; }   // how many numbers have come from it

private:
    std::string digits;
    std::size_t next = 0;
    std::int64_t count = 0;
};

inline std::string gRndServerSeed;               // of the race to come, as the server sent it
inline SeedString gRndSeed, gRndClickSeed;       // loaded for as long as a race runs
inline SeedString gBetRndSeed;                   // of the race card on show

inline float Rnd() { return gRndSeed.draw(); }             // races only
inline float RndClick() { return gRndClickSeed.draw(); }   // the places of the runners

// Random texts, never from a seed.
std::string RndSeed(int length);    // digits
std::string RndStrNo();             // 3 to 19 letters
std::string RndShortStrNo();        // 2 to 4 letters
std::string RndKey(int length);     // letters and digits

// The scrambled form hides a text and proves it undamaged. Client and servers share its 50 keys, the lines of the file
// that the setting keys_file names. Texts are plain ASCII, as records are.
std::string EncodeStr(std::string_view plain);       // "" for "" and, with a line in the log, without keys
std::string DecodeStr(std::string_view scrambled);   // "" when it is damaged
std::string getEncodeRndNo(int number);              // key 1 to 50, else ""

}  // namespace PubF
