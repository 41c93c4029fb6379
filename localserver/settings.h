// The settings file that server and client share.
#pragma once
#include <map>
#include <string>

namespace server {

struct Settings {
    std::map<std::string, std::string> values;      // paths made absolute

    bool read(const std::string& file);
    bool write(const std::string& file) const;
    std::string get(const std::string& name, const std::string& fallback = {}) const;
};

}  // namespace server
