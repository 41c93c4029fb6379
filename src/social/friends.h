// The player's friends, and who would like to be one.
#pragma once
#include "state/but.h"
#include "state/columns.h"
#include "state/dates.h"

#include <cstdint>
#include <string>
#include <vector>

namespace FriendF {

// The best first, those who are online before all others; the player is one of the rows. FBID is the portrait's number.
#define FRIEND_COLUMNS(X) \
    X(std::int64_t, gFriend_UserID) X(std::string, gFriend_FBID) X(std::string, gFriend_Name, Text) \
    X(int, gFriend_LastRoomNo) X(std::string, gFriend_RegionList) \
    X(std::int64_t, gFriend_INT) X(std::int64_t, gFriend_G1) X(std::int64_t, gFriend_G2) X(std::int64_t, gFriend_G3) \
    X(std::int64_t, gFriend_First) X(std::int64_t, gFriend_Second) X(std::int64_t, gFriend_Third) \
    X(std::int64_t, gFriend_Fourth) X(std::int64_t, gFriend_Lost) \
    X(std::int64_t, gFriend_RegionTopTrainer) X(std::int64_t, gFriend_RegionTopHorse) \
    X(std::int64_t, gFriend_WorldTopTrainer) X(std::int64_t, gFriend_WorldTopHorse) \
    X(int, gFriend_Online, Own) X(std::string, gFriend_SortStr, Own) X(But, ButFriendDelete)
FRIEND_COLUMNS(COLUMN_LIST)
inline constexpr Column friends[] = {FRIEND_COLUMNS(COLUMN_ENTRY)};

// Those who ask. The room comes before the portrait here.
#define FRIEND_REQUEST_COLUMNS(X) \
    X(std::int64_t, gFriendRequest_UserID) X(int, gFriendRequest_LastRoomNo) X(std::string, gFriendRequest_FBID) \
    X(std::string, gFriendRequest_Name, Text) X(std::int64_t, gFriendRequest_INT) X(std::int64_t, gFriendRequest_G1) \
    X(std::int64_t, gFriendRequest_G2) X(std::int64_t, gFriendRequest_G3) \
    X(But, ButFriendRequestAccept) X(But, ButFriendRequestDelete)
FRIEND_REQUEST_COLUMNS(COLUMN_LIST)
inline constexpr Column friendRequests[] = {FRIEND_REQUEST_COLUMNS(COLUMN_ENTRY)};

inline PubF::DateTime gFriendListUpdateTime = 0;     // until then the lists hold

// What the requests carry: ids as text.
inline std::string gAddFriend_UserID, gConfirmFriend_UserID, gDeleteFriend_UserID;
inline bool gDeleteFriend_RequestFriend = false;     // who is to go only asks
inline std::vector<std::string> gAddFriendTempList;  // who has been asked

void ClearFriendList();                              // the player alone is left
void SortFriendList();
void Prepare_FriendList();                           // shows the friends in the chat
void Prepare_FriendRequest();                        // asks gAddFriend_UserID
void PrepareDeleteFriend();
void leaveAccount();

}  // namespace FriendF
