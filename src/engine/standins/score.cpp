// Reads assets/sounds.txt: which clips have a stand-in, and its notes.
#include "engine/standins.h"

#include "engine/app.h"
#include "engine/log.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <map>
#include <sstream>
#include <utility>

namespace engine {
namespace {

constexpr std::string_view drums[] = {"kick", "snare", "hat", "shaker", "clap", "tom", "crash"};

// "f#4" gives its frequency, "snare" its number, "-" nothing.
float pitchOf(std::string_view name) {
    const auto drum = std::find(std::begin(drums), std::end(drums), name);
    if (drum != std::end(drums)) return float(drum - std::begin(drums));
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};   // a to g above c
    if (name.size() < 2 || name[0] < 'a' || name[0] > 'g') return -1;
    const int sharp = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0, octave = name.back() - '0';
    if (octave < 0 || octave > 9 || name.size() != (sharp ? 3 : 2)) return -1;
    return 440 * std::exp2(float(steps[name[0] - 'a'] + sharp + 12 * (octave - 4) - 9) / 12);
}

// Notes are parted by spaces: "c4:2" lasts two beats, and so do those behind it until another length is given; "c4+e4"
// sound together, "-" is silence, "|" only parts bars, and "4( .. )" plays what stands inside four times.
struct NoteReader {
    std::istringstream in;
    float beat, time = 0, length = 1;
    std::vector<Note>& notes;

    bool readUpTo(std::string_view end) {
        for (std::string token; in >> token;) {
            if (token == end) return true;
            if (token == "|") continue;
            if (token.back() == '(') {
                const int times = std::max(1, std::atoi(token.c_str()));
                const std::size_t first = notes.size();
                const float start = time;
                if (!readUpTo(")")) return false;
                const std::size_t last = notes.size();
                const float span = time - start;
                for (int i = 1; i < times && notes.size() < 20'000; ++i, time += span)
                    for (std::size_t n = first; n < last; ++n) {
                        Note again = notes[n];
                        again.start += span * float(i);
                        notes.push_back(again);
                    }
                continue;
            }
            const std::size_t colon = token.find(':');
            if (colon != token.npos) length = std::strtof(token.c_str() + colon + 1, nullptr);
            if (!(length > 0 && length < 1000)) return false;
            for (std::string_view rest = std::string_view(token).substr(0, colon); !rest.empty() && rest != "-";) {
                const std::string_view name = rest.substr(0, rest.find('+'));
                const float pitch = pitchOf(name);
                if (pitch < 0) return false;
                notes.push_back({time, length * beat, pitch});
                rest.remove_prefix(std::min(name.size() + 1, rest.size()));
            }
            time += length * beat;
        }
        return end.empty();
    }
};

// "64,192": beats to begin at.
bool readStarts(const std::string& list, std::vector<float>& starts) {
    std::istringstream in(list);
    starts.clear();
    for (float start; in >> start && start >= 0 && start < 1000; in.get()) starts.push_back(start);
    return in.eof() && !starts.empty();
}

// PATH TEMPO INSTRUMENT LOUDNESS [at=..] [pan=..] [level=..] [loops] [dry] [soon] "NOTES"
bool addRow(std::map<std::string, std::shared_ptr<Score>, std::less<>>& scores, const std::string& line) {
    const std::size_t open = line.find('"'), close = line.rfind('"');
    if (open == line.npos || close == open) return false;
    std::istringstream head(line.substr(0, open));
    std::string path, word;
    float tempo = 0;
    ScorePart part;
    if (!(head >> path >> tempo >> part.instrument >> part.loudness) || tempo < 10) return false;
    NoteReader reader{std::istringstream(line.substr(open + 1, close - open - 1)), 60 / tempo, 0, 1, part.notes};
    if (!reader.readUpTo({}) || part.notes.empty()) return false;
    std::shared_ptr<Score>& score = scores[path];
    if (!score) score = std::make_shared<Score>();
    std::vector<float> starts{0};
    while (head >> word) {
        if (word == "loops") score->loops = true;
        else if (word == "dry") score->dry = true;
        else if (word == "soon") score->soon = true;
        else if (word.starts_with("pan=")) part.pan = std::clamp(std::strtof(word.c_str() + 4, nullptr) / 100, -1.f, 1.f);
        else if (word.starts_with("level="))
            score->level = std::clamp(std::strtof(word.c_str() + 6, nullptr) / 100, 0.f, 0.95f);
        else if (!word.starts_with("at=") || !readStarts(word.substr(3), starts)) return false;
    }
    const std::vector<Note> once = std::exchange(part.notes, {});
    for (const float start : starts) {
        const float seconds = start * reader.beat;
        for (const Note& note : once) part.notes.push_back({note.start + seconds, note.length, note.pitch});
        score->seconds = std::clamp(reader.time + seconds, score->seconds, 180.f);
    }
    score->parts.push_back(std::move(part));
    return true;
}

struct Scores {
    std::string folder;
    std::map<std::string, std::shared_ptr<Score>, std::less<>> byPath;
};

const Scores& scores() {
    static Scores all;
    if (const std::string folder = assetFolder(); all.folder != folder) {
        all = {folder, {}};
        const std::string file = folder + "/sounds.txt";
        std::ifstream in(file);
        std::string line;
        for (int number = 1; std::getline(in, line); ++number) {
            if (line.empty() || line[0] == '#') continue;
            if (!addRow(all.byPath, line)) mistake("sounds: damaged line in", file + ":" + std::to_string(number));
        }
    }
    return all;
}

}  // namespace

std::shared_ptr<const Score> findScore(std::string_view path) {
    const auto found = scores().byPath.find(path);
    return found == scores().byPath.end() ? nullptr : found->second;
}

std::vector<std::string> scoredPaths() {
    std::vector<std::string> paths;
    for (const auto& [path, score] : scores().byPath) paths.push_back(path);
    return paths;
}

}  // namespace engine
