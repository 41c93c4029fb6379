// The left side of the chat: who is there, with what the player can do with each, or the rooms to choose from.
#pragma once

namespace ChatF {

inline bool gShowMailOn = false;             // a tap on somebody's button writes a letter

void loadPeoplePictures();
void drawPeople(int left, int top, bool withButtons);
void releasePeople();

}  // namespace ChatF
