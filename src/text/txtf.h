// All texts of the game in the player's language: named texts, which screens read as fields, and messages, which are
// looked up by key and filled with the caller's fields.
#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace TxtF {

// An array of named texts. Any number may be given as an index: outside the bounds the text is "".
template <int Size>
struct Texts {
    std::string v[Size];

    // Where the language tables put a text. A number outside the bounds doesn't compile.
    consteval std::string* at(int index) {
        if (index < 0 || index >= Size) throw "there is no text of this number";
        return &v[index];
    }

    const std::string& operator[](std::int64_t index) const {
        static const std::string none;
        return index >= 0 && index < Size ? v[index] : none;
    }
};

// The named texts, such as But_Confirm and Map_Region, and the colour tags, such as gCBlue; gCDefault ends a colour.
// "" until Init_Language has run.
#define C(field, tag) extern std::string field;
#define S(field) extern std::string field;
#define A(field, size) extern Texts<size> field;
#include "text/names.inc"

// A field of a message: any text or whole number.
struct Field {
    std::string text;

    template <std::convertible_to<std::string_view> Text>
    Field(const Text& value) : text(std::string_view(value)) {}
    template <std::integral Number>
    Field(Number value) : text(std::to_string(value)) {}
};
using Fields = std::initializer_list<Field>;

// The message in the current language, in English where that lacks it: getMsg("Login_MaxLogin", {3}). A field that
// isn't given is "". A "Register_Message" with an unknown number is a general refusal; any other unknown key is a
// mistake and gives "".
std::string getMsg(std::string_view key, Fields fields = {});
// The text for a dark ground: texts mark what counts in blue or red, which can't be read there, so it shows in yellow.
std::string onDark(std::string text);

// One language's own message, none when its table lacks the key.
std::optional<std::string> Msg_CHI(std::string_view key, Fields fields = {});
std::optional<std::string> Msg_ENG(std::string_view key, Fields fields = {});
std::optional<std::string> Msg_SIMCHI(std::string_view key, Fields fields = {});
std::optional<std::string> Msg_JPN(std::string_view key, Fields fields = {});
std::optional<std::string> Msg_SPA(std::string_view key, Fields fields = {});

// Sets the colour tags and every named text for PubF::gLang. Run it after each change of the language.
void Init_Language();
// Every named text in one language, in English where that lacks it.
void Init_Chinese();
void Init_English();
void Init_SimChinese();
void Init_Japanese();
void Init_Spain();

// What to show for a chat line or mail: a system message ("STM~key~field~..~") of the system's own senders in the
// reader's language, any other text as it was written.
std::string ChangeSystemMessage(std::string_view message, std::int64_t sender);

}  // namespace TxtF
