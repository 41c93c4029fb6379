// Stand-in sounds: small scores of assets/sounds.txt, played by software instruments until a real file takes the place.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Note {
    float start = 0, length = 0;    // seconds
    float pitch = 0;                // in Hz; a drum's number, in its order, where the instrument has no pitch
};

struct ScorePart {
    std::string instrument;
    float loudness = 1, pan = 0;    // pan: -1 left to 1 right
    std::vector<Note> notes;
};

struct Score {
    float seconds = 0, level = 0.7f;   // how high its loudest moment reaches
    bool loops = false;                // its echo runs on into its beginning
    bool dry = false;                  // without a room around it
    bool soon = false;                 // made ready when it is loaded, however long it is
    std::vector<ScorePart> parts;
};

// The score of a clip's path; none without a row. Main thread only; what it gives out lasts.
std::shared_ptr<const Score> findScore(std::string_view path);
std::vector<std::string> scoredPaths();

// 16-bit stereo, 44100 pairs a second. Any thread.
std::vector<std::int16_t> playScore(const Score& score);

}  // namespace engine
