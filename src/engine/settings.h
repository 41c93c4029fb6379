// The settings file: "name = value" lines, "#" starts a comment. It holds what may differ between installations.
#pragma once
#include <string>
#include <string_view>

namespace engine {

// Reads the file; a damaged line is reported by number and skipped. False when the file can't be read.
bool loadSettings(const std::string& file);
// The value, or the fallback where the file doesn't name it.
std::string setting(std::string_view name, std::string_view fallback = {});
// The value as a path: a relative one counts from the settings file's folder. "" where it isn't set.
std::string settingPath(std::string_view name);
// Overrides a value for this run.
void setSetting(std::string_view name, std::string_view value);

}  // namespace engine
