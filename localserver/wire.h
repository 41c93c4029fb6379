// The game's data on the wire: records, dates, the text-transport form and the scrambled form.
#pragma once
#include <cstdint>
#include <ctime>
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
    // A field for each value: numbers and plain texts.
    template <typename... Values>
    Record& add(const Values&... values) {
        (addField(values), ...);
        return *this;
    }
    Record& text(std::string_view anything);
    Record& zeros(int count);
    Record& append(const Record& rows);
    // The number of rows that follow. Remembered, since a lying count is one of the server's misbehaviours.
    Record& count(std::int64_t rows);

    const std::string& data() const { return bytes; }
    std::string withCounts(std::int64_t instead) const;

private:
    struct Count {
        std::size_t at, length;
    };
    void addField(std::string_view plain) { bytes.append(plain) += fieldEnd; }
    void addField(std::int64_t number) { addField(std::string_view(std::to_string(number))); }

    std::string bytes;
    std::vector<Count> counts;
};

// Dates as texts: "2020/03/21 00:00:00", local time counted as if it were universal.
std::string dateText(std::time_t time);
std::time_t dateOf(const std::string& text);

std::string toTransport(std::string_view text);
bool fromTransport(std::string_view field, std::string& text);
// A message that each reader gets in the own language: its key in the client's tables, and what fills it.
std::string keyedMessage(std::string_view key, const std::vector<std::string>& fields = {});

// The 50 keys that client and server share.
bool loadKeys(const std::string& file);
std::string scramble(std::string_view plain);
bool unscramble(std::string_view scrambled, std::string& plain);

}  // namespace server
