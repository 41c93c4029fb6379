// Checks requests field by field.
#include "request.h"

#include "wire.h"

#include <algorithm>
#include <charconv>

namespace server {
namespace {

// Request::read() holds a payload against a list of field kinds, one value per field, and stops at
// the first that doesn't fit. Values that each request has go into members of their own, the
// transaction's parameters into a list in the form in which they came. text(), number(), summary()
// and identity() work from what read() has stored, so they come after it.
bool isLetter(unsigned char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }
bool isDigit(unsigned char c) { return c >= '0' && c <= '9'; }

bool letters(std::string_view text, std::size_t least, std::size_t most) {
    return text.size() >= least && text.size() <= most && std::ranges::all_of(text, isLetter);
}

// Plain decimal without a sign in vain, a leading zero or anything behind it.
bool decimal(std::string_view text, std::int64_t& value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() && std::to_string(value) == text;
}

// Text that strptime leaves unread, such as a word behind the seconds, is missing from the
// rewritten date, so it fails too.
bool isDate(const std::string& text) { return text == dateText(dateOf(text)); }  // the 31st of June becomes another day

bool plainText(std::string_view text, std::int64_t most) {
    return std::int64_t(text.size()) <= most &&
           std::ranges::all_of(text, [](unsigned char c) { return c >= 32 && c < 127; });
}

}  // namespace

std::string_view nameOf(Port port) {
    // Indexed by the enumerator's value, so the order must stay that of Port.
    constexpr std::string_view names[ports] = {"system",   "game",      "race",   "ranch", "recruitment", "other",
                                               "training", "syndicate", "record", "shop",  "message"};
    return names[int(port)];
}

// The code must be set before the call, since field 0 is compared with it. After a failure the
// fields before the bad one remain stored.
std::string Request::read(const std::vector<std::string>& payload, const std::vector<Field>& fields) {
    std::vector<Field> all{{Field::Code, "code"}};
    all.insert(all.end(), fields.begin(), fields.end());
    // A list that names the check key itself decides where it stands; then the request time isn't
    // added either and has to be in the list.
    if (std::ranges::find(fields, Field::CheckKey, &Field::kind) == fields.end()) {
        all.insert(all.end(), {{Field::CheckKey, "check key"}, {Field::RequestTime, "request time"}});
    }
    // Must come before the loop, which uses one index for both lists.
    if (payload.size() != all.size()) {
        return std::to_string(payload.size()) + " fields instead of " + std::to_string(all.size());
    }
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Field& field = all[i];
        const std::string& value = payload[i];
        std::int64_t read = 0;
        bool good = true;
        switch (field.kind) {
        case Field::Code: good = value == code; break;
        case Field::Filler: good = letters(value, 2, 4); break;
        case Field::Version: good = value == "1.32"; break;
        case Field::Language: good = decimal(value, language) && language >= 1 && language <= 5; break;
        case Field::DeviceType: good = value == "2"; break;
        // User 0 passes for U01 alone.
        case Field::UserId: good = decimal(value, user) && (user > 0 || (user == 0 && code == "U01")); break;
        // Stored before the check, as are login code, key and time, so the members hold even a
        // value that is turned down.
        case Field::Password: givenPassword = value; good = plainText(value, 40); break;
        case Field::LoginCode: givenLoginCode = value; good = !value.empty() && plainText(value, 40); break;
        case Field::TransactionNumber:
            good = decimal(value, transaction) && transaction >= 1 && transaction <= 998;
            break;
        case Field::CheckKey: key = value; good = letters(value, 3, 19); break;
        case Field::RequestTime: time = value; good = isDate(value); break;
        case Field::Number: good = decimal(value, read) && read >= field.min && read <= field.max; break;
        case Field::Digits:
            // Leading zeros are fine here, unlike in a Number: with max 4, "0012" and "" pass,
            // "12" doesn't.
            good = (value.empty() || std::int64_t(value.size()) == field.max) && std::ranges::all_of(value, isDigit);
            break;
        case Field::Text: good = plainText(value, field.max); break;
        case Field::Written: {
            std::string text;
            // The limit counts decoded bytes, though the parameter keeps the longer transport
            // form.
            good = fromTransport(value, text) && std::int64_t(text.size()) <= field.max;
            break;
        }
        }
        if (!good) return "field " + std::to_string(i) + " isn't a valid " + std::string(field.name);
        // Relies on the order of Field::Kind. The name is only a view, so its characters must
        // outlive the request.
        if (field.kind >= Field::Number) parameters.push_back({field.kind, field.name, value});
    }
    return {};
}

// A name that isn't there gives "", just as an empty parameter does.
std::string Request::text(std::string_view name) const {
    const auto found = std::ranges::find(parameters, name, &Parameter::name);
    std::string decoded;
    if (found != parameters.end()) fromTransport(found->value, decoded);
    return decoded;
}

std::int64_t Request::number(std::string_view name) const {
    std::int64_t value = 0;
    // The result is ignored on purpose of the value: "007" isn't valid decimal, yet 7 is already
    // stored. Empty, missing or too large gives 0.
    decimal(text(name), value);
    return value;
}

std::string Request::summary() const {
    std::string all = code;
    for (const Parameter& each : parameters) {
        if (each.kind < Field::Text && !each.value.empty()) all += ' ' + each.value;
    }
    return transaction ? all + " #" + std::to_string(transaction) : all;
}

// Key, time and user are left out, so a repeat with a new key and time is still the same request.
// The separator keeps "1", "23" apart from "12", "3".
std::string Request::identity() const {
    std::string all = code + ' ' + std::to_string(transaction);
    for (const Parameter& each : parameters) all += fieldEnd + each.value;
    return all;
}

}  // namespace server
