// Login, recovery of an account, and its link to a social account.
#include "engine/device.h"
#include "game/login.h"
#include "game/menus.h"
#include "game/region_record.h"
#include "game/reset.h"
#include "net/reply_records.h"
#include "programme/entry.h"
#include "race/race_list.h"
#include "records/race_events.h"
#include "screen/scenes.h"
#include "shop/requests.h"
#include "social/mail.h"
#include "social/network.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "store/bets.h"
#include "store/store.h"

using namespace PubF;

namespace NetProcessF {
namespace {

void askForOtherName() { LoginScrF::askName(gUserName); }

void backToTitle() { LoginScrF::gLoginScreen = 0; }

void UserLogin(RecordWriter& own) {
    gDeviceID = Left(engine::device::uniqueId(), 100);
    own.field(Left(gDeviceLang, 20)).text(gUserName).field(Left(gDevice, 50)).field(gDeviceID);
}

// Id and password are all that leads back into an account: a reply without them, or with another player's, may not
// replace those on the phone.
bool leadsBack(std::int64_t id, const std::string& password) { return id >= 1 && !password.empty(); }

bool Result_UserLogin() {
    constexpr int id = 19, password = 21, gold = 26, credits = 27, coin = 28, syndicate = 56, region = 76, behindItems = 47;
    if (!replyHolds(fieldsEnd(itemsEnd(regionEnd(region)), behindItems), {gold, credits, coin})) return false;
    const std::int64_t player = ArrayInt64(gArr, id);
    if (!leadsBack(player, ArrayStr(gArr, password)) || (gUserID != 0 && gUserID != player)) return false;
    const std::int64_t lastID = gUserID;
    const std::string lastPWD = gPWD;

    if (gGRPID != ArrayInt64(gArr, syndicate)) UserGroupF::ClearUserGroupData();   // another one's members and requests

    ReplyReader in;
    in.read(gNewUser);
    readServers(in);
    gRecordIP = gServerIP;                   // from the login on it is the game server
    gUSR_ServerLocal = 1;
    in.read(gUserID, FacebookF::gFBMeID, gPWD, gLoginCode)
        .text(gUserName)
        .read(gUserRegion, gLastUpdateDate, gGold, gCredits, gCoin, gGirlNo)
        .read(gActionCount, gActionRacNo, gMaxActionPoint)
        .read(gUserFriend, gUserAddFriend, gFriendRequest, gUserPayAmount, gUserBuyStar6Per, gUserVIP, gNoofLegHorse)
        .read(gBornHorse, gMaxBornHorse)
        .read(gUserNoofRace, gUserINT, gUserG1, gUserG2, gUserG3)
        .read(gUserFirst, gUserSecond, gUserThird, gUserFourth, gUserLost)
        .read(gUserWorldTopTrainer, gUserWorldTopHorse, gUserGroupG1Champ, gUserGroupChamp)
        .read(gGRPID, gGRPPosition, gGroupAction, gGroupMsg, gNewBornHorse, gNewGift)
        .read(gNewMail, gNewUserMail, gNewGroupMail, gUSR_FinishMission, gUSR_PackageSell, gUSR_GPY_No)
        .read(gUserLoginGift, gUserLoginGiftStr)
        .skip(1)
        .read(gAdvView, gMaxBet, gMaxBet_Count, gUSR_TransferHorse, gInAppSales);
    expireGifts();
    RecordF::restoreRanks();
    MapF::gSelectRegion = gUserRegion;
    MailF::gMailQty = gNewMail;
    MailF::gMailUserQty = gNewUserMail;
    MailF::gMailGroupQty = gNewGroupMail;

    in.at = FillUserItem(FillUserRegionInfo(region));
    gUserRegionList = "1";

    std::int64_t restart;                    // seconds from now
    std::string videoUnit;
    in.read(restart, gIOSFuncDisable, gUserSetPassword, gUserEventLevel, gUserChampLevel, gUserWorldRank, videoUnit)
        .read(gHaveFirstPay)
        .dates(gUSR_AdvDate1, gUSR_AdvDate2, gUSR_AdvDate3, gUSR_AdvDate4, gUSR_AdvDate5)
        .read(gUSR_DailyBuyItem, gUSR_DailyPackage, gUSR_WeeklyPackage)
        .dates(gUSR_DailyResetTime, gUSR_WeeklyResetTime)
        .read(RaceListF::gMaxWinG3, RaceListF::gMaxWinG2, RaceListF::gMaxWinG1)
        .read(RaceListF::gMinLevelG2, RaceListF::gMinLevelG1)
        .read(gTrainPoint[1], gTrainPoint[2], gTrainPoint[3], gTrainPoint[4]);
    for (int prizes = 1; prizes <= 5; ++prizes)
        in.read(gRaceGift_G3[prizes], gRaceGift_G2[prizes], gRaceGift_G1[prizes], gRaceGift_INT[prizes]);
    gRestartTime = NowAddSec(restart);
    if (!videoUnit.empty()) AdmobF::gAdmobIOSRewardID = AdmobF::gAdmobAndroidRewardID = videoUnit;

    SaveDataF::SaveSetting();
    SaveDataF::gNeedSaveData = SaveDataF::gWarnWhenFailing = true;
    // Without its id and password nobody gets back into a new account.
    if (gUserID != lastID || gPWD != lastPWD) SaveDataF::saveNow();
    AdmobF::Admob_init();
    MailF::LoadMailFromPP();
    RaceListF::gRaceList_StartNo = 1;
    chain("R09");
    return true;
}

void Ended_UserLogin(std::string_view status) {
    if (status == "P") LoginScrF::gConfirmDeleteReady = true;
    if (status.starts_with("NU")) askForOtherName();
}

void UserRecover(RecordWriter& own) {
    own.field(LoginScrF::gRecoverUserID).field(LoginScrF::gRecoverUserPWD).field(LoginScrF::gRecoverFBID);
}

bool Result_UserRecover() {
    if (!replyHolds(rowsEnd(2, 11)) || !leadsBack(ArrayInt64(gArr, 1), ArrayStr(gArr, 0))) return false;
    ReplyReader in;
    in.read(gPWD, gUserID);
    SaveDataF::SaveSetting();
    for (int row = rowsAt(in.at++); row > 0; --row) {
        int region, race, server;
        std::int64_t block;
        std::string win, place, Q, PQ, SQ, T, ST;
        in.read(region, block, race, server, win, place, Q, PQ, SQ, T, ST);
        SaveDataF::SaveBetting(region, block, race, server, win, place, Q, PQ, SQ, T, ST);
    }
    SaveDataF::DataSave();
    LoginScrF::gRecoverProcess = false;
    LoginScrF::gRecoverUserID.clear();
    LoginScrF::gRecoverUserPWD.clear();
    LoginScrF::gRecoverFBID.clear();
    chain("U01");
    return true;
}

void UserFacebookLogin(RecordWriter& own) { own.field(FacebookF::gFBMeID); }

bool Result_UserFacebookLogin() {
    if (!replyHolds(2)) return false;
    gUserEvent[23] = ArrayInt(gArr, 1);      // the mission to link an account
    notice("User_FacebookLoginRegisterSuccess");
    return true;
}

void forgetSocialAccount() {
    FacebookF::gFBMeID.clear();
    FacebookF::gFBMeName.clear();
}

bool Result_UserFacebookLogout() {
    forgetSocialAccount();
    notice("User_FacebookLoginUnRegisterSuccess");
    return true;
}

// The server on this device has no room left to keep players. The hub, which logs in by itself, goes on without a word.
void tellOfFullDevice() {
    if (LoadingBoxF::gCurrentScene == "LoginScr") notice("Sys_DeviceFull");
}

constexpr Refusal loginRefusals[] = {
    {"3", "Login_UserNameExists", {}, askForOtherName},
    {"7", "Login_LangError", {}, backToTitle},
    {"8", "", {}, [] { notice("Login_MaxLogin", {ArrayInt(gArr, 1)}); backToTitle(); }},
    {"9", "", {}, tellOfFullDevice},
    {"0-2,4-6,10-", "Sys_SystemError", {}, backToTitle},
};
constexpr Refusal recoveryRefusals[] = {
    {"1,2", "User_PasswordNotMatch"},
    {"3", "User_AccountBlock"},
    {"4", "User_UserIDNotFound"},
    {"5", "Login_LangError", {}, backToTitle},
    {"6", "User_FacebookIDNotFound"},
    {"9", "", {}, tellOfFullDevice},
};
constexpr Refusal socialLoginRefusals[] = {
    {"1", "User_FacebookLoginRegisterError1", {&FacebookF::gFBMeID}},      // the account has another link already
    {"2", "User_FacebookLoginRegisterError2", {}, forgetSocialAccount},
};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"U01", System, None, "fvl*up*d+", UserLogin, Result_UserLogin, loginRefusals, Ended_UserLogin, Notices::TitleForm},
    {"U02", System, None, "ffvldf+", UserRecover, Result_UserRecover, recoveryRefusals},
    {"U14", Game, Resent, "fvldufpk+n", UserFacebookLogin, Result_UserFacebookLogin, socialLoginRefusals},
    {"U15", Game, Resent, "fvldupkfn", nullptr, Result_UserFacebookLogout},
};

}  // namespace

extern constinit const Family accountTransactions{rows};

}  // namespace NetProcessF
