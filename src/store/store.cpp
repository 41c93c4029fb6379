// The preferences store as the game uses it, and the settings record.
#include "store/store.h"

#include "engine/log.h"
#include "engine/prefs.h"
#include "state/account.h"
#include "state/language.h"
#include "state/random.h"
#include "state/region.h"

namespace SaveDataF {
namespace {

namespace prefs = engine::prefs;

constexpr std::string_view settingsKey = "GVData";

// The settings lie in the common section, other records in that of the account.
void enterSection(std::string_view key) {
    prefs::setSection(key.starts_with(settingsKey) || PubF::gUserID == 0 ? std::string() : PubF::CStr(PubF::gUserID));
}

// With other scrambling keys a record unscrambles to nonsense.
bool areSettings(const PubF::Fields& fields) {
    const std::int64_t language = PubF::ArrayInt(fields, Language);
    return fields.size() > Password && language >= 0 && language <= 5 && PubF::CheckMemberID(fields[MemberId]);
}

// What can't be read there may be the account of another game that is kept in the same folder and has keys of its own.
// Each finds its own under the next name.
std::string ownSettings() {
    std::string name(settingsKey);
    for (int number = 2; HasKey(name) && !areSettings(PubF::getData2(getKey(name), PubF::gSep)); ++number)
        name = std::string(settingsKey) + PubF::CStr(number);
    return name;
}

}  // namespace

void DataSave() {
    gNeedSaveData = false;
    engine::log("SaveDataF.DataSave");
    prefs::save();
}

void saveNow() {
    gNeedSaveData = false;
    prefs::saveNow();
}

bool failing() { return prefs::failing(); }

void DeleteAll() {
    prefs::removeAll();
    saveNow();
}

std::string getPlainKey(std::string_view key) {
    enterSection(key);
    return prefs::get(key);
}

void SavePlainKey(std::string_view key, std::string_view record) {
    enterSection(key);
    prefs::set(key, record);
}

std::string getKey(std::string_view key) { return PubF::DecodeStr(getPlainKey(key)); }
void SaveKey(std::string_view key, std::string_view record) {
    // Without its key file the game can't scramble: what was stored stays, and can be read once the file is back.
    if (const std::string scrambled = PubF::EncodeStr(record); !scrambled.empty()) SavePlainKey(key, scrambled);
}

bool HasKey(std::string_view key) {
    enterSection(key);
    return prefs::has(key);
}

void DeleteKey(std::string_view key) {
    enterSection(key);
    prefs::remove(key);
}

void SaveSetting() {
    PubF::RecordWriter record;
    record.field(PubF::gLang)
        .field(PubF::RndShortStrNo())
        .field(PubF::gDisplayLevel)
        .field(SoundF::gBGMusic)
        .field(SoundF::gSoundOpen)
        .field(PubF::RndShortStrNo())
        .field(PubF::gUserID)
        .field("")
        .field(PubF::gPWD)
        .field(PubF::gMainBGNo)
        .field(PubF::gUserRegion)
        .field("")
        .field(PubF::gMsgUpdateTime)
        .field(PubF::gUserNewsHint)
        .field(PubF::gStopTrainingHints)
        .field(PubF::gWeightDisplay)
        .field(PubF::gUserTrainerRegion)
        .field(PubF::gUserTrainerNo);
    SaveKey(ownSettings(), record.record);
}

PubF::Fields CheckNewSave() { return PubF::getData2(getKey(ownSettings()), PubF::gSep); }

}  // namespace SaveDataF
