// The preferences store: texts under keys, in sections. Keys and values may hold any byte.
//
// save() hands a snapshot to a writer thread; one that can't be written stays pending and is tried again. The file is
// readable by its owner only, written new and renamed, with a checksum; the last good copy is kept beside it and read when
// the file is damaged.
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
bool saveNow();                                  // waits; whether it is on the disk: pause, quit, a new account
bool failing();                                  // the last save couldn't be written: the device keeps nothing

// For the frame loop's start. False when another process uses the folder; one that can't be used makes every save fail.
bool open(const std::string& folder);
void close();

}  // namespace engine::prefs
