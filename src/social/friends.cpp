// The rules of friendship.
#include "social/friends.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "social/chat.h"
#include "state/account.h"
#include "state/records.h"
#include "state/region.h"

#include <algorithm>

using namespace PubF;

namespace FriendF {

void ClearFriendList() {
    tables::clear(friends);
    const int own = tables::push(friends);
    gFriend_UserID[own] = gUserID;
    gFriend_FBID[own] = CStr(gGirlNo);
    gFriend_Name[own] = gUserName;
    gFriend_LastRoomNo[own] = ChatF::gUserRoomNo;
    gFriend_RegionList[own] = gUserRegionList;
    gFriend_INT[own] = gUserINT;
    gFriend_G1[own] = gUserG1;
    gFriend_G2[own] = gUserG2;
    gFriend_G3[own] = gUserG3;
    gFriend_First[own] = gUserFirst;
    gFriend_Second[own] = gUserSecond;
    gFriend_Third[own] = gUserThird;
    gFriend_Fourth[own] = gUserFourth;
    gFriend_Lost[own] = gUserLost;
    gFriend_RegionTopTrainer[own] = gUserRegionTopTrainer;
    gFriend_RegionTopHorse[own] = gUserRegionTopHorse;
    gFriend_WorldTopTrainer[own] = gUserWorldTopTrainer;
    gFriend_WorldTopHorse[own] = gUserWorldTopHorse;
    gFriend_Online[own] = 1;
    gFriendListUpdateTime = 0;
}

void SortFriendList() {
    const auto figures = {&gFriend_WorldTopTrainer, &gFriend_RegionTopTrainer, &gFriend_G1, &gFriend_G2, &gFriend_G3,
                          &gFriend_First, &gFriend_Second, &gFriend_Third, &gFriend_Fourth, &gFriend_Lost};
    for (int row = 1; row < tables::size(friends); ++row) {
        std::string& key = gFriend_SortStr[row] = CStr(gFriend_Online[row]);
        for (const auto* figure : figures) key += sortDigits((*figure)[row], 6);
    }
    tables::sort(friends, gFriend_SortStr, 2);
}

void Prepare_FriendList() {
    if (localNow() > gFriendListUpdateTime) NetProcessF::raise("F01");
    else ChatF::gSeletChatType = ChatF::Friends;
}

void Prepare_FriendRequest() {
    const std::int64_t asked = toInt64(gAddFriend_UserID);
    const auto refuse = [](std::string_view key, TxtF::Fields fields = {}) {
        MsgBoxF::notice(key, fields);
        gAddFriend_UserID.clear();
    };
    // Above the limit the server decides: it may have raised it.
    if (gUserFriend + gUserAddFriend == gUserMaxFriend) return refuse("Friend_Full", {gUserMaxFriend});
    if (asked == gUserID) return refuse("Friend_IDError");
    for (int row = 1; row < tables::size(friends); ++row) {
        if (gFriend_UserID[row] == asked) return refuse("Friend_AlreadyFriend", {gFriend_Name[row]});
    }
    if (std::ranges::count(gAddFriendTempList, gAddFriend_UserID)) return refuse("Friend_AlreadyAdd2");
    NetProcessF::raise("F03");
}

void PrepareDeleteFriend() { NetProcessF::raise("F06"); }

void leaveAccount() {
    tables::clear(friends);
    tables::clear(friendRequests);
    gAddFriendTempList.clear();
    gFriendListUpdateTime = 0;
}

}  // namespace FriendF
