// The title screen, "LoginScr": it prepares the client for a run and starts the login. What the login's replies write
// stands here.
#pragma once
#include "engine/app.h"

#include <memory>
#include <string_view>

namespace LoginScrF {

inline int gLoginScreen = 0;                // 1: the language popup lies over the title
inline bool gRecoverProcess = false;        // the player gets an account back (state/account.h)
inline bool gConfirmDeleteReady = false;    // ask whether to delete everything, once the message on show is closed

void askName(std::string_view proposed);    // for the player's name; the confirmed one logs in
void LoginProc();                           // logs in ("U01") with the account and name in state/account.h

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace LoginScrF
