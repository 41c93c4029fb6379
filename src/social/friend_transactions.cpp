// Friends.
#include "net/reply.h"
#include "social/chat.h"
#include "social/friends.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

#include <algorithm>

using namespace PubF;

namespace NetProcessF {
namespace {

using namespace FriendF;

constexpr int isFriend = 1;                  // the kind of a row; any other asks to become one
constexpr int friendFields = tables::recordFields(friends), requestFields = tables::recordFields(friendRequests);

// Where the rows of both kinds end, each behind a field with its kind.
int peopleEnd(int rows, int first) {
    for (; rows > 0 && first != nowhere; --rows) {
        if (!replyHolds(fieldsEnd(first, 1))) return nowhere;
        first = fieldsEnd(first, 1 + (ArrayInt(gArr, first) == isFriend ? friendFields : requestFields));
        if (!replyHolds(first)) return nowhere;
    }
    return first;
}

bool Result_FriendList() {
    const std::int64_t rows = ArrayInt64(gArr, 0);
    if (!replyHolds(1) || rows > std::int64_t(gArr.size()) || !replyHolds(peopleEnd(int(rows), 1))) return false;
    ClearFriendList();
    tables::clear(friendRequests);
    gUserFriend = gUserAddFriend = 0;
    ReplyReader in{1};
    for (std::int64_t left = rows; left > 0; --left) {
        int kind;
        in.read(kind);
        if (kind == isFriend) {
            in.rows(friends, 1);
            add(gUserFriend, 1);
        } else {
            in.rows(friendRequests, 1);
            add(gUserAddFriend, 1);
        }
    }
    SortFriendList();
    gFriendListUpdateTime = localNow() + 300;
    gFriendRequest = 0;
    ChatF::gSeletChatType = ChatF::Friends;
    return true;
}

void FriendRequest(RecordWriter& own) { own.field(gAddFriend_UserID); }

bool Result_FriendRequest() {
    if (!replyHolds(2)) return false;
    add(gUserEventValueGet, ArrayInt(gArr, 1));
    gAddFriendTempList.push_back(gAddFriend_UserID);
    gAddFriend_UserID.clear();
    notice("Friend_RequestSuccess", {ArrayText(gArr, 0)});
    return true;
}

void FriendRequestConfirm(RecordWriter& own) { own.field(gConfirmFriend_UserID); }

int rowOf(const List<std::int64_t>& ids, const std::string& id) {
    for (int row = 1; row < ids.size(); ++row) {
        if (ids[row] == toInt64(id)) return row;
    }
    return 0;
}

bool Result_FriendRequestConfirm() {
    if (!replyHolds(friendFields)) return false;
    ReplyReader in;
    in.rows(friends, 1);
    SortFriendList();
    add(gUserFriend, 1);
    tables::erase(friendRequests, rowOf(gFriendRequest_UserID, gConfirmFriend_UserID));
    gUserAddFriend = std::max(gUserAddFriend, 1) - 1;
    return true;
}

void FriendDelete(RecordWriter& own) { own.field(gDeleteFriend_UserID).field(gDeleteFriend_RequestFriend); }

bool Result_FriendDelete() {
    if (!replyHolds(2)) return false;
    ReplyReader().read(gUserFriend, gUserAddFriend);
    if (gDeleteFriend_RequestFriend) tables::erase(friendRequests, rowOf(gFriendRequest_UserID, gDeleteFriend_UserID));
    else tables::erase(friends, rowOf(gFriend_UserID, gDeleteFriend_UserID));
    return true;
}

constexpr Refusal askingRefusals[] = {
    {"1", "Friend_IDNotFound"},
    {"2", "", {&gUserMaxFriend}, [] { notice("Friend_Full", {gUserMaxFriend}); }},
    {"3", "Friend_UserFull"},
    {"4", "", {},
     [] {
         gFriendListUpdateTime = 0;              // the list at hand doesn't know it
         notice("Friend_AlreadyFriend", {ArrayText(gArr, 1)});
     }},
    {"5", "", {},
     [] {
         gAddFriendTempList.push_back(gAddFriend_UserID);
         notice("Friend_AlreadyAdd", {ArrayText(gArr, 1)});
     }},
    {"6", "Friend_IDError"},
};
constexpr Refusal agreeingRefusals[] = {{"1", "Friend_IDNotFound"}, {"2", "Friend_IDError"}, {"3", "Friend_UserFull"}};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"F01", Group, None, "fvldupk", nullptr, Result_FriendList},
    {"F03", Group, Resent, "fvldfupk+n", FriendRequest, Result_FriendRequest, askingRefusals},
    {"F04", Group, None, "fvfldupkf"},
    {"F05", Group, Resent, "vfldupk+n", FriendRequestConfirm, Result_FriendRequestConfirm, agreeingRefusals},
    {"F06", Group, Resent, "fvldupk+nf", FriendDelete, Result_FriendDelete},
};

}  // namespace

extern constinit const Family friendTransactions{rows};

}  // namespace NetProcessF
