// The preferences store.
//
// File: "GVPREFS1", 8 bytes of checksum over the rest, then section, key and value of every entry, each as a length in
// 4 bytes and its bytes. Each save writes the file and then its twin, each new and renamed: at any moment one of the two
// is whole, and a damaged one loses nothing.
#include "engine/prefs.h"

#include "engine/log.h"

#include <condition_variable>
#include <cstdint>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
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

std::thread writer;
std::mutex mutex;
std::condition_variable changed;
std::optional<std::string> pending;   // the newest snapshot that isn't on the disk yet
bool writing = false, closing = false;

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

enum class Read { Good, Missing, Damaged };

Read read(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return Read::Missing;
    const std::string bytes{std::istreambuf_iterator<char>(in), {}};
    std::uint64_t sum = 0;
    if (bytes.size() < headSize || !bytes.starts_with(magic)) return Read::Damaged;
    std::memcpy(&sum, bytes.data() + magic.size(), sizeof sum);
    std::string_view rest = std::string_view(bytes).substr(headSize);
    if (sum != checksum(rest)) return Read::Damaged;
    std::string name, key, value;
    while (take(rest, name) && take(rest, key) && take(rest, value)) sections[name][key] = value;
    return Read::Good;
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
    ::close(fd);
    if (!good || ::rename(fresh.c_str(), file.c_str()) != 0) return false;
    // The new name must be on the disk too before the twin is touched, should the power fail.
    if (const int parent = ::open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); parent >= 0) {
        ::fsync(parent);
        ::close(parent);
    }
    return true;
}

void writeSnapshots() {
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [] { return pending || closing; });
        if (!pending) return;
        const std::string bytes = std::move(*pending);
        pending.reset();
        writing = true;
        lock.unlock();
        if (!write(folder / "prefs", bytes) || !write(folder / "prefs.twin", bytes))
            log("prefs: can't write to", folder.string());
        lock.lock();
        writing = false;
        changed.notify_all();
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
    changed.notify_all();
}

void saveNow() {
    save();
    std::unique_lock lock(mutex);
    changed.wait(lock, [] { return !pending && !writing; });
}

bool open(const std::string& path) {
    close();
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (::access(path.c_str(), W_OK) != 0) {
        log("prefs: can't use the folder", path);
        return false;
    }
    folder = path;
    sections.clear();
    current.clear();
    if (const Read first = read(folder / "prefs"); first != Read::Good) {
        if (first == Read::Damaged) log("prefs: damaged, reading its twin:", (folder / "prefs").string());
        if (read(folder / "prefs.twin") == Read::Damaged) log("prefs: the twin is damaged too");
    }
    writer = std::thread(writeSnapshots);
    return true;
}

void close() {
    if (!writer.joinable()) return;
    {
        std::lock_guard lock(mutex);
        closing = true;
        changed.notify_all();
    }
    writer.join();
    closing = false;
}

}  // namespace engine::prefs
