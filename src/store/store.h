// The records on the device. A writer marks them as changed; the frame dispatcher saves them once the game is idle, and a
// pause or the end of the app saves them at once.
//
// "GVData", the settings with the account, is common to all; everything else lies in a section of the account's own, so that
// another account on the same phone neither sees nor loses it.
#pragma once
#include "state/records.h"

#include <string>
#include <string_view>

namespace SaveDataF {

inline bool gNeedSaveData = false;
inline float gNeedSaveDataInterval = 0;    // idle ms since the first change

void DataSave();                           // writes everything in the background
void saveNow();                            // the same, and waits for it
bool failing();                            // the device keeps nothing of what is saved
inline bool gWarnWhenFailing = true;       // the player hasn't been told yet: at the start, and again behind a login
void DeleteAll();                          // every record of every account, for good

// The fields of the settings record, by their places in it. A new one comes last, here and in SaveSetting().
enum Setting {
    Language, DisplayLevel = 2, Music, Sounds, MemberId = 6, Password = 8, Background, Region, MessageTime = 12, NewsHint,
    StopTrainingHints, WeightDisplay, TrainerRegion, TrainerNo
};
void SaveSetting();                        // the settings record, from the current values
PubF::Fields CheckNewSave();               // its fields; empty when there is none or it is damaged

// A record in the scrambled form; "" when it is missing or damaged.
std::string getKey(std::string_view key);
void SaveKey(std::string_view key, std::string_view record);
bool HasKey(std::string_view key);
void DeleteKey(std::string_view key);
// The same, plain.
std::string getPlainKey(std::string_view key);
void SavePlainKey(std::string_view key, std::string_view record);

}  // namespace SaveDataF
