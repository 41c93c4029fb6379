// The chat's rooms, lines and members.
#include "social/chat.h"

#include "state/account.h"
#include "state/records.h"
#include "text/txtf.h"

#include <utility>

using namespace PubF;

namespace ChatF {
namespace {

// Keeps the lines of the room and of the syndicate through one Talk each, so that the same code
// serves both. Reset_ChatRoom finds or adds the row of the place the player is in and, if the
// place has changed, marks its lines to be built anew. PushMsg then adds what has come to the text
// kept for that place and turns it into rows to show. Going back to a visited place thus brings
// back its old lines with the next ones.
int visited(const Talk& talk, std::int64_t place) {
    if (place < 1) return 0;
    for (int row = 1; row < talk.place.size(); ++row) {
        if (talk.place[row] == place) return row;
    }
    const int row = tables::push(talk.visited);
    talk.place[row] = place;
    return row;
}

// False when the player is still there.
bool enter(Talk& talk, std::int64_t place) {
    talk.current = visited(talk, place);
    if (talk.shown == place) return false;
    talk.shown = place;
    talk.anew = true;
    tables::clear(talk.lines);
    return true;
}

}  // namespace

void Reset_ChatRoom() {
    gFailureTold = false;
    // The syndicate is dealt with first, because an unchanged room ends the method early.
    enter(syndicateTalk, gGRPID);
    if (gGRPID == 0 && gSeletChatType == Syndicate) gSeletChatType = Room;
    if (!enter(roomTalk, gUserRoomNo)) return;
    tables::clear(roomUsers);
    gGetRoomUserRefreshTime.clear();
    gPollPause = 0;                          // whatever went wrong in the room before
}

void PushMsg(Talk& talk, const std::string& records) {
    if (talk.current == 0) return;
    std::string& all = talk.records[talk.current];
    // Added before anything is parsed, since a rebuild reads the whole text and must include the
    // new records. Otherwise just the new records are parsed, and the rows shown stay.
    all += records;
    const bool anew = std::exchange(talk.anew, false);
    if (anew) {
        tables::clear(talk.lines);
        talk.toEnd = true;
    }
    const Fields fields = getData2(anew ? all : records, gSep);
    for (std::size_t at = 0; at < fields.size(); at += 4) {
        const std::int64_t sender = ArrayInt64(fields, std::int64_t(at) + 1);
        const std::string text = TxtF::ChangeSystemMessage(ArrayStr(fields, std::int64_t(at) + 3), sender);
        // A record without a date or text gets no row and leaves the mark at the line before it.
        if (fields[at].empty() || text.empty()) continue;
        talk.mark[talk.current] = fields[at];
        const int row = tables::push(talk.lines);
        talk.date[row] = fields[at];
        talk.sender[row] = sender;
        talk.name[row] = ArrayText(fields, std::int64_t(at) + 2);
        talk.text[row] = text;
    }
}

void SortRoomUser() {
    for (int row = 1; row < tables::size(roomUsers); ++row) {
        std::string key;
        // The order of these four is their weight: a later one decides only when those before it
        // are equal.
        for (const auto* value : {&gRoom_WorldTopTrainer, &gRoom_RegionTopTrainer, &gRoom_INT, &gRoom_G1})
            key += sortDigits((*value)[row], 6);
        gRoom_SortTypeStr1[row] = key;
    }
    tables::sort(roomUsers, gRoom_SortTypeStr1, 2);
}

void deleteHistory(Talk& talk) {
    // The mark stays as it is, so the place still knows the date of its last line.
    if (talk.current > 0) talk.records[talk.current].clear();
    tables::clear(talk.lines);
}

void leaveRoom() {
    // The row number is reset along with the list, as it would otherwise point at a row that is
    // gone.
    gUserRoomNo = gRoomArrNo = 0;
    gUserOldRoomNo = 0;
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
    gSeletChatType = Room;
    gShowRecord = NoRecord;
    tables::clear(visitedSyndicates);
    tables::clear(syndicateLines);
    gUserOldGroupID = gGroupArrNo = 0;
    gGetFriendOnlineRefreshTime.clear();
    gGetGroupOnlineRefreshTime.clear();
}

}  // namespace ChatF
