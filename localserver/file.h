// Files that hold secrets.
#pragma once
#include <string>
#include <string_view>

namespace server {

// Writes a whole file anew, for its owner's eyes only. The one before is there until the new one is safe on the disk, and
// stays when that fails: false.
bool replaceFile(const std::string& file, std::string_view text);

}  // namespace server
