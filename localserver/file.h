// Files that hold secrets.
#pragma once
#include <string>
#include <string_view>

namespace server {

// Writes a whole file anew, for its owner's eyes only. False when that fails: then the one before is still there.
bool replaceFile(const std::string& file, std::string_view text);

}  // namespace server
