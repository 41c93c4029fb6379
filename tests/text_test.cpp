// The five language tables against each other, the filler, the fallbacks and system messages.
#include "mistakes.h"
#include "state/language.h"
#include "state/records.h"
#include "text/fill.h"
#include "text/table.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace {

// What a template is made of. `fault` says what is wrong with its form.
struct Parts {
    std::set<std::string> values;   // fields, numbers, named texts and conditions; no colours
    std::string fault;
};

Parts parse(std::string_view text) {
    static const std::set<std::string_view> colors{
#define C(field, tag) tag,
#include "text/names.inc"
    };
    Parts parts;
    std::string color;
    int choices = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '\r') parts.fault = "carriage return";
        if (text[at] == '}' && --choices < 0) return {{}, "} without {"};
        if (text[at] != '{') continue;
        const bool choice = text.substr(at + 1).starts_with('?');
        const std::size_t end = text.find(choice ? ':' : '}', at);
        if (end == text.npos) return {{}, "{ without end"};
        const std::string name(text.substr(at + 1, end - at - 1));
        at = end;
        if (choice) {
            ++choices;
            parts.values.insert(name);
        } else if (colors.contains(name)) {
            if ((name == "/") == color.empty()) parts.fault = "colours don't pair up at {" + name + "}";
            color = name == "/" ? "" : name;
        } else {
            parts.values.insert(name);
            const std::string array = name.substr(0, name.find('['));
            const bool number = std::isdigit(name[0]) || name.starts_with("PubF.");
            const auto known = [&](const TxtF::Named& row) { return row.name == array; };
            if (!number && std::ranges::none_of(TxtF::namedTexts(), known)) parts.fault = "unknown {" + name + "}";
        }
    }
    if (!color.empty()) parts.fault = "{" + color + "} isn't closed";
    if (choices) parts.fault = "a choice isn't closed";
    return parts;
}

std::string join(const std::set<std::string>& values) {
    std::string all;
    for (const std::string& value : values) all += "{" + value + "}";
    return all;
}

std::string nameOf(const std::string* field) {
    for (const TxtF::Named& row : TxtF::namedTexts())
        if (field >= row.texts && field < row.texts + row.size)
            return std::string(row.name) + (row.size > 1 ? "[" + std::to_string(field - row.texts) + "]" : "");
    return "?";
}

struct Language {
    int number;
    const char* name;
    const TextTable& table;
    std::set<std::string_view> differing;   // messages that use other fields or end otherwise than in English

    friend void PrintTo(const Language& language, std::ostream* out) { *out << language.name; }
};
const std::set<std::string_view> chinese{
    "BuyHorse_BuyFinish_FullAutoDelete", "Horse_SpaceFull", "NewUser_MoveHorseAgain", "UserAccBet_Title",
    "UserBet_Title"};
const std::set<std::string_view> japanese{
    "HorseCombine_RegisterRace", "Horse_SpaceFull", "NewUser_MoveHorseAgain", "Register_Message22",
    "Register_RaceNotReady", "UserAccBet_Title", "UserBet_Title"};
const Language languages[] = {
    {1, "chi", text_chi, chinese},
    {2, "eng", text_eng, {}},
    {3, "sim", text_sim, chinese},
    {4, "jpn", text_jpn, japanese},
    {5, "spa", text_spa, {}},
};

struct Texts : testing::TestWithParam<Language> {
    void SetUp() override { speak(GetParam().number); }
    void TearDown() override { speak(2); }
    static void speak(int language) {
        PubF::gLang = language;
        TxtF::Init_Language();
    }
};

TEST_P(Texts, TableMatchesEnglish) {
    std::map<std::string_view, std::string_view> english;
    for (const TextMsg& row : std::span(text_eng.msg, text_eng.msgs)) english[row.key] = row.text;
    std::set<std::string_view> keys;
    for (const TextMsg& row : std::span(GetParam().table.msg, GetParam().table.msgs)) {
        const std::string_view text = row.text;
        EXPECT_TRUE(keys.insert(row.key).second) << row.key << " stands twice";
        EXPECT_FALSE(text.empty()) << row.key << " is empty";
        const Parts own = parse(text);
        EXPECT_EQ(own.fault, "") << row.key;
        if (!english.contains(row.key)) {
            ADD_FAILURE() << row.key << " is unknown";
            continue;
        }
        const std::string_view model = english[row.key];
        if (GetParam().differing.contains(row.key)) continue;
        EXPECT_EQ(join(own.values), join(parse(model).values)) << row.key;
        EXPECT_EQ(text.ends_with('\n'), model.ends_with('\n')) << row.key << " ends differently";
        EXPECT_EQ(text.starts_with('\n'), model.starts_with('\n')) << row.key << " begins differently";
    }

    for (const auto& [key, text] : english) EXPECT_TRUE(keys.contains(key)) << key << " is missing";

    std::set<const std::string*> fields, englishFields;
    for (const TextName& row : std::span(text_eng.name, text_eng.names)) englishFields.insert(row.field);
    for (const TextName& row : std::span(GetParam().table.name, GetParam().table.names)) {
        EXPECT_TRUE(fields.insert(row.field).second) << nameOf(row.field) << " stands twice";
        EXPECT_TRUE(englishFields.contains(row.field)) << nameOf(row.field) << " has no English text";
        EXPECT_EQ(parse(row.text).fault, "") << nameOf(row.field);
    }
    for (const auto* field : englishFields) EXPECT_TRUE(fields.contains(field)) << nameOf(field) << " is missing";
}

