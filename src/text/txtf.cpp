// Messages by key, the language switch and system messages.
#include "text/txtf.h"

#include "engine/log.h"
#include "state/language.h"
#include "state/records.h"
#include "text/fill.h"
#include "text/table.h"

#include <array>
#include <span>
#include <unordered_map>
#include <vector>

namespace TxtF {

enum Language { CHI = 1, ENG, SIMCHI, JPN, SPA };

static const TextTable* const tables[] = {nullptr, &text_chi, &text_eng, &text_sim, &text_jpn, &text_spa};

static Language current() { return PubF::gLang >= CHI && PubF::gLang <= SPA ? Language(PubF::gLang) : ENG; }

static const char* find(Language language, std::string_view key) {
    using Templates = std::array<const char*, SPA + 1>;   // by language, null where it lacks the message
    static const auto messages = [] {
        std::unordered_map<std::string_view, Templates> all;
        for (int each = CHI; each <= SPA; ++each)
            for (const TextMsg& row : std::span(tables[each]->msg, tables[each]->msgs)) all[row.key][each] = row.text;
        return all;
    }();
    const auto found = messages.find(key);
    return found == messages.end() ? nullptr : found->second[language];
}

static std::optional<std::string> message(Language language, std::string_view key, std::span<const Field> fields) {
    const char* text = find(language, key);
    return text ? std::optional(fill(text, fields)) : std::nullopt;
}

static std::optional<std::string> message(Language language, std::string_view key, Fields fields) {
    return message(language, key, std::span(fields.begin(), fields.size()));
}

static std::string translate(std::string_view key, std::span<const Field> fields) {
    constexpr std::string_view refusal = "Register_Message";   // a message of its own, for codes newer than the game
    for (const Language language : {current(), ENG})
        if (auto text = message(language, key, fields)) return *text;
    return key.starts_with(refusal) && key != refusal ? translate(refusal, fields) : "";
}

std::string getMsg(std::string_view key, Fields fields) {
    std::string text = translate(key, {fields.begin(), fields.size()});
    if (text.empty()) engine::mistake("no text for", key);
    return text;
}

std::string onDark(std::string text) {
    for (const std::string* dark : {&gCBlue, &gCRed}) {
        if (dark->empty()) continue;                            // until a language is chosen
        for (std::size_t at; (at = text.find(*dark)) != text.npos;) text.replace(at, dark->size(), gCYellow);
    }
    return text;
}

std::optional<std::string> Msg_CHI(std::string_view key, Fields fields) { return message(CHI, key, fields); }
std::optional<std::string> Msg_ENG(std::string_view key, Fields fields) { return message(ENG, key, fields); }
std::optional<std::string> Msg_SIMCHI(std::string_view key, Fields fields) { return message(SIMCHI, key, fields); }
std::optional<std::string> Msg_JPN(std::string_view key, Fields fields) { return message(JPN, key, fields); }
std::optional<std::string> Msg_SPA(std::string_view key, Fields fields) { return message(SPA, key, fields); }

template <class Action>
static void forNamedTexts(Action action) {
    for (const Named& row : namedTexts())
        for (std::string& text : std::span(row.texts, row.size)) action(text);
}

// Nothing of the language before may stay, and composed texts take the names of this one.
static void init(Language language) {
    forNamedTexts([](std::string& text) { text.clear(); });
    for (const TextTable* table : {&text_eng, tables[language]})
        for (const TextName& row : std::span(table->name, table->names)) *row.field = row.text;
    forNamedTexts([](std::string& text) {
        if (text.find('{') != text.npos) text = fill(text);
    });
}

void Init_Chinese() { init(CHI); }
void Init_English() { init(ENG); }
void Init_SimChinese() { init(SIMCHI); }
void Init_Japanese() { init(JPN); }
void Init_Spain() { init(SPA); }

void Init_Language() {
#define C(field, tag) field = "<color=" tag ">";
#include "text/names.inc"
    gCDefault = "</color>";
    init(current());
}

std::string ChangeSystemMessage(std::string_view message, std::int64_t sender) {
    constexpr std::int64_t system = 888888888;
    constexpr int mostFields = 15;
    if (sender == system || sender == 0) {
        const PubF::Fields items = PubF::getData2(message, "~");
        if (PubF::ArrayStr(items, 0) == "STM") {
            std::vector<Field> fields;
            for (int i = 0; i < mostFields; ++i) fields.emplace_back(PubF::ArrayText(items, i + 2));
            std::string text = translate(PubF::ArrayStr(items, 1), fields);
            if (!text.empty()) return text;
        }
    }
    return PubF::asTyped(PubF::gUTF8ToStr(message));
}

}  // namespace TxtF
