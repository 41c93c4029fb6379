// Getting an account back: by its id and password, or by the player's login to the social network.
#pragma once

namespace LoginScrF {

// Asks for the account that the gRecover fields name (state/account.h). It takes the place of the one on this device, so
// where that is another one the player is asked first: without a password it would be gone for good.
void recoverAccount();

}  // namespace LoginScrF
