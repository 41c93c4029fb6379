// The roster's rows, the rules that read Lumars, training boards and the account, and the play area.
#include "state/account.h"
#include "state/frame.h"
#include "state/roster.h"
#include "state/rules.h"
#include "state/slot.h"

#include "engine/clock.h"
#include "mistakes.h"

#include <gtest/gtest.h>
#include <limits>

using namespace PubF;
using namespace MainScrF;

// A horse record in which every field tells its own number, but for those given.
static Fields horseRecord(std::int64_t id, int grade = 5, int cardClass = 5) {
    Fields fields;
    for (int field = 0; field < horseRecordFields; ++field) fields.push_back(std::to_string(1000 + field));
    fields[0] = std::to_string(id);
    fields[2] = "1 C3A9\x1d";
    fields[10] = "3600";
    fields[62] = std::to_string(id);
    fields[63] = std::to_string(grade);
    fields[64] = std::to_string(cardClass);
    return fields;
}

struct Roster : testing::Test {
    void SetUp() override {
        ClearHorseInfo();
        for (int id : {11, 12, 13, 14}) readHorseRecord(horseRecord(id, id == 12 ? 7 : 5), 0, 0);
    }
    static std::vector<std::int64_t> ids() {
        std::vector<std::int64_t> all;
        for (int row = 1; row < gHORID.size(); ++row) {
            EXPECT_EQ(gHORPicNo[row], gHORID[row]);   // the columns keep step
            all.push_back(gHORID[row]);
        }
        return all;
    }
};
using Ids = std::vector<std::int64_t>;

TEST_F(Roster, ReadsTheHorseRecord) {
    engine::clock::setLocalTime({2024, 12, 31, 23, 30, 0});
    Fields reply(3, "before");
    const Fields record = horseRecord(9007199254740993);
    reply.insert(reply.end(), record.begin(), record.end());
    reply[3 + 106] = "2";
    reply[3 + 61] = "123";
    reply[3 + 65] = "0";
    ASSERT_EQ(readHorseRecord(reply, 3, 2), 2);
    engine::clock::resetLocalTime();
    EXPECT_EQ(gHORID[2], 9007199254740993);
    EXPECT_EQ(gHORName[2], "é");
    EXPECT_EQ(gHORDailyRegisterDate[2], "2025/01/01 00:30:00");
    EXPECT_EQ(gHORTurnRound[2], 1019);
    EXPECT_EQ(gHORRunningMethod[2], "1032");
    EXPECT_EQ(gHORHGColor1[2], 1054);
    EXPECT_EQ(gHORFCLost[2], 1100);
    EXPECT_EQ(gHORStatus[2], 1107);
    EXPECT_EQ(gHORTopDistance[2], 4);
    EXPECT_EQ(gHORSortGrade[2], "205050000123");
    EXPECT_EQ(gHORDefHGColor1[2], 0);
    EXPECT_EQ(gSelectHorseNo, 4);

    reply.pop_back();   // cut short: nothing is written
    reply[3] = "5";
    EXPECT_EQ(readHorseRecord(reply, 3, 2), 0);
    EXPECT_EQ(readHorseRecord(reply, 3, 0), 0);
    EXPECT_EQ(readHorseRecord(horseRecord(1), 0, 5), 0);
    EXPECT_EQ(gHORID[2], 9007199254740993);
    EXPECT_EQ(gHORID.size(), 5);
}

TEST_F(Roster, SelectionFollowsItsLumar) {
    gSelectHorseNo = 3;
    DeleteHorseInfo(1);
    EXPECT_EQ(gHORID[gSelectHorseNo], 13);
    sortRoster(gHORSortGrade, 2);
    EXPECT_EQ(ids(), (Ids{12, 13, 14}));
    sortRoster(gHORSortGrade, 1);
    EXPECT_EQ(ids(), (Ids{13, 14, 12}));
    EXPECT_EQ(gHORID[gSelectHorseNo], 13);
    EXPECT_EQ(gTrainHorseNo, 1);
    DeleteHorseInfo(gSelectHorseNo);   // she is gone: the next one
    EXPECT_EQ(gHORID[gSelectHorseNo], 14);
    gSelectHorseNo = 2;
    DeleteHorseInfo(2);                // the last row: the new last one
    EXPECT_EQ(gHORID[gSelectHorseNo], 14);
    DeleteHorseInfo(9);
    MoveHorseInfo(1, 9);
    DeleteHorseInfo(1);
    EXPECT_EQ(gSelectHorseNo, 0);
    EXPECT_EQ(gHORID.size(), 1);
}

TEST_F(Roster, CopiesARowButForItsSortSlot) {
    MoveHorseInfo(1, 3);
    EXPECT_EQ(ids(), (Ids{11, 12, 11, 14}));
    EXPECT_EQ(gHORSortID[3], 3);
}

TEST_F(Roster, SkipsThoseWhoCannotTrain) {
    gHORGradePer[1] = gHORGradePer[3] = 4;
    gSelectHorseNo = 3;
    CheckTrainingValid(0);
    EXPECT_EQ(gSelectHorseNo, 2);
    CheckTrainingValid(1);
    EXPECT_EQ(gSelectHorseNo, 2);
    CheckTrainingValid(2);
    EXPECT_EQ(gSelectHorseNo, 4);
    EXPECT_EQ(gTrainHorseNo, 2);
    EXPECT_EQ(gNoofTrainHorse, 2);
}

TEST(Tables, TakeNoIndexFromOutside) {
    allowMistakes();
    Table<int, 3> table;
    table[3] = table[-1] = 7;
    EXPECT_EQ(table[3] + table[-1] + table[1'000'000'000'000], 0);
    List<std::string> list{"a"};
    list[1] = "b";
    EXPECT_EQ(list[1] + list[0], "a");
    Grid<int, 2, 2> grid;
    grid[5][1] = 7;
    EXPECT_EQ(grid[5][1] + grid[1][1], 0);
}

