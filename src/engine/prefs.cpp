// The preferences store.
//
// File: "GVPREFS1", 8 bytes of checksum over the rest, then section, key and value of every entry, each as a length in
// 4 bytes and its bytes. Each save writes the file and then its twin, each new and renamed: at any moment one of the two
// is whole, and a damaged one loses nothing. What can't be read is put aside or left where it is, never overwritten: it
// may hold the player's only way back.
#include "engine/prefs.h"

#include "engine/log.h"

#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine::prefs {
namespace {

using Entries = std::map<std::string, std::string, std::less<>>;

constexpr std::string_view magic = "GVPREFS1";
constexpr std::size_t headSize = magic.size() + sizeof(std::uint64_t);

std::map<std::string, Entries, std::less<>> sections;
std::string current;          // the section in use
std::filesystem::path folder;
int claim = -1;               // the open folder, locked: the lock dies with the process
bool known = false;           // what the folder holds has been read

constexpr auto nextTry = std::chrono::seconds(3);   // after a save that failed
std::thread writer;
std::mutex mutex;
std::condition_variable changed;
std::optional<std::string> pending;   // the newest snapshot that isn't on the disk yet
std::uint64_t asked = 0, tried = 0;   // saves, counted; those up to `tried` have been written or have failed
bool failed = false, closing = false;

std::uint64_t checksum(std::string_view bytes) {   // FNV-1a
    std::uint64_t sum = 14695981039346656037ull;
    for (const unsigned char byte : bytes) sum = (sum ^ byte) * 1099511628211ull;
    return sum;
}

void append(std::string& out, std::string_view text) {
    const std::uint32_t size = std::uint32_t(text.size());
    out.append(reinterpret_cast<const char*>(&size), sizeof size).append(text);
}

std::string snapshot() {
    std::string out(headSize, '\0');
    for (const auto& [name, entries] : sections) {
        for (const auto& [key, value] : entries) {
            append(out, name);
            append(out, key);
            append(out, value);
        }
    }
    const std::uint64_t sum = checksum(std::string_view(out).substr(headSize));
    std::memcpy(out.data(), magic.data(), magic.size());
    std::memcpy(out.data() + magic.size(), &sum, sizeof sum);
    return out;
}

bool take(std::string_view& rest, std::string& text) {
    std::uint32_t size = 0;
    if (rest.size() < sizeof size) return false;
    std::memcpy(&size, rest.data(), sizeof size);
    rest.remove_prefix(sizeof size);
    if (size > rest.size()) return false;
    text = rest.substr(0, size);
    rest.remove_prefix(size);
    return true;
}

enum class Read { Good, Missing, Damaged, Unreadable };

Read readBytes(const std::filesystem::path& file, std::string& bytes) {
    const int fd = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (fd < 0) return errno == ENOENT ? Read::Missing : Read::Unreadable;
    char part[16384];
    ssize_t count;
    while ((count = ::read(fd, part, sizeof part)) > 0) bytes.append(part, std::size_t(count));
    ::close(fd);
    return count == 0 ? Read::Good : Read::Unreadable;
}

Read read(const std::filesystem::path& file) {
    std::string bytes;
    if (const Read result = readBytes(file, bytes); result != Read::Good) return result;
    std::uint64_t sum = 0;
    if (bytes.size() < headSize || !bytes.starts_with(magic)) return Read::Damaged;
    std::memcpy(&sum, bytes.data() + magic.size(), sizeof sum);
    std::string_view rest = std::string_view(bytes).substr(headSize);
    if (sum != checksum(rest)) return Read::Damaged;
    std::string name, key, value;
    while (take(rest, name) && take(rest, key) && take(rest, value)) sections[name][key] = value;
    return Read::Good;
}

// Under the first free name beside it.
bool putAside(const std::filesystem::path& file) {
    std::string aside;
    std::error_code error;
    for (int number = 1; number == 1 || std::filesystem::exists(aside, error); ++number)
        aside = file.string() + ".damaged" + std::to_string(number);
    log("prefs: damaged, put aside as", aside);
    return ::rename(file.c_str(), aside.c_str()) == 0;
}

// Reads the file, or its twin in its place. False when something is there that nobody could read: it may be whole.
bool readStore() {
    const std::filesystem::path file = folder / "prefs", twin = folder / "prefs.twin";
    const Read first = read(file);
    if (first == Read::Good) return true;
    const Read second = read(twin);
    if (second != Read::Good && (first == Read::Unreadable || second == Read::Unreadable)) {
        log("prefs: can't read what is in", folder.string());
        return false;
    }
    return (first == Read::Missing || putAside(file)) && (second != Read::Damaged || putAside(twin));
}

// Makes the folder ours alone. Where folders can't be locked, nobody is kept out.
enum class Claim { Ours, Taken, None };
Claim claimFolder() {
    if (claim >= 0) return Claim::Ours;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    claim = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (claim < 0) return Claim::None;
    if (::flock(claim, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return Claim::Ours;
    ::close(std::exchange(claim, -1));
    return Claim::Taken;
}

bool write(const std::filesystem::path& file, std::string_view bytes) {
    const std::string fresh = file.string() + ".new";
    const int fd = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (fd < 0) return false;
    bool good = ::fchmod(fd, 0600) == 0;
    while (good && !bytes.empty()) {
        const ssize_t done = ::write(fd, bytes.data(), bytes.size());
        good = done > 0;
        if (good) bytes.remove_prefix(std::size_t(done));
    }
    good = good && ::fsync(fd) == 0;
    good = ::close(fd) == 0 && good;
    if (!good || ::rename(fresh.c_str(), file.c_str()) != 0) {
        ::unlink(fresh.c_str());             // a full disk needs the room
        return false;
    }
    ::fsync(claim);   // the new name must be on the disk too before the twin is touched, should the power fail
    return true;
}

bool write(std::string_view bytes) {
    if (!known) {
        // The folder wasn't there at the start. What it brings with it now is somebody's account.
        std::string unread;
        known = claimFolder() == Claim::Ours && readBytes(folder / "prefs", unread) == Read::Missing &&
                readBytes(folder / "prefs.twin", unread) == Read::Missing;
    }
    return known && write(folder / "prefs", bytes) && write(folder / "prefs.twin", bytes);
}

void writeSnapshots() {
    std::unique_lock lock(mutex);
    while (true) {
        // A snapshot that couldn't be written waits for a newer one, for the next try or for the end.
        const auto due = [] { return closing || (pending && asked > tried); };
        if (failed) changed.wait_for(lock, nextTry, due);
        else changed.wait(lock, due);
        if (!pending) {
            if (closing) return;
            continue;
        }
        std::string bytes = std::move(*pending);
        pending.reset();
        const std::uint64_t number = asked;
        const bool last = closing;
        lock.unlock();
        const bool good = write(bytes);
        lock.lock();
        if (!good && !failed) log("prefs: can't write to", folder.string());
        failed = !good;
        tried = number;
        if (failed && !pending) pending = std::move(bytes);
        changed.notify_all();
        if (last) return;
    }
}

Entries& entries() { return sections[current]; }

}  // namespace

void setSection(std::string_view name) { current = name; }

std::string get(std::string_view key) {
    const auto found = entries().find(key);
    return found == entries().end() ? std::string() : found->second;
}

void set(std::string_view key, std::string_view value) { entries().insert_or_assign(std::string(key), std::string(value)); }
bool has(std::string_view key) { return entries().contains(key); }

void remove(std::string_view key) {
    if (const auto found = entries().find(key); found != entries().end()) entries().erase(found);
}

void removeAll() { sections.clear(); }

void save() {
    if (!writer.joinable()) return;
    std::string bytes = snapshot();
    std::lock_guard lock(mutex);
    pending = std::move(bytes);
    ++asked;
    changed.notify_all();
}

bool saveNow() {
    save();
    std::unique_lock lock(mutex);
    changed.wait(lock, [] { return tried == asked; });
    return writer.joinable() && !failed;
}

bool failing() {
    std::lock_guard lock(mutex);
    return failed;
}

bool open(const std::string& path) {
    close();
    folder = path;
    sections.clear();
    current.clear();
    const Claim result = claimFolder();
    if (result == Claim::Taken) return false;
    known = result == Claim::Ours && readStore();
    failed = false;
    writer = std::thread(writeSnapshots);
    save();                                  // shows at once whether anything can be kept, and heals a damaged file
    return true;
}

void close() {
    if (writer.joinable()) {
        {
            std::lock_guard lock(mutex);
            closing = true;
            changed.notify_all();
        }
        writer.join();
        closing = false;
        pending.reset();
        tried = asked;
    }
    if (claim >= 0) ::close(std::exchange(claim, -1));
}

}  // namespace engine::prefs
