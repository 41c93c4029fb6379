// What the hub asks the servers for: the parameters that its requests read, and the marks that their replies leave.
#pragma once
#include <string>

namespace MainScrF {

// What it has opened by itself: the daily gift since the login, the shop since the start of the game.
inline int gFirstDispEvents = 0;
inline bool gPopUpShop = false;

// About the selected Lumar.
inline std::string gSendHorseName, gHorseComment;
inline int gSendAdv = 0;                     // 1: her skill is paid for with a video
inline int gSelectHorseSkill = 0;            // which of the eight

void clearRequests();                        // the title screen's start: none is under way

// Each asks the server, or says what is in the way. What the game has already is shown at once.
void PrepareSkillUpgrade(int advert);
void PrepareHorseComment();
void PrepareOpenRegion();

}  // namespace MainScrF