TEST(TrainingBoard, CountsLines) {
    const struct { const char* board; int position; const char* wanted; int lines; } cases[] = {
        {"AAABBBCCC", 0, "", 3}, {"AAAAAAAAA", 0, "", 8}, {"A1AAAAAAA", 0, "", 6}, {"111222333", 0, "", 0},
        {"111222333", 1, "", 1}, {"1AA222333", 1, "F", 1}, {"1A2222222", 1, "F", 0}, {"AAA222222", 1, "F", 0},
        {"AAA222222", 10, "F", 0}, {"AAABBBCC1", 0, "A", 1}, {"AAABBBCC1", 0, "F", 5}, {"2AABBBCCC", 1, "A", 1},
        {"AABBB1111", -1, "AB", 5}, {"AABBBA111", -2, "AB", 2}, {"AAAAAAAAAA", 0, "", 0}, {"", -1, "A", 0},
        {"A1111111A1111111A1111111A", 0, "", 0}, {"A11111A11111A11111A11111A", 0, "", 1},
        {"11111A1111A1111A1111A1111A1111A11111", 0, "A", 1}};   // the other diagonal of 6 by 6
    for (const auto& [board, position, wanted, lines] : cases)
        EXPECT_EQ(CheckTrainSuccess(board, position, wanted), lines) << board << " " << position << " " << wanted;
    EXPECT_TRUE(CheckFullTraining("ABC") && CheckFullTraining("") && !CheckFullTraining("AB1"));
    EXPECT_EQ(CheckNoofTrain("1A5"), 2);
    EXPECT_EQ(CheckBase5Value(1, 50, 40, 70, 40, 30, 100), "15");
    EXPECT_EQ(CheckBase5Value(4, 10, 80, 30, 80, 90, 100), "1");
}

TEST(Rules, OfLumars) {
    EXPECT_EQ(getDistanceNo(1650) * 10 + getDistanceNo(1500), 41);
    EXPECT_EQ(getTopDistanceRange(2), "1400-1800m");
    EXPECT_EQ(getTopDistanceRange(5), "");
    int values[5]{};
    getGirlMaxValue(1, 1000, values[0], values[1], values[2], values[3], values[4]);
    EXPECT_EQ(values[0] * 1000 + values[1], 800200);
    EXPECT_EQ(values[4], 333);
    EXPECT_EQ(getGreenGrade(-1), "B");
    EXPECT_EQ(getDirtGrade(4), "A+");
    EXPECT_EQ(getRainGrade(4), "S");
    EXPECT_TRUE(isAbilityChange(5, 6) && !isAbilityChange(6, 10) && !isAbilityChange(96, 150));
    const int sums[] = {285, 270, 255, 254, 209}, conditions[] = {1, 2, 3, 4, 5};
    for (int i = 0; i < 5; ++i) EXPECT_EQ(getCondition(sums[i], 0, 0), conditions[i]);
    EXPECT_EQ(getResultNo("9") * 100 + getResultNo("K"), 920);
    EXPECT_EQ(getResultNo("L") + getResultNo("0") + getResultNo(""), 0);
    EXPECT_EQ(AdjuctEngName("Silvery Moonlight Bay", 12), (std::array<std::string, 2>{"Silvery ", "Moonlight Bay"}));
    gWeightDisplay = 0;
    EXPECT_EQ(getActWeight(133), 60);
    gWeightDisplay = 1;
}

TEST(Rules, ActionPointsComeBackWithTheRaces) {
    gMaxActionPoint = 10;
    const struct { std::int64_t fullCount; int fullRace; std::int64_t count; int race; int points; } cases[] = {
        {0, 0, 5, 5, 10}, {1000, 5, 999, 68, 3}, {1000, 1, 999, 70, 9}, {1000, 11, 1000, 1, 0}, {1000, 12, 1000, 1, 0},
        {999, 70, 1000, 1, 10}, {std::numeric_limits<std::int64_t>::max(), 1, 1000, 1, 0}};
    for (const auto& row : cases) {
        gActionCount = row.fullCount, gActionRacNo = row.fullRace;
        RaceF::gRAICount = row.count, RaceF::gRAIRacNo = row.race;
        EXPECT_EQ(getCurActionPoint(), row.points) << row.fullCount << "/" << row.fullRace;
    }
    gCredits = 5;
    ReduceCredits(9);
    EXPECT_EQ(gCredits, 0);
}

TEST(PlayArea, IsAtMostTwiceAsWideAsHigh) {
    const struct { int width, height; Rect area; float middle; } screens[] = {
        {1920, 1080, {0, 0, 1920, 1080}, 960}, {2400, 1080, {120, 0, 2160, 1080}, 1200},
        {2401, 1080, {120, 0, 2160, 1080}, 1200}, {1440, 1080, {0, 0, 1440, 1080}, 720},
        {2560, 960, {320, 0, 1920, 960}, 1280}};
    for (const auto& screen : screens) {
        setPlayArea(screen.width, screen.height);
        EXPECT_EQ(gScreenRect, screen.area);
        EXPECT_EQ(ALeft(960), screen.middle);
        EXPECT_EQ(ATop(1080), float(screen.height));
        EXPECT_FLOAT_EQ(AWidth_Rev(AWidth(333)), 333);
        EXPECT_TRUE(CheckInArea({ALeft(110), ATop(60)}, {10, 10, 100, 50}));   // its very corner
        EXPECT_FALSE(CheckInArea({ALeft(111), ATop(60)}, {10, 10, 100, 50}));
    }
}
