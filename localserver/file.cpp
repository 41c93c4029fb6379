// Writes beside the file first.
#include "file.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

namespace server {

bool replaceFile(const std::string& file, std::string_view text) {
    const std::string fresh = file + ".new";
    ::unlink(fresh.c_str());                  // one that was left there may be open to others
    const int handle = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (handle < 0) return false;
    bool good = true;
    while (good && !text.empty()) {
        const ssize_t size = ::write(handle, text.data(), text.size());
        if (size > 0) text.remove_prefix(std::size_t(size));
        else good = size < 0 && errno == EINTR;
    }
    // The new name may reach the disk before the bytes do: after a power cut it would then stand for nothing.
    good = good && ::fdatasync(handle) == 0;
    good = ::close(handle) == 0 && good;
    if (!good || std::rename(fresh.c_str(), file.c_str()) != 0) {
        ::unlink(fresh.c_str());              // a full disk needs the room
        return false;
    }
    // The new name must be on the disk too before anybody relies on it, should the power fail.
    const int folder = ::open(std::filesystem::absolute(file).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    ::fsync(folder);
    ::close(folder);
    return true;
}

}  // namespace server
