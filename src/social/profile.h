// The player's profile, the scene "UserInfo": portrait, password, and the record of the running block and of all races.
#pragma once
#include "engine/app.h"

#include <memory>
#include <string>

namespace UserInfoF {

inline std::string gUserOldPassword, gUserNewPassword, gUserNewPassword2;   // typed there, on their way to the server
inline int gShowUserRecord = 1;              // 1 the running block, 2 all races

void PrepareUserUpgradeGirl();               // the next portrait; no control leads there yet

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace UserInfoF
