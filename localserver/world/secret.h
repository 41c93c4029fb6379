// A password that is only compared: what is kept of it doesn't tell it.
#pragma once
#include "world/row.h"

#include <string>

namespace server {

struct Secret {
    std::string hash;                         // "" when none is set
    bool empty() const { return hash.empty(); }
    void set(const std::string& text);
    bool is(const std::string& text) const;   // never while none is set
};
inline void columns(Row& row, Secret& secret) { row(secret.hash); }

}  // namespace server
