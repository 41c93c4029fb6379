// The chat's rooms, lines and members.
#include "social/chat.h"

#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>

using namespace PubF;

namespace ChatF {
namespace {

int visited(int room) {
    if (room < 1) return 0;
    for (int row = 1; row < gRoomNo.size(); ++row) {
        if (gRoomNo[row] == room) return row;
    }
    const int row = tables::push(visitedRooms);
    gRoomNo[row] = room;
    return row;
}

}  // namespace

void Reset_ChatRoom() {
    gRoomArrNo = visited(gUserRoomNo);
    if (gUserOldRoomNo == gUserRoomNo) return;
    gUserOldRoomNo = gUserRoomNo;
    gRoomFirstLoadData = true;
    tables::clear(lines);
    tables::clear(roomUsers);
    gGetRoomUserRefreshTime.clear();
    gPollPause = 0;                          // whatever went wrong in the room before
}

void PushMsg(const std::string& records) {
    if (gRoomArrNo == 0) return;
    gRoomMsgStr[gRoomArrNo] += records;
    const bool anew = std::exchange(gRoomFirstLoadData, false);
    if (anew) {
        tables::clear(lines);
        gMsgMoveBottom = true;
    }
    const Fields fields = getData2(anew ? gRoomMsgStr[gRoomArrNo] : records, gSep);
    for (std::size_t at = 0; at < fields.size(); at += 4) {
        const std::int64_t sender = ArrayInt64(fields, std::int64_t(at) + 1);
        const std::string text = TxtF::ChangeSystemMessage(ArrayStr(fields, std::int64_t(at) + 3), sender);
        if (fields[at].empty() || text.empty()) continue;
        gRoomLastDateTime[gRoomArrNo] = fields[at];
        const int row = tables::push(lines);
        gMsgDateTime[row] = fields[at];
        gMsgUSR_ID[row] = sender;
        gMsgUSR_Name[row] = TxtF::asTyped(ArrayStr(fields, std::int64_t(at) + 2, true));
        gMsgText[row] = text;
    }
}

void SortRoomUser() {
    for (int row = 1; row < tables::size(roomUsers); ++row) {
        std::string key;
        for (const auto* value : {&gRoom_WorldTopTrainer, &gRoom_RegionTopTrainer, &gRoom_INT, &gRoom_G1})
            key += leadingZeros(std::clamp<std::int64_t>((*value)[row], 0, 999'999), 6);
        gRoom_SortTypeStr1[row] = key;
    }
    tables::sort(roomUsers, gRoom_SortTypeStr1, 2);
}

void deleteHistory() {
    if (gRoomArrNo > 0) gRoomMsgStr[gRoomArrNo].clear();
    tables::clear(lines);
}

void leaveRoom() {
    gUserRoomNo = gUserOldRoomNo = gRoomArrNo = 0;
    gRoomFirstLoadData = false;
    gGetRoomUserRefreshTime.clear();
    RoomListF::gUserGetRoomRefreshTime.clear();
    tables::clear(visitedRooms);
    tables::clear(lines);
    tables::clear(roomUsers);
}

void leaveAccount() {
    gInputText.clear();
    gSentText.clear();
    gInputInterval = 0;
    gShowSelectRoom = false;
}

}  // namespace ChatF
