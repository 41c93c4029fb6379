// The social network: an account that comes back by the player's login there, and the pictures of players who have one.
#pragma once
#include "engine/texture.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace New_ResultLogger {

enum Status { Failed = -1, Idle, NotReady, Waiting = 3, Answered = 5 };
inline int gFBStatus = Idle;                  // of the login there
inline bool gFBisInit = false;                // the service is ready
inline std::string gFBResultStr;              // what it has answered, with "user_id":"ID" in it

// An answer of the service, from names to texts, written out as "name~value~": the players under "data" who have the
// game, or else the one whom it is about.
using Result = std::map<std::string, std::string>;
void logObject(const Result& lResult, const std::vector<Result>* lData = nullptr);
inline std::int64_t gRLCount = 0;             // players found
inline std::string gRLStr;

}  // namespace New_ResultLogger

namespace FacebookF {

inline std::string gFBMeID, gFBMeName;        // the player's account there; "" for none

void Facebook_Init();                         // the title screen's start
void FacebookRecover_Start();                 // asks for the login that leads back to the account
void FacebookRecover_Process();               // the title screen's step until that is answered

// Their pictures, 500 at most: the oldest make room.
inline constexpr int gNoofFBPicture = 500;
int AddFacebookIDToList(std::string_view lID);   // the slot, 1 to 500; 0 for none
void PrepareFacebookPhoto();                  // a screen's step: fetches what was asked for
enum PictureStatus { Free, Queued, Loading, Loaded, NotLoaded };
PictureStatus pictureStatus(int lSlot);
const engine::Texture& picture(int lSlot);

}  // namespace FacebookF
