// The player's profile: the passwords typed there, on their way to the server.
#pragma once
#include <string>

namespace UserInfoF {
inline std::string gUserOldPassword, gUserNewPassword, gUserNewPassword2;
}
