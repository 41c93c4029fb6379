// Records, texts, numbers, dates, seeds and the scrambled form. The expected strings are worked out by hand.
#include "state/dates.h"
#include "state/random.h"
#include "state/records.h"
#include "text/worded.h"

#include "engine/clock.h"
#include "engine/settings.h"
#include "harness/harness.h"
#include "text/txtf.h"

#include <gtest/gtest.h>
#include <limits>

using namespace PubF;
using namespace std::string_literals;

// Words of the test's own in place of a language.
namespace TxtF {
// The expected texts further down are built from these words: Pub_Day brings its own leading
// space, which gives "1 days 01:01:01", and getMsg hands back its key and ignores the fields.
std::string Mail_Sec = "s", Mail_Min = "m", Mail_Hrs = "h", Mail_Day = "d", Pub_Day = " days";
std::string Horse_SexM, Horse_SexM_1, Horse_SexM_2, Horse_SexM_3, Horse_SexF, Horse_SexF_1, Horse_SexF_2;
std::string Girl_UpPeriod = "Growth", Girl_UpPeriodRaceNo = "sessions", Girl_UpPeriodRaceLast = "session";
std::string getMsg(std::string_view key, Fields) { return std::string(key); }
}  // namespace TxtF

TEST(Records, ReadFieldByField) {
    // A field counts once its separator has come, so "cut" is dropped while the empty field before
    // it stays. The literals are split because a hex escape swallows following hex digits: \x1f
    // directly before b or c would read as one longer number.
    EXPECT_EQ(getData2("a\x1f"s + "b\x1f\x1f" + "cut", gSep), (Fields{"a", "b", ""}));
    EXPECT_EQ(getData2("", gSep), Fields{});
    // getData1 cuts at the first separator and leaves later ones in the rest. Without a separator
    // both halves are empty, not just the second.
    EXPECT_EQ(getData1("U01\x1fx\x1fy", gSep), (std::array{"U01"s, "x\x1fy"s}));
    EXPECT_EQ(getData1("U01", gSep), (std::array{""s, ""s}));
    // getData takes its part off the front of the text it is given, so the three calls walk along
    // one string. The second part is decoded on the way, and "rest", which has no closing
    // separator, yields nothing but is still used up.
    std::string text = "ab~1 C3A9\x1d~rest";
    EXPECT_EQ(getData(text, "~"), "ab");
    EXPECT_EQ(getData(text, "~"), "é");
    EXPECT_EQ(getData(text, "~"), "");
    EXPECT_EQ(text, "");

    // The first number is 2^53 + 1. The second is beyond int and is clamped, not wrapped, and an
    // index outside the fields, 4 or -1, reads as empty or 0.
    const Fields fields{"9007199254740993", "99999999999", "x", "1 C3A9\x1d"};
    EXPECT_EQ(ArrayInt64(fields, 0), 9007199254740993);   // a double would lose the 3
    EXPECT_EQ(ArrayInt(fields, 1), std::numeric_limits<int>::max());
    EXPECT_EQ(ArrayInt(fields, 2), 0);
    EXPECT_EQ(ArrayStr(fields, 3, true), "é");
    EXPECT_EQ(ArrayStr(fields, 4), "");
    EXPECT_EQ(ArrayNum(fields, -1), 0);
    // field() writes its value as it stands and text() writes the transport form, which is why
    // only é turns into hex.
    EXPECT_EQ(RecordWriter().field(-7).field(true).field("x").text("é").record, "-7\x1f" "1\x1fx\x1f"
                                                                                "1 C3A9\x1d\x1f");
}

TEST(Texts, CountUnitsAndKeepCharactersWhole) {
    const std::string mixed = "Ab中🐎é plain ASCII behind";   // units: 1 1 1 2 1 ...
    EXPECT_EQ(Len(mixed), 25);
    // Positions start at 1 and count UTF-16 units, so the horse fills 4 and 5. A character belongs
    // to the part if its first unit does: {3, 2} and {4, 1} take the horse whole, {5, 1} begins on
    // its second half and gets nothing. A start below 1 gives nothing, even where start plus count
    // would reach into the text.
    const struct { std::int64_t start, count; std::string_view part; } cases[] = {
        {1, 2, "Ab"}, {3, 1, "中"}, {3, 2, "中🐎"}, {4, 1, "🐎"}, {5, 1, ""}, {6, 2, "é "}, {8, 5, "plain"},
        {20, 999, "behind"}, {26, 1, ""}, {0, 3, ""}, {2, 0, ""}, {-5, 9, ""}};
    for (const auto& [start, count, part] : cases) EXPECT_EQ(Mid(mixed, start, count), part) << start << ", " << count;
    EXPECT_EQ(Left(mixed, 3), "Ab中");
    EXPECT_EQ(Left(mixed, 0), "");
    EXPECT_EQ(Right(mixed, 6), "behind");
    EXPECT_EQ(Right("中🐎", 2), "🐎");
    EXPECT_EQ(Right("abc", 9), "abc");
    EXPECT_EQ(inStr(mixed, "é"), 6);
    EXPECT_EQ(inStr(mixed, "z"), -1);
    EXPECT_EQ(inStr(mixed, ""), -1);
    // The codes sit at the edges of the UTF-8 lengths: 0x7F is the last of one byte, 0x80 the
    // first of two, 0x800 the first of three. Beyond 0xFFFF Asc gives the first half of the
    // surrogate pair.
    for (int code : {1, 0x7F, 0x80, 0x7FF, 0x800, 0x4E2D, 0xFFFF}) EXPECT_EQ(Asc(Chr(code)), code);
    EXPECT_EQ(Asc("🐎"), 0xD83D);
}

