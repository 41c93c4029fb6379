// The chat: the player's room with its lines and members, and the rooms to choose from. Nothing of it is stored.
#pragma once
#include "state/but.h"
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace ChatF {

// What the overlay shows: the player's room, the friends beside its lines, or the syndicate.
enum Kind { Room = 1, Friends, Syndicate };
inline int gSeletChatType = Room;

inline int gUserRoomNo = 0;                  // the room the player is in; 0 for none
inline std::int64_t gUserOldRoomNo = 0, gUserOldGroupID = 0;   // the room and the syndicate whose lines are shown
inline bool gRoomFirstLoadData = false, gGroupFirstLoadData = false;   // the next lines that come build them anew
// Date strings: members and who is online are fetched again from then on.
inline std::string gGetRoomUserRefreshTime, gGetFriendOnlineRefreshTime, gGetGroupOnlineRefreshTime;
inline bool gShowChat = false, gShowSelectRoom = false;   // the overlay, and in it the room picker

// The rooms and syndicates visited since the start. The mark is the date of the last line that came; the text holds all
// lines as they came, four fields each.
#define VISITED_COLUMNS(X, NUMBER, P) \
    X(std::int64_t, NUMBER) X(std::string, P##LastDateTime) X(std::string, P##MsgStr)
VISITED_COLUMNS(COLUMN_LIST, gRoomNo, gRoom)
VISITED_COLUMNS(COLUMN_LIST, gGroupID, gGroup)
inline constexpr Column visitedRooms[] = {VISITED_COLUMNS(COLUMN_ENTRY, gRoomNo, gRoom)},
                        visitedSyndicates[] = {VISITED_COLUMNS(COLUMN_ENTRY, gGroupID, gGroup)};
inline int gRoomArrNo = 0, gGroupArrNo = 0;  // the player's among them; 0 for none

// The lines shown, the oldest first. Sender 0 is the system. Where a line stands in the list is known once it has been
// laid out.
#define CHAT_LINE_COLUMNS(X, P) \
    X(std::string, P##DateTime) X(std::int64_t, P##USR_ID) X(std::string, P##USR_Name) X(std::string, P##Text) \
    X(int, P##Top) X(int, P##Height)
CHAT_LINE_COLUMNS(COLUMN_LIST, gMsg)
CHAT_LINE_COLUMNS(COLUMN_LIST, gGroupMsg)
inline constexpr Column lines[] = {CHAT_LINE_COLUMNS(COLUMN_ENTRY, gMsg)},
                        syndicateLines[] = {CHAT_LINE_COLUMNS(COLUMN_ENTRY, gGroupMsg)};
inline bool gMsgMoveBottom = true, gGroupMsgMoveBottom = true;   // the next draw shows the last line

// All that belongs to a conversation. What is done with the room's is done with the syndicate's.
struct Talk {
    tables::Columns visited, lines;
    List<std::int64_t>& place;
    List<std::string>&mark, &records;
    List<std::string>& date;
    List<std::int64_t>& sender;
    List<std::string>&name, &text;
    List<int>&top, &height;
    int& current;                            // the row of the place
    std::int64_t& shown;
    bool &anew, &toEnd;
};
inline Talk roomTalk{visitedRooms, lines,          gRoomNo,        gRoomLastDateTime, gRoomMsgStr, gMsgDateTime,
                     gMsgUSR_ID,   gMsgUSR_Name,   gMsgText,       gMsgTop,           gMsgHeight,  gRoomArrNo,
                     gUserOldRoomNo, gRoomFirstLoadData, gMsgMoveBottom};
inline Talk syndicateTalk{visitedSyndicates, syndicateLines, gGroupID, gGroupLastDateTime, gGroupMsgStr,
                          gGroupMsgDateTime, gGroupMsgUSR_ID, gGroupMsgUSR_Name, gGroupMsgText, gGroupMsgTop,
                          gGroupMsgHeight, gGroupArrNo, gUserOldGroupID, gGroupFirstLoadData, gGroupMsgMoveBottom};
inline Talk& shownTalk() { return gSeletChatType == Syndicate ? syndicateTalk : roomTalk; }

// The members of the player's room, those with the highest titles first. FBID is the portrait's number.
#define ROOM_USER_COLUMNS(X) \
    X(std::int64_t, gRoom_UserID) X(std::string, gRoom_UserName, Text) X(std::string, gRoom_FBID) \
    X(std::int64_t, gRoom_WorldTopTrainer) X(std::int64_t, gRoom_WorldTopHorse) \
    X(std::int64_t, gRoom_RegionTopTrainer) X(std::int64_t, gRoom_RegionTopHorse) X(std::int64_t, gRoom_NoofCup) \
    X(std::int64_t, gRoom_INT) X(std::int64_t, gRoom_G1) X(std::string, gRoom_SortTypeStr1, Own) \
    X(But, ButRoom_AddFriend)
ROOM_USER_COLUMNS(COLUMN_LIST)
inline constexpr Column roomUsers[] = {ROOM_USER_COLUMNS(COLUMN_ENTRY)};

inline float gInputInterval = 0;             // ms until the player may speak again
inline float gInputRefreshInterval = 10000;  // ms until new lines are fetched
inline float gPollPause = 0;                 // ms without a request, after one that has failed
inline bool gFailureTold = false;            // since the chat was opened or the room entered
inline std::string gInputText;               // what the player is writing
inline std::string gSentText;                // and the line on its way to the server

void Start_Chat();                           // the room alone, as from the hub
void Start_AllChats(bool lisGroup);          // with friends, syndicate and records; no control leads there yet
void Draw_Chat(float elapsed);               // the frame dispatcher's call, once per pass

void Reset_ChatRoom();                       // brings lines and members in line with the player's room and syndicate
void PushMsg(Talk& talk, const std::string& records);   // lines that have come for it
void SortRoomUser();
void deleteHistory(Talk& talk);              // what is shown; the server sends only later lines

// The records of the room lie over the chat (ranking_view.h): the best trainers or Lumars, now and in the season before.
// Requests of friends show in the same place.
enum RecordView { NoRecord, TopTrainers, TopLumars, FriendRequests };
inline int gShowRecord = NoRecord;
inline int gShowRecordCur = 1;               // 1 this season, 2 the one before

void leaveRoom();                            // for another region's; everything is fetched anew there
void leaveAccount();

}  // namespace ChatF

namespace RoomListF {

#define ROOM_COLUMNS(X) \
    X(int, gRoomList_No) X(int, gRoomList_Type) X(int, gRoomList_NoofUser) X(But, ButRoomList_Enter)
ROOM_COLUMNS(COLUMN_LIST)
inline constexpr Column rooms[] = {ROOM_COLUMNS(COLUMN_ENTRY)};
inline int gRoomList_SelectRoomNo = 0;       // the room to enter, 0 for any
inline std::string gUserGetRoomRefreshTime;  // date string: the list is fetched again from then on

}  // namespace RoomListF
