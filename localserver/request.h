// What a request must look like, field by field. Whatever differs is a violation, told in plain words.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// The families of transactions, each on a port of its own.
enum class Port { System, Game, Race, Ranch, Recruit, Other, Training, Group, Record, Shop, Message };
inline constexpr int ports = 11;
std::string_view nameOf(Port port);

struct Field {
    enum Kind {
        Code, Filler, Version, Language, DeviceType, UserId, Password, LoginCode, TransactionNumber, CheckKey,
        RequestTime,
        // From here on: the transaction's own parameters, which Request::number() and text() give by name.
        Number,      // min to max
        Digits,      // exactly max of them, or none
        Text,        // plain ASCII of at most max characters
        Written      // what people write, in the transport form, at most max bytes
    } kind;
    std::string_view name;
    std::int64_t min = 0, max = 0;
};

class Request {
public:
    std::string code, key, time;
    std::int64_t user = 0, transaction = 0;      // transaction: 0 where the request carries no number
    std::int64_t language = 0;                   // the one that the player reads now
    std::string givenPassword, givenLoginCode;

    std::int64_t number(std::string_view name) const;
    std::string text(std::string_view name) const;   // decoded

    // Reads the payload: the code, these fields, check key and request time. The reason when one of them isn't as it
    // must be, "" when all are.
    std::string read(const std::vector<std::string>& payload, const std::vector<Field>& fields);
    // Everything that makes two requests the same one: code, number and parameters.
    std::string identity() const;
    // The code, the parameters that are numbers in their order, and "#" with the transaction number: no texts, since a
    // password may be one.
    std::string summary() const;

private:
    struct Parameter {
        Field::Kind kind;
        std::string_view name;
        std::string value;
    };
    std::vector<Parameter> parameters;
};

}  // namespace server
