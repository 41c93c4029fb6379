// The statuses that mean the same for every transaction.
#include "net/process.h"
#include "net/reply.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/records.h"
#include "text/txtf.h"

namespace NetProcessF {
namespace {

using PubF::gArr;

using namespace MsgBoxF::MsgBox;

struct StatusMessage {
    std::string_view status, key;
    Mode mode;
};
constexpr StatusMessage messages[] = {
    {"B", "User_AccountBlock", WithButtons},
    {"R1", "Ranch_SystemError", ToTitle},
    {"R2", "Ranch_HorseNotFound", ToTitle},
    {"R3", "Ranch_HorseRetired", ToTitle},
    {"R4", "Ranch_HorseBid", ToTitle},
    {"R5", "Ranch_HorseToRace", ToTitle},
    {"R6", "Ranch_HorseCombine", ToTitle},
    {"H1", "Horse_SystemError", ToTitle},
    {"H2", "Horse_HorseNotFound", ToTitle},
    {"H3", "Horse_HorseRetired", ToTitle},
};
// A name was refused: the status ends with the reason, 1 to 6, and so does the message's key.
constexpr StatusMessage nameMessages[] = {
    {"NH", "HorseName_Invalid_", Notice},
    {"NU", "UserName_Invalid_", Notice},
    {"NG", "GroupName_Invalid_", Notice},
};

void show(std::string_view key, Mode mode, TxtF::Fields fields = {}) {
    MsgBoxF::Start_MsgBox(TxtF::getMsg(key, fields), mode, mode == WithButtons ? SocialPage : 0);
}

std::string timeOf(std::string_view date) { return PubF::Right(date, 8); }

void connectionFailed() {
    const bool maintenance = !gServerBackupStartTime.empty() && !gServerBackupEndTime.empty() &&
                             PubF::DateBetweenNow(gServerBackupStartTime, gServerBackupEndTime);
    if (!maintenance) return askToRetry();
    show("Sys_DataTransferError_Maintenance", WithButtons,
         {timeOf(gServerBackupStartTime), timeOf(gServerBackupEndTime)});
}

void newVersionNeeded() {
    MsgBoxF::gMsgbox_DownloadLink = PubF::ArrayStr(gArr, 1);
    const Button store = PubF::gDeviceType == 1 ? AppStore : PubF::gDeviceType == 2 ? PlayStore : StoreLink;
    MsgBoxF::Start_MsgBox(TxtF::getMsg("Sys_UpgradeNewVerion", {PubF::ArrayStr(gArr, 0)}), WithButtons, SocialPage, 0,
                          store);
}

// The server's balance replaces ours, where it has sent one.
void tooLow(std::int64_t& balance, void (*notice)()) {
    if (isNumber(0)) balance = PubF::ArrayInt64(gArr, 0);
    notice();
}

}  // namespace

bool CheckStandardError(std::string_view status, bool loginScreen) {
    if (status == "C") {
        connectionFailed();
    } else if (status == "V") {
        newVersionNeeded();
    } else if (status == "T") {
        show("Sys_ServerMaintenance", WithButtons, {timeOf(PubF::NowAddMin(PubF::ArrayInt64(gArr, 1)))});
    } else if (status == "U" || status == "P" || status == "S") {
        if (loginScreen) show("Sys_SystemError_Login", DeleteAll);
        else show("Sys_SystemError", ToTitle);
    } else if (status == "D") {              // the latest login was another one: maybe our own, if its reply was lost
        show(gOutOfDate ? "Sys_AccountErrorRelogin" : "User_AccountLoginOtherDevice", ToTitle);
    } else if (status == "NG") {
        tooLow(PubF::gGold, MsgBoxF::NoGold);
    } else if (status == "NC") {
        tooLow(PubF::gCredits, MsgBoxF::NoCredits);
    } else if (status == "ND") {
        tooLow(PubF::gCoin, MsgBoxF::NoCoin);
    } else if (status == "NI") {
        const int item = PubF::ArrayInt(gArr, 0);
        if (item < 1 || item > PubF::gNoofUserItem || gArr.size() < 2) return false;
        PubF::gUserItem[item] = PubF::ArrayInt64(gArr, 1);
        show("Item_NoEnough", Notice, {item, PubF::gUserItem[item]});
    }
    for (const StatusMessage& row : messages) {
        if (row.status == status) show(row.key, row.mode);
    }
    for (const StatusMessage& row : nameMessages) {
        if (status.size() == 3 && status.starts_with(row.status) && status[2] >= '1' && status[2] <= '6')
            show(std::string(row.key) + status[2], row.mode);
    }
    return true;
}

}  // namespace NetProcessF
