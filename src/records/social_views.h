// The rankings that lie on social screens: that of the room over the chat, that of all syndicates on theirs.
#pragma once

namespace ChatF {
void loadRoomRecord();
void drawRoomRecord();
void releaseRoomRecord();
}
namespace UserGroupF {
void openRanking();
void drawRanking();
void releaseRanking();
}
