// Hashes passwords with the system's own routine and a fresh salt each.
#include "world/secret.h"

#include "world/chance.h"

#include <crypt.h>

namespace server {
namespace {

std::string hashOf(const std::string& text, const std::string& salt) {
    crypt_data work{};
    const char* hash = crypt_r(text.c_str(), salt.c_str(), &work);
    return hash && hash[0] == '$' ? hash : "";
}

}  // namespace

void Secret::set(const std::string& text) { hash = hashOf(text, "$6$" + letters(16) + "$"); }

bool Secret::is(const std::string& text) const { return !empty() && hashOf(text, hash) == hash; }

}  // namespace server
