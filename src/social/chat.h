// The chat: the player's room with its lines and members, and the rooms to choose from. Nothing of it is stored.
#pragma once
#include "state/but.h"
#include "state/columns.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace ChatF {

inline int gUserRoomNo = 0;                  // the room the player is in; 0 for none
inline int gUserOldRoomNo = 0;               // the one whose lines are shown
inline bool gRoomFirstLoadData = false;      // the next lines that come build what is shown anew
inline std::string gGetRoomUserRefreshTime;  // date string: the members are fetched again from then on
inline bool gShowChat = false, gShowSelectRoom = false;   // the overlay, and in it the room picker

// The rooms visited since the start. The mark is the date of the last line that came; the text holds all lines as they
// came, four fields each.
#define VISITED_ROOM_COLUMNS(X) X(int, gRoomNo) X(std::string, gRoomLastDateTime) X(std::string, gRoomMsgStr)
VISITED_ROOM_COLUMNS(COLUMN_LIST)
inline constexpr Column visitedRooms[] = {VISITED_ROOM_COLUMNS(COLUMN_ENTRY)};
inline int gRoomArrNo = 0;                   // the player's room among them; 0 for none

// The lines shown, the oldest first. Sender 0 is the system. Where a line stands in the list is known once it has been
// laid out.
#define CHAT_LINE_COLUMNS(X) \
    X(std::string, gMsgDateTime) X(std::int64_t, gMsgUSR_ID) X(std::string, gMsgUSR_Name) X(std::string, gMsgText) \
    X(int, gMsgTop) X(int, gMsgHeight)
CHAT_LINE_COLUMNS(COLUMN_LIST)
inline constexpr Column lines[] = {CHAT_LINE_COLUMNS(COLUMN_ENTRY)};

// The members of the player's room, those with the highest titles first. FBID is the portrait's number.
#define ROOM_USER_COLUMNS(X) \
    X(std::int64_t, gRoom_UserID) X(std::string, gRoom_UserName, Text) X(std::string, gRoom_FBID) \
    X(std::int64_t, gRoom_WorldTopTrainer) X(std::int64_t, gRoom_WorldTopHorse) \
    X(std::int64_t, gRoom_RegionTopTrainer) X(std::int64_t, gRoom_RegionTopHorse) X(std::int64_t, gRoom_NoofCup) \
    X(std::int64_t, gRoom_INT) X(std::int64_t, gRoom_G1) X(std::string, gRoom_SortTypeStr1, Own)
ROOM_USER_COLUMNS(COLUMN_LIST)
inline constexpr Column roomUsers[] = {ROOM_USER_COLUMNS(COLUMN_ENTRY)};

inline float gInputInterval = 0;             // ms until the player may speak again
inline float gInputRefreshInterval = 10000;  // ms until new lines are fetched
inline float gPollPause = 0;                 // ms without a request, after one that has failed
inline bool gMsgMoveBottom = true;           // the next draw shows the last line
inline std::string gInputText;               // what the player is writing
inline std::string gSentText;                // and the line on its way to the server

void Start_Chat();
void Draw_Chat(float elapsed);               // the frame dispatcher's call, once per pass

void Reset_ChatRoom();                       // brings the lines and members in line with the player's room
void PushMsg(const std::string& records);    // lines that have come for it
void SortRoomUser();
void deleteHistory();                        // what is shown; the server sends only later lines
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