TEST_P(Texts, NothingIsEverEmpty) {
    for (const TextMsg& row : std::span(text_eng.msg, text_eng.msgs)) EXPECT_NE(TxtF::getMsg(row.key), "") << row.key;
    const std::set<std::string_view> blank{
        "Horse_SexM_1", "Horse_SexM_2", "Horse_SexM_3", "Horse_SexF_1", "Horse_SexF_2",
        "Chat_AllowSpeak1"};   // some languages have all words behind the number
    for (const TxtF::Named& row : TxtF::namedTexts()) {
        if (row.size == 1 && !blank.contains(row.name)) {
            EXPECT_NE(*row.texts, "") << row.name;
        }
        for (const std::string& text : std::span(row.texts, row.size)) EXPECT_EQ(text.find('{'), text.npos) << text;
    }
}

TEST_P(Texts, SwitchLeavesNothingBehind) {
    const auto snapshot = [] {
        std::vector<std::string> all;
        for (const TxtF::Named& row : TxtF::namedTexts()) all.insert(all.end(), row.texts, row.texts + row.size);
        return all;
    };
    const auto first = snapshot();
    speak(GetParam().number % 5 + 1);
    EXPECT_NE(snapshot(), first);
    speak(GetParam().number);
    EXPECT_EQ(snapshot(), first);
}

INSTANTIATE_TEST_SUITE_P(Language, Texts, testing::ValuesIn(languages),
                         [](const auto& each) { return each.param.name; });

struct EnglishTexts : testing::Test {
    void SetUp() override { Texts::speak(2); }
};

TEST_F(EnglishTexts, FillsTemplates) {
    struct {
        std::string_view text;
        std::vector<TxtF::Field> fields;
        std::string result;
    } const cases[] = {
        {"{blue}{1}{/} of {2}{3}", {7, "ten"}, "<color=blue>7</color> of ten"},
        {"{1}", {"{blue}{2}|}"}, "{blue}{2}|}"},
        {"{Horse_Meter}, {Map_Region[3]}, {User_Item[#1]}", {"6.7"}, "m, Japan, Carrot"},
        {"[{User_Item[#1]}{Map_Region[-1]}{NoSuchName}{0}{16}]", {"99999999999999999999"}, "[]"},
        {"{?1>0:yes|no}", {"0.5"}, "yes"},
        {"{?1>0:yes|no}", {"-3"}, "no"},
        {"{?1>0:yes|no}", {"many"}, "no"},
        {"{?1!=0:paid {1}}.", {""}, "."},
        {"{?2:-{2}{?3=1: mare|{?3=2: stallion| horse}}\n}end", {0, "Ada", 2}, "-Ada stallion\nend"},
        {"{?2:-{2}{?3=1: mare|{?3=2: stallion| horse}}\n}end", {0, "", 2}, "end"},
        {"{PubF.gRanchAddBornSpaceGold}{?PubF.gIOSFuncDisable=1: off| on}", {}, "5 on"},
        {"a | b", {}, "a | b"},
    };
    for (const auto& each : cases) EXPECT_EQ(TxtF::fill(each.text, each.fields), each.result) << each.text;
    for (const char* broken : {"{", "{1", "{?", "{?1>0", "{?1>0:a", "{?1>0:a|", "}", "{}", "{User_Item[", "{?>:a}"})
        TxtF::fill(broken, cases[0].fields);   // must come back
}

TEST_F(EnglishTexts, MarksAreYellowOnDarkGrounds) {
    EXPECT_EQ(TxtF::onDark(TxtF::getMsg("Training_LockMax4")), "You can save up to <color=yellow>4 slots</color>\n");
    EXPECT_EQ(TxtF::onDark(TxtF::getMsg("User_AddActionPoint", {5})), "<color=yellow>5</color> Action Points (AP) added\n");
}

TEST_F(EnglishTexts, AnswersForEveryOtherLanguageAndCode) {
    allowMistakes();                         // unknown keys
    const std::string text = "Each device can only log into <color=blue>3</color> account(s) in a season\n";
    for (int language : {0, 2, 6, -1}) {
        PubF::gLang = language;
        EXPECT_EQ(TxtF::getMsg("Login_MaxLogin", {3}), text) << language;
    }
    EXPECT_EQ(TxtF::getMsg("login_maxlogin"), "");
    EXPECT_EQ(TxtF::Msg_ENG("login_maxlogin"), std::nullopt);
    EXPECT_EQ(TxtF::getMsg("Register_Message99"), TxtF::getMsg("Register_Message"));
    EXPECT_NE(TxtF::getMsg("Register_Message25"), TxtF::getMsg("Register Message25"));
}

TEST_F(EnglishTexts, ArraysAnswerOutsideTheirBounds) {
    EXPECT_EQ(TxtF::Girl_WinMsg[2], "Prize money! Thank you very much!");
    for (std::int64_t index : {-1LL, 101LL, 600LL, 1LL << 40}) EXPECT_EQ(TxtF::Girl_WinMsg[index], "");
}

TEST_F(EnglishTexts, TranslatesSystemMessages) {
    const std::string full = TxtF::getMsg("Ranch_Full");
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~Ranch_Full~", 888888888), full);
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~Ranch_Full~", 0), full);
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~Ranch_Full~", 123456789), "STM~Ranch_Full~");
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~No_Such_Key~", 0), "STM~No_Such_Key~");
    EXPECT_EQ(TxtF::ChangeSystemMessage("hello ~ you", 0), "hello ~ you");

    const std::string name = "露瑪";
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~UserBet_Chatroom~" + PubF::gStrToUTF8(name) + "~", 0),
              TxtF::getMsg("UserBet_Chatroom", {name}));
    EXPECT_EQ(TxtF::ChangeSystemMessage("STM~UserBet_Chatroom~cut off", 0), TxtF::getMsg("UserBet_Chatroom"));
    EXPECT_EQ(TxtF::ChangeSystemMessage(PubF::gStrToUTF8(name), 123456789), name);
}

}  // namespace