TEST(Numbers, ReadOnlyNumbers) {
    // The whole text must be a number, apart from outer spaces and grouping commas. A readable
    // beginning as in "12a" is not enough, and a value too large for a double gives 0 too.
    const struct { std::string_view text; double value; } cases[] = {
        {" 12 ", 12}, {"1e3", 1000}, {"+5", 5}, {"-0.5", -0.5}, {"1,234.5", 1234.5}, {"", 0}, {"12a", 0}, {"-", 0},
        {"nan", 0}, {"inf", 0}, {"0x10", 0}, {"1 2", 0}, {"+-3", 0}, {"1e999", 0}};
    for (const auto& [text, value] : cases) EXPECT_EQ(Val(text), value) << text;
    EXPECT_EQ(toInt64("9223372036854775807"), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(toInt64("-99999999999999999999"), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(toInt64("2.9"), 2);
    EXPECT_EQ(toInt(std::numeric_limits<double>::quiet_NaN()), 0);
    // Int goes down to the next whole number, not towards zero, and Round takes halves to the even
    // neighbour: 2.5 gives 2, 3.5 gives 4.
    EXPECT_EQ(Int(-0.5f), -1);
    EXPECT_EQ(Round(2.5f, 0), 2);
    EXPECT_EQ(Round(3.5f, 0), 4);
    EXPECT_EQ(Round(-2.5f, 0), -2);
    EXPECT_EQ(Round(1.234f, 2), 1.23f);
    EXPECT_EQ(CStr(0.1f), "0.1");
    EXPECT_EQ(CStr(100000.0), "100000");
    // The width is exact: 7 is filled up to "07", while 123 in two places loses its front digit
    // and becomes "23".
    EXPECT_EQ(leadingZeros(7, 2) + leadingZeros(123, 2) + leadingZeros(123, 5), "072300123");
}

TEST(Sorting, IsStable) {
    // The result lists indexes, not keys. Entry 0 keeps its place in either direction, which the
    // descending order 2 shows: sorted along, "" would come last. The equal keys 1 and 3 keep
    // their order both ways.
    const List<std::string> keys{"", "05", "07", "05"};
    EXPECT_EQ(SortArray_String(keys, 2), (std::vector{0, 2, 1, 3}));
    EXPECT_EQ(SortArray_String(keys, 1), (std::vector{0, 1, 3, 2}));
    EXPECT_EQ(SortArray_String({""}, 1), std::vector{0});
}

TEST(TransportForm, CarriesWhatPlainRecordsCannot) {
    // The number in front is the count of bytes less one: é has two bytes, so "1 C3A9", and 中 has
    // three, so 2. Printable ASCII and the carriage return go through unchanged.
    const struct { std::string text, field; } cases[] = {
        {"", ""}, {"plain\r~", "plain\r~"}, {"é", "1 C3A9\x1d"}, {"中", "2 E4B8AD\x1d"},
        {"a\nb", "2 610A62\x1d"}, {"\x1f", "0 1F\x1d"}};   // line feeds and separators too
    for (const auto& [text, field] : cases) {
        EXPECT_EQ(gStrToUTF8(text), field);
        EXPECT_EQ(gUTF8ToStr(field), text);
    }
    // Each of the three bytes that form no character becomes the replacement mark EFBFBD, which
    // makes nine bytes and the number 8.
    EXPECT_EQ(gStrToUTF8("\xED\xA0\xBD"), "8 EFBFBDEFBFBDEFBFBD\x1d");   // half of a pair
    // What keeps a typed mark from colouring the screen goes no further.
    EXPECT_EQ(RecordWriter().text(asTyped("<b>Bo<")).record, RecordWriter().field("<b>Bo<").record);
    EXPECT_EQ(gUTF8ToStr("0 C3\x1d"), "\xEF\xBF\xBD");
    // A missing, negative or huge number, or one that does not fit the bytes, voids the whole
    // field instead of giving part of it.
    for (const char* damaged : {"\x1d", "2 C3A9\x1d", "999999999999 C3A9\x1d", "-1 C3A9\x1d", "C3A9\x1d"})
        EXPECT_EQ(gUTF8ToStr(damaged), "") << damaged;
    // Hex digits are read in capitals: the small c adds nothing and 3 remains. gIntToHex keeps the
    // low byte, so 256, which is 0x100, becomes "00".
    EXPECT_EQ(gHexToInt("c3"), 3);
    EXPECT_EQ(gIntToHex(256), "00");
}

TEST(Classes, OfCharacters) {
    EXPECT_TRUE(CheckisNumber("x10 12:34.5"));
    EXPECT_FALSE(CheckisNumber("12a"));
    EXPECT_TRUE(CheckisEnglish("Hello ~"));
    EXPECT_FALSE(CheckisEnglish("line\n") || CheckisEnglish("é") || CheckisEnglish("\\"));
    // Eight letters and digits pass. Refused are seven characters, eleven, and nine with an
    // underscore.
    EXPECT_TRUE(CheckPassword("Abcdefg8"));
    EXPECT_FALSE(CheckPassword("Abcdef7") || CheckPassword("Abcdefghi11") || CheckPassword("Abcd_efgh"));
    // True means that the text is clean of such characters, the reverse of what the name suggests.
    EXPECT_TRUE(CheckInvalidChar("") && !CheckInvalidChar("a/b"));
    EXPECT_TRUE(CheckMemberID("012") && !CheckMemberID("1 2"));
}

struct Scrambled : testing::Test {
    const harness::TemporaryFolder folder;
    // Runs before each test of this fixture, so the missing path set in NeedsTheKeyFile does not
    // reach the next one.
    void SetUp() override { engine::setSetting("keys_file", harness::writeKeys(folder)); }
};

TEST_F(Scrambled, FormIsTheServers) {
    const struct { std::string plain, scrambled; } cases[] = {
        {"U01\x1f", "M 3rtc01380301"},               // key 1 from A: 85+65-99, 48+66, 49+67, 31+68
        {"A\rz 0123", "M x\rPartvt01774360"},        // from 7, past the key's end
        {"\x1c", "M 15049201"}, {"~", "M 05048201"}};  // key 50 from x: the ends of the range
    for (const auto& [plain, scrambled] : cases) {
        EXPECT_EQ(DecodeStr(scrambled), plain);
        bool met = false;   // keys and starts are drawn: 3000 pairs
        // One call cannot be compared, since it draws its key and start afresh. With 3000 equally
        // likely pairs, 100000 tries miss the wanted one with a chance of about e^-33.
        for (int i = 0; i < 100000 && !met; ++i) met = EncodeStr(plain) == scrambled;
        EXPECT_TRUE(met) << scrambled;
    }
    std::string all = "\r";
    for (char c = 28; c < 127; ++c) all += c;
    EXPECT_EQ(DecodeStr(EncodeStr(all)), all);
}

TEST_F(Scrambled, DamageGivesNothing) {
    // Changed here are the leading letter, the body, the closing digits or the length. Any of
    // these must give an empty text, not a wrong one.
    for (const char* damaged : {"", "M ", "M 3rtc", "N 3rtc01380301", "M 3rtd01380301", "M 3rtc00380301",
                                "M 3rtc51380301", "M 3rtc01380300", "M 3rtc01380361", "M 3rtc01380001",
                                "M 3rtc01380901", "M 01380301",
                                "M 3rtc0138030x", "M \x04rtc01333301"})
        EXPECT_EQ(DecodeStr(damaged), "") << damaged;
}

TEST_F(Scrambled, NeedsTheKeyFile) {
    // The result has to follow the setting as it is now, even if keys were read from another file
    // before.
    engine::setSetting("keys_file", folder.path() + "/missing");
    EXPECT_EQ(EncodeStr("x"), "");
    EXPECT_EQ(DecodeStr("M 3rtc01380301"), "");
}

TEST_F(Scrambled, AndFillersLeaveTheRaceSeedAlone) {
    // A race seed has 100 digits. Scrambling and the fillers must draw elsewhere, because a digit
    // used up here would shift the draws that follow.
    gRndSeed = "007" + std::string(96, '5') + "9";
    const std::string before = gRndSeed.text();
    EncodeStr("x");
    RndStrNo(), RndShortStrNo(), RndSeed(200);
    EXPECT_EQ(gRndSeed.text(), before);

    // A draw reads the first three digits as thousandths, 007 as 0.007, then moves the first digit
    // to the end. The next reads 075, and the copy shows it without moving the seed itself.
    EXPECT_EQ(Rnd(), 0.007f);
    EXPECT_EQ(gRndSeed.text(), before.substr(1) + "0");
    SeedString replay = gRndSeed;
    EXPECT_EQ(replay.draw(), 0.075f);
    // One draw is done and 98 follow here, so the next is the hundredth. It brings the digits back
    // to where they began.
    for (int i = 1; i < 99; ++i) Rnd();
    EXPECT_EQ(Rnd(), 0.9f);   // 9, then round to 0 and 0
    EXPECT_EQ(gRndSeed.text(), before);
    // Three zeros draw 0.001, not 0. With 99 digits the text is no seed: its zeros would make all
    // draws equal, so a difference shows another source. Two pairs are compared because one may
    // tie by chance.
    gRndSeed = std::string(100, '0');
    EXPECT_EQ(Rnd(), 0.001f);
    gRndSeed = std::string(99, '0');
    EXPECT_TRUE(Rnd() != Rnd() || Rnd() != Rnd());
    gRndSeed.clear();
}

struct Dates : testing::Test {
    // The clock stands 30 seconds before midnight on 28 February of a leap year, so small steps
    // cross a day and reach the 29th.
    void SetUp() override { engine::clock::setLocalTime({2024, 2, 28, 23, 59, 30}); }
    void TearDown() override {
        engine::clock::resetLocalTime();
        NetProcessF::gServerDiffSec = 0;
    }
};

TEST_F(Dates, FollowTheCalendar) {
    EXPECT_EQ(DateToStr(NowAddSec(60)), "2024/02/29 00:00:30");
    // Adding no minutes gives an empty text, not the present time. An addition too large for the
    // calendar stops at the end of 9999.
    EXPECT_EQ(NowAddMin(0), "");
    EXPECT_EQ(NowAddMin(1), "2024/02/29 00:00:30");
    EXPECT_EQ(DateToStr(NowAddHour(std::numeric_limits<std::int64_t>::max())), "9999/12/31 23:59:59");
    EXPECT_EQ(StrToDate("2020/03/21 12:30") - StrToDate("2020/03/21 00:00:00"), 45000);
    // A text that is no exact calendar date reads as the present: a month of one digit, a 29
    // February in a common year, hour 24, year 0.
    for (const char* wrong : {"", "2024/2/28 00:00:00", "2023/02/29 00:00:00", "2024/01/01 24:00:00", "0000/01/01"})
        EXPECT_EQ(StrToDate(wrong), localNow()) << wrong;
    // Both ends belong to the span, so one that starts and ends at this second still holds.
    EXPECT_TRUE(DateBetweenNow("2024/02/28 23:59:30", "2024/02/28 23:59:30"));
    EXPECT_FALSE(DateBetweenNow("2024/02/28 23:59:31", "2025/01/01 00:00:00"));
    NetProcessF::gServerDiffSec = 30;
    EXPECT_EQ(DateToStr(getCurDateTime()), "2024/02/29 00:00:00");
}

TEST_F(Dates, SpansRead) {
    const auto ahead = [](std::int64_t seconds) { return DateToStr(NowAddSec(seconds)); };
    EXPECT_EQ(getAdvRemindDate(ahead(5 * 3600)), "05:00:00");
    EXPECT_EQ(getAdvRemindDate(ahead(100 * 3600)), "100:00:00");
    EXPECT_EQ(getAdvRemindDate(ahead(-1)), "00:00:00");
    EXPECT_EQ(getAdvRemindDate(""), "00:00:00");
    EXPECT_EQ(getLongRemindTime(0, 3723), "01:02:03");
    EXPECT_EQ(getRemindTimeStr(0, 59) + " " + getRemindTimeStr(0, 60), "59 01:00");
    EXPECT_EQ(getRemindTime(3599) + " " + getRemindTime(3600), "59:59 01:00:00");
    // The first pair counts as minutes and the second as seconds: 62 seconds, in thousandths.
    EXPECT_EQ(TimeToNumber("01:02:00.0"), 62000);
    // 90061 is 86400 + 3600 + 60 + 1, one of each unit.
    EXPECT_EQ(TimeStrFromSec(ahead(90061)) + ", " + TimeStrFromSec(ahead(-5)), "1 days 01:01:01, 00:00:00");
    // The largest unit that fits is shown, rounded down: 5400 seconds are an hour and a half and
    // read "1h". Now and the future have no age.
    const struct { std::int64_t ago; std::string_view age; } ages[] = {
        {59, "59s"}, {60, "1m"}, {5400, "1h"}, {200000, "2d"}, {0, ""}, {-9, ""}};
    for (const auto& [ago, age] : ages) EXPECT_EQ(TimeToRemindTime(ahead(-ago)), age);
    EXPECT_EQ(growthPeriod(1), "Growth  (1 session)");
    EXPECT_EQ(growthPeriod(5), "Growth  (5 sessions)");
}
