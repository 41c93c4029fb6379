// The one way into standins/, where code paints and plays what has no file in assets/ yet. A file there under the path that
// the game asks for takes its stand-in's place by itself.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// ---- Pictures: assets/pictures.txt tells which paths have one, how large it is and how it looks ----

struct Standin {
    int width = 0, height = 0;
    std::string recipe;             // a look, then its words, then a "caption"
};

// Main thread only. Reads the file at its first call; damaged lines are logged and skipped.
std::optional<Standin> findStandin(std::string_view path);
// RGBA, row 0 at the top. Any thread, once prepareStandins() has run on the main thread.
std::vector<std::uint8_t> paintStandin(const Standin& standin);
void prepareStandins();             // opens the fonts of the captions; cheap when repeated

// ---- Sounds: small scores of assets/sounds.txt, played by software instruments ----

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

// ---- Models: they look like their portraits ----

// Of what a stand-in model has for one portrait or another (objects in one named "worn"), shows what that portrait's number
// has. A real model has nothing of the kind, and stays as it is.
class Object;
void wearLooksOf(const Object& model, int portrait);

}  // namespace engine
