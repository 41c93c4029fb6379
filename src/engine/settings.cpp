// The settings file.
#include "engine/settings.h"

#include "engine/log.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <utility>

namespace engine {
namespace {

std::map<std::string, std::string, std::less<>> values;
std::filesystem::path folder;

std::string_view trim(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

bool loadSettings(const std::string& file) {
    std::ifstream in(file);
    if (!in) {
        log("settings: can't read", file);
        return false;
    }
    values.clear();
    folder = std::filesystem::absolute(file).parent_path();
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        // A "#" inside a value, as in a link, is no comment: only one at the start or behind a blank is. "\#" never is.
        std::string_view rest = line;
        for (auto at = rest.find('#'); at != std::string_view::npos; at = rest.find('#', at + 1)) {
            if (at == 0 || rest[at - 1] == ' ' || rest[at - 1] == '\t') {
                rest = rest.substr(0, at);
                break;
            }
        }
        rest = trim(rest);
        if (rest.empty()) continue;
        const auto equals = rest.find('=');
        const std::string_view name = trim(rest.substr(0, equals));
        if (equals == std::string_view::npos || name.empty()) {
            log("settings: no \"name = value\" in", file + ":" + std::to_string(number));
            continue;
        }
        std::string value(trim(rest.substr(equals + 1)));
        for (std::size_t at = 0; (at = value.find("\\#", at)) != value.npos; ++at) value.erase(at, 1);
        values[std::string(name)] = std::move(value);
    }
    return true;
}

std::string setting(std::string_view name, std::string_view fallback) {
    const auto found = values.find(name);
    return found == values.end() ? std::string(fallback) : found->second;
}

std::string settingPath(std::string_view name) {
    const std::string value = setting(name);
    return value.empty() ? value : (folder / value).lexically_normal().string();
}

void setSetting(std::string_view name, std::string_view value) { values[std::string(name)] = value; }

}  // namespace engine
