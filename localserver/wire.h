// The game's data on the wire: records, the text-transport form and the scrambled form.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

inline constexpr char fieldEnd = 31, frameEnd = 4, textEnd = 29;

// The fields of a record. False when the last one isn't ended.
bool split(std::string_view record, std::vector<std::string>& fields);

// A reply's data: every field ended, numbers in decimal, texts that people write in the transport form.
class Record {
public:
    Record& add(std::string_view plain);
    Record& add(std::int64_t number) { return add(std::string_view(std::to_string(number))); }
    Record& add(int number) { return add(std::int64_t(number)); }
    Record& add(const char* plain) { return add(std::string_view(plain)); }
    Record& text(std::string_view anything);
    Record& zeros(int count);
    // The number of rows that follow. Remembered, since a lying count is one of the server's misbehaviours.
    Record& count(std::int64_t rows);

    const std::string& data() const { return bytes; }
    std::string withCounts(std::int64_t instead) const;

private:
    struct Count {
        std::size_t at, length;
    };
    std::string bytes;
    std::vector<Count> counts;
};

std::string toTransport(std::string_view text);
bool fromTransport(std::string_view field, std::string& text);

// The 50 keys that client and server share.
bool loadKeys(const std::string& file);
std::string scramble(std::string_view plain);
bool unscramble(std::string_view scrambled, std::string& plain);

}  // namespace server
