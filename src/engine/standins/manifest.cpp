// Reads the manifest of stand-in pictures and finds the line that a path belongs to.
#include "engine/standins.h"

#include "engine/app.h"
#include "engine/log.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <unordered_map>
#include <vector>

namespace engine {
namespace {

struct Pattern {
    std::string path;  // with # for digits and * for anything
    Standin standin;
};

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

struct Manifest {
    std::string folder;
    std::unordered_map<std::string, Standin, TextHash, std::equal_to<>> exact;
    std::vector<Pattern> patterns;
    std::unordered_map<std::string, std::array<std::string, 5>, TextHash, std::equal_to<>> words;   // by language
};

constexpr std::size_t mostPaths = 100'000;  // two ranges in one path are soon many
constexpr std::array<std::string_view, 5> languages = {"_eng", "_chi", "_sim", "_jpn", "_spa"};

void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

// The texts that a {..} stands for: "a,b", a range such as "01-20", or "lang" for the endings of all languages.
std::vector<std::string> choices(std::string_view group) {
    std::vector<std::string> result;
    if (group == "lang") group = "eng,chi,sim,jpn,spa";
    while (true) {
        const std::size_t comma = group.find(',');
        const std::string item(group.substr(0, comma));
        const std::size_t dash = item.find('-');
        const bool range = dash != item.npos && dash > 0 && item.find_first_not_of("0123456789-") == item.npos;
        if (range) {
            const int last = std::min(std::atoi(item.c_str() + dash + 1), 9999);
            for (int i = std::atoi(item.c_str()); i <= last; ++i) {
                std::string number = std::to_string(i);
                if (number.size() < dash && item[0] == '0') number.insert(0, dash - number.size(), '0');
                result.push_back(number);
            }
        } else {
            result.push_back(item);
        }
        if (comma == group.npos) return result;
        group.remove_prefix(comma + 1);
    }
}

// An @NAME at the recipe's end becomes the caption of that word in the language that the path ends with.
void setCaption(const Manifest& manifest, std::string_view path, std::string& recipe) {
    const std::size_t mark = recipe.find('@');
    if (mark == recipe.npos) return;
    std::size_t language = 0;
    for (std::size_t i = 0; i < languages.size(); ++i) {
        if (path.ends_with(languages[i])) language = i;
    }
    const auto word = manifest.words.find(std::string_view(recipe).substr(mark + 1));
    if (word == manifest.words.end()) mistake("manifest: no such word:", recipe.substr(mark));
    const std::string caption = word == manifest.words.end() ? "" : word->second[language];
    recipe.replace(mark, recipe.npos, "lang=" + std::string(languages[language]) + " \"" + caption + '"');
}

// Puts every choice of the path's first {..} in its place, then goes on with the next. `part` numbers them for the $1,
// $2.. of the recipe; # and * count too.
void add(Manifest& manifest, const std::string& path, std::size_t from, char part, const Standin& standin) {
    if (manifest.exact.size() >= mostPaths) return;
    const std::size_t at = path.find_first_of("{#*", from);
    if (at != path.npos && path[at] != '{') return add(manifest, path, at + 1, char(part + 1), standin);
    const std::size_t end = at == path.npos ? at : path.find('}', at);
    if (end != path.npos) {
        for (const std::string& choice : choices(std::string_view(path).substr(at + 1, end - at - 1))) {
            Standin chosen = standin;
            replaceAll(chosen.recipe, std::string{'$', part}, choice);
            add(manifest, path.substr(0, at) + choice + path.substr(end + 1), at + choice.size(), char(part + 1),
                chosen);
        }
        return;
    }
    Standin done = standin;
    setCaption(manifest, path, done.recipe);
    if (path.find_first_of("#*") == path.npos) manifest.exact.insert_or_assign(path, std::move(done));
    else manifest.patterns.push_back({path, std::move(done)});
}

// word NAME "ENGLISH" "TRADITIONAL" "SIMPLIFIED" "JAPANESE" "SPANISH"
bool addWord(Manifest& manifest, std::string_view line) {
    const std::size_t nameEnd = line.find(' ');
    if (nameEnd == line.npos) return false;
    std::array<std::string, 5>& texts = manifest.words[std::string(line.substr(0, nameEnd))];
    std::size_t at = nameEnd;
    for (std::string& text : texts) {
        const std::size_t open = line.find('"', at), close = open == line.npos ? open : line.find('"', open + 1);
        if (close == line.npos) return false;
        text = line.substr(open + 1, close - open - 1);
        at = close + 1;
    }
    return true;
}

// PATTERN WIDTHxHEIGHT RECIPE
bool addPicture(Manifest& manifest, const std::string& line) {
    const std::size_t pathEnd = line.find(' '), size = line.find_first_not_of(' ', pathEnd);
    if (pathEnd == line.npos || size == line.npos) return false;
    Standin standin;
    char* end = nullptr;
    standin.width = int(std::strtol(line.c_str() + size, &end, 10));
    if (*end != 'x') return false;
    standin.height = int(std::strtol(end + 1, &end, 10));
    if (standin.width < 1 || standin.height < 1 || standin.width > 4096 || standin.height > 4096) return false;
    const std::size_t recipe = line.find_first_not_of(' ', std::size_t(end - line.c_str()));
    if (recipe == line.npos) return false;
    standin.recipe = line.substr(recipe);
    const std::string path = line.substr(0, pathEnd);
    if (std::ranges::count(path, '{') != std::ranges::count(path, '}')) return false;
    add(manifest, path, 0, '1', standin);
    return manifest.exact.size() < mostPaths;
}

Manifest read(const std::string& folder) {
    Manifest manifest;
    manifest.folder = folder;
    const std::string file = folder + "/pictures.txt";
    std::ifstream in(file);
    if (!in) log("manifest: can't be read:", file);
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        line.erase(line.find_last_not_of(" \r\t") + 1);
        if (line.empty() || line[0] == '#') continue;
        const bool good = line.starts_with("word ") ? addWord(manifest, std::string_view(line).substr(5))
                                                    : addPicture(manifest, line);
        if (!good) mistake("manifest: damaged line in", file + ":" + std::to_string(number));
    }
    return manifest;
}

// Whether the path fits the pattern; what its # and * stood for goes to `parts`.
bool fits(std::string_view pattern, std::string_view path, std::vector<std::string_view>& parts) {
    while (!pattern.empty() && pattern[0] != '#' && pattern[0] != '*') {
        if (path.empty() || path[0] != pattern[0]) return false;
        pattern.remove_prefix(1);
        path.remove_prefix(1);
    }
    if (pattern.empty()) return path.empty();
    const std::size_t most =
        pattern[0] == '*' ? path.size() : std::min(path.find_first_not_of("0123456789"), path.size());
    for (std::size_t length = most; length > 0; --length) {
        parts.push_back(path.substr(0, length));
        if (fits(pattern.substr(1), path.substr(length), parts)) return true;
        parts.pop_back();
    }
    return false;
}

}  // namespace

std::optional<Standin> findStandin(std::string_view path) {
    static Manifest manifest;
    if (const std::string folder = assetFolder(); manifest.folder != folder) manifest = read(folder);
    if (const auto found = manifest.exact.find(path); found != manifest.exact.end()) return found->second;
    std::vector<std::string_view> parts;
    for (const Pattern& pattern : manifest.patterns) {
        if (!fits(pattern.path, path, parts)) continue;
        Standin standin = pattern.standin;
        std::size_t at = 0;
        for (const std::string_view part : parts) {  // the $ that are left belong to # and *, in their order
            at = standin.recipe.find('$', at);
            if (at == standin.recipe.npos) break;
            standin.recipe.replace(at, 2, part);
            at += part.size();
        }
        return standin;
    }
    return std::nullopt;
}

}  // namespace engine
