// The player's password and portrait.
#include "net/reply.h"
#include "social/profile.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

using namespace PubF;

namespace NetProcessF {
namespace {

// Describes requests U03 and U26: the fields each one adds, what a good reply changes in the
// account, and what a refusal does. Typed passwords are wiped after success and after refusals 1
// and 2 alike.
void clearPasswords() {
    UserInfoF::gUserOldPassword.clear();
    UserInfoF::gUserNewPassword.clear();
    UserInfoF::gUserNewPassword2.clear();
}

// The old password comes first; it is empty when the player sets a first one.
void UserChangePassword(RecordWriter& own) {
    own.field(UserInfoF::gUserOldPassword).field(UserInfoF::gUserNewPassword);
}

bool Result_UserChangePassword() {
    if (!replyHolds(2)) return false;
    add(gUserEventValueGet, ArrayInt(gArr, 1));
    clearPasswords();
    // From now on askForPassword asks for the old password too.
    gUserSetPassword = 1;
    notice("User_ChangePasswordSuccess");
    return true;
}

bool Result_UserUpdateGirlPoint() {
    if (!replyHolds(3, {0})) return false;
    ReplyReader().read(gGold, gMaxGirlNo, gGirlPoint);
    return true;
}

// The first row does what both codes share and has no message; each code's own row brings that.
constexpr Refusal passwordRefusals[] = {
    {"1,2", "", {}, clearPasswords},
    {"1", "User_OldPasswordNotMatch", {}, [] { gUserSetPassword = 1; }},   // the next attempt asks for the old one
    {"2", "User_InputPasswordError"},
};
constexpr Refusal portraitRefusals[] = {{"1", "UserUpdateGirl_NotenoughPoint"}};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"U03", Game, Resent, "fvldufpk+n", UserChangePassword, Result_UserChangePassword, passwordRefusals},
    {"U26", Game, Resent, "vldupkn", nullptr, Result_UserUpdateGirlPoint, portraitRefusals},
};

}  // namespace

// Without extern, a const at namespace scope would be invisible to other source files.
extern constinit const Family profileTransactions{rows};

}  // namespace NetProcessF
