// The player's chat room, and the rooms to choose from.
#pragma once
#include "gui/but.h"
#include "state/tables.h"

#include <string>

namespace ChatF {

inline int gUserRoomNo = 0;                  // the room the player is in
inline bool gRoomFirstLoadData = false;      // the shown lines are up to date with the room's
inline std::string gGetRoomUserRefreshTime;  // date string: its users are fetched again from then on
inline bool gShowSelectRoom = false;         // the room picker is open

}  // namespace ChatF

namespace RoomListF {

inline List<int> gRoomList_No, gRoomList_Type, gRoomList_NoofUser;   // row 0 is a placeholder
inline List<But> ButRoomList_No, ButRoomList_Enter;
inline List<bool> gMDRoomList_Enter;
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
