// The preferences store: texts under keys, in sections. Keys and values may hold any byte.
//
// save() hands a snapshot to a writer thread. The file is readable by its owner only, written new and renamed, with a
// checksum; the last good copy is kept beside it and read when the file is damaged.
#pragma once
#include <string>
#include <string_view>

namespace engine::prefs {

// Reads and writes go to this section from now on; "" is the common one. Every section is in the one file.
void setSection(std::string_view name);

std::string get(std::string_view key);           // "" where there is none
void set(std::string_view key, std::string_view value);
bool has(std::string_view key);
void remove(std::string_view key);
void removeAll();                                // every section
void save();                                     // in the background, in order
void saveNow();                                  // returns once it is on the disk: pause, quit, a new account

bool open(const std::string& folder);            // for the frame loop's start; false when the folder can't be used
void close();

}  // namespace engine::prefs
