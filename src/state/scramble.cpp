// The scrambled form: "M ", the body, key number (2 digits), checksum, its number of digits (1), start position (2).
// Each unit of the body is the text's plus the key's at the running position, kept within 28 to 126; a carriage return
// stays one.
#include "state/random.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "state/records.h"

#include <array>
#include <fstream>

namespace PubF {
namespace {

constexpr int keyCount = 50, keyLength = 66, startPositions = 60;
using Keys = std::array<std::string, keyCount>;

bool readKeys(const std::string& file, Keys& keys) {
    std::ifstream lines(file);
    for (std::string& key : keys) {
        if (!std::getline(lines, key)) return false;
        if (key.ends_with('\r')) key.pop_back();
        if (key.size() != keyLength || !CheckKeyCode(key)) return false;
    }
    return true;
}

// Null without a sound key file; it is then looked for again at the next use.
const Keys* loadedKeys() {
    static Keys keys;
    static std::string loaded;
    const std::string file = engine::settingPath("keys_file");
    if (!loaded.empty() && loaded == file) return &keys;
    loaded.clear();
    if (file.empty() || !readKeys(file, keys)) {
        engine::logOnce("no scrambling keys: keys_file must name a file of 50 lines of 66 letters and digits", file);
        return nullptr;
    }
    loaded = file;
    return &keys;
}

// The key's characters one after the other, round and round.
class KeyRun {
public:
    KeyRun(const std::string& key, int start) : key(key), at(std::size_t(start - 1)) {}
    int next() {
        const int code = key[at];
        if (++at == key.size()) at = 0;
        return code;
    }

private:
    const std::string& key;
    std::size_t at;
};

}  // namespace

std::string getEncodeRndNo(int number) {
    const Keys* keys = loadedKeys();
    return keys && number >= 1 && number <= keyCount ? (*keys)[std::size_t(number - 1)] : std::string();
}

std::string EncodeStr(std::string_view plain) {
    const Keys* keys = loadedKeys();
    if (!keys || plain.empty()) return {};
    const int number = engine::randomBelow(keyCount) + 1, start = engine::randomBelow(startPositions) + 1;
    KeyRun key((*keys)[std::size_t(number - 1)], start);
    std::string scrambled = "M ";
    scrambled.reserve(plain.size() + 20);
    std::int64_t sum = 0;
    for (unsigned char unit : plain) {
        int code = unit + key.next();
        while (code > 126) code -= 99;
        if (unit == 13) code = 13;
        scrambled += char(code);
        sum += code;
    }
    const std::string checksum = std::to_string(sum);
    return scrambled + leadingZeros(number, 2) + checksum + std::to_string(checksum.size()) + leadingZeros(start, 2);
}

std::string DecodeStr(std::string_view scrambled) {
    const Keys* keys = loadedKeys();
    if (!keys || scrambled.size() < 7 || !scrambled.starts_with("M ")) return {};
    scrambled.remove_prefix(2);
    // The number that the last digits make; 0 when they aren't digits or nothing stands before them.
    const auto takeNumber = [&](std::size_t digits) -> std::int64_t {
        if (digits == 0 || digits >= scrambled.size()) return 0;
        const std::string_view number = scrambled.substr(scrambled.size() - digits);
        scrambled.remove_suffix(digits);
        return CheckMemberID(number) ? toInt64(number) : 0;
    };
    const std::int64_t start = takeNumber(2);
    std::int64_t sum = takeNumber(std::size_t(takeNumber(1)));
    const std::int64_t number = takeNumber(2);
    if (start < 1 || start > startPositions || sum == 0 || number < 1 || number > keyCount) return {};

    KeyRun key((*keys)[std::size_t(number - 1)], int(start));
    std::string plain;
    plain.reserve(scrambled.size());
    for (unsigned char unit : scrambled) {
        if (unit != 13 && (unit < 28 || unit > 126)) return {};
        int code = unit - key.next();
        while (code < 28) code += 99;
        plain += char(unit == 13 ? 13 : code);
        sum -= unit;
    }
    if (sum == 0) return plain;
    engine::log("Checksum error", sum);
    return {};
}

}  // namespace PubF
