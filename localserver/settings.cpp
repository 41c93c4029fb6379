// Reads and writes the settings file.
#include "settings.h"

#include "file.h"

#include <filesystem>
#include <fstream>

namespace server {
namespace {

// Settings::read() turns lines of the form "name = value" into a map, and write() turns the map
// back into such lines. Comments are cut off before the value is trimmed and its "\#" resolved, so
// an escaped "#" survives the cut. Lines without "=" are skipped.
std::string trimmed(const std::string& text) {
    const auto first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == std::string::npos ? std::string() : text.substr(first, last - first + 1);
}

// "#" stands as "\#" in a value: behind a blank it would begin a comment.
std::string escaped(std::string value) {
    // Steps over both the backslash and its "#"; a step of one would find the same "#" again
    // without end.
    for (std::size_t at = 0; (at = value.find('#', at)) != value.npos; at += 2) value.insert(at, 1, '\\');
    return value;
}
std::string unescaped(std::string value) {
    for (std::size_t at = 0; (at = value.find("\\#", at)) != value.npos; ++at) value.erase(at, 1);
    return value;
}

}  // namespace

bool Settings::read(const std::string& file) {
    std::ifstream in(file);
    const auto folder = std::filesystem::absolute(file).parent_path();
    for (std::string line; std::getline(in, line);) {
        if (line.starts_with('#')) continue;
        // Only a "#" behind a blank or tab counts, so "a#b" stays whole.
        for (const char* comment : {" #", "\t#"}) line = line.substr(0, line.find(comment));
        const auto equals = line.find('=');
        if (equals == std::string::npos) continue;
        const std::string name = trimmed(line.substr(0, equals));
        std::string value = unescaped(trimmed(line.substr(equals + 1)));
        const bool path = name == "assets" || name == "keys_file" || name.starts_with("font_");
        // Relative paths start from the settings file's folder, not the working directory; an
        // absolute one replaces the folder.
        if (path && !value.empty()) value = (folder / value).lexically_normal().string();
        // The last of several lines with one name wins.
        values[name] = value;
    }
    return !values.empty();
}

bool Settings::write(const std::string& file) const {
    std::string text;
    for (const auto& [name, value] : values) text += name + " = " + escaped(value) + '\n';
    return replaceFile(file, text);
}

std::string Settings::get(const std::string& name, const std::string& fallback) const {
    const auto found = values.find(name);
    // An entry with an empty value gives "", not the fallback.
    return found == values.end() ? fallback : found->second;
}

}  // namespace server
