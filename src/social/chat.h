// The player's chat room, and the rooms to choose from.
#pragma once
#include "gui/but.h"
#include "state/columns.h"

#include <string>

namespace ChatF {

inline int gUserRoomNo = 0;                  // the room the player is in
inline bool gRoomFirstLoadData = false;      // the shown lines are up to date with the room's
inline std::string gGetRoomUserRefreshTime;  // date string: its users are fetched again from then on
inline bool gShowSelectRoom = false;         // the room picker is open

}  // namespace ChatF

namespace RoomListF {

#define ROOM_COLUMNS(X) \
    X(int, gRoomList_No) X(int, gRoomList_Type) X(int, gRoomList_NoofUser) \
    X(But, ButRoomList_No) X(But, ButRoomList_Enter) X(bool, gMDRoomList_Enter)
ROOM_COLUMNS(COLUMN_LIST)
inline constexpr Column rooms[] = {ROOM_COLUMNS(COLUMN_ENTRY)};
inline int gRoomList_SelectRoomNo = 0;       // the room to enter, 0 for any
inline std::string gUserGetRoomRefreshTime;  // date string: the list is fetched again from then on

}  // namespace RoomListF

namespace ChatF {

inline void leaveRoom() {                    // for another region's; everything is fetched anew there
    gUserRoomNo = 0;
    gRoomFirstLoadData = false;
    gGetRoomUserRefreshTime.clear();
    RoomListF::gUserGetRoomRefreshTime.clear();
}

}  // namespace ChatF
