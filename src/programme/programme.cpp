// Fills the tables of the race programme.
#include "programme/programme.h"

#include "programme/programme_races.h"
#include "state/language.h"

#include <algorithm>
#include <iterator>

namespace RaceF {

static_assert(std::size(races) == gNoofGroup * gNoofRaceList && std::size(internationalRaces) == gNoofRaceIntList);

static const char* inLanguage(const Name& name) {
    switch (PubF::gLang) {
        case 1: return name.traditional;
        case 3: return name.simplified;
        case 4: return name.japanese;
        default: return name.english;
    }
}

static int actionPoints(const Race& race) {
    if (race.grade == GIII) return 2;
    if (race.grade == GII) return 3;
    return race.credits == 50 ? 5 : race.credits == 100 ? 8 : race.credits == 150 ? 10 : 15;
}

void getRaceList(int group) {
    if (group < 1 || group > gNoofGroup) return;
    for (int number = 1; number <= gNoofRaceList; ++number) {
        const Race& race = races[(group - 1) * gNoofRaceList + number - 1];
        const Course& course = courses[race.course];
        gRaceNo[number] = number;
        gRaceNoofSec[group][number] = number == gNoofRaceList ? 255 : 205;   // 70 races fill four hours
        gRaceDesc[group][number] = inLanguage(race.name);
        gRaceDistance[group][number] = race.distance;
        gRaceLand[group][number] = race.course;
        gRaceGround[group][number] = course.ground;
        gRaceLeftRightTurn[group][number] = course.turn;
        gRaceTurnRoundLevel[group][number] = race.bends;
        gRaceObliqueLevel[group][number] = race.slope;
        gRaceClass[group][number] = std::min<int>(race.grade, GI);
        gRaceInt[group][number] = race.grade == INT;
        gRaceActionPoint[group][number] = actionPoints(race);
        gRaceRegisterCredits[group][number] = race.credits;
        gRaceFirstCredits[group][number] = race.credits * 10;
        gRaceSecondCredits[group][number] = race.credits * 2;
        gRaceThirdCredits[group][number] = race.credits;
        gRaceCondition[group][number] = race.condition;
        gRaceNoofRacingHorse[group][number] = race.runners;
        gRaceFlag[group][number] = course.region;
        gRaceHorseSkill[group][number] = getRaceSkill(group, number);
    }
}

void getRaceIntList() {
    for (int number = 1; number <= gNoofRaceIntList; ++number) {
        const InternationalRace& race = internationalRaces[number - 1];
        const Course& course = courses[race.course];
        gRIN_Region[number] = course.worldRegion;
        gRIN_No[number] = number;
        gRIN_NoofSec[number] = 300;
        gRIN_Desc[number] = inLanguage(race.name);
        gRIN_Distance[number] = race.distance;
        gRIN_Land[number] = race.course;
        gRIN_Ground[number] = course.ground;
        gRIN_LeftRightTurn[number] = course.turn;
        gRIN_TurnRoundLevel[number] = race.bends;
        gRIN_ObliqueLevel[number] = race.slope;
        gRIN_Racecourse[number] = inLanguage(course.name);
        gRIN_Class[number] = GI;
        gRIN_Int[number] = 1;
        gRIN_RegisterCoin[number] = 3;
        gRIN_FirstCredits[number] = 2000;
        gRIN_SecondCredits[number] = 500;
        gRIN_ThirdCredits[number] = 200;
        gRIN_FirstCoin[number] = 50;
        gRIN_SecondCoin[number] = 20;
        gRIN_ThirdCoin[number] = 10;
        gRIN_Condition[number] = "W2/";
        gRIN_WT[number] = 126;
        gRIN_NoofRacingHorse[number] = race.runners;
        // Unlike in the timetable, turning counts only where there are bends.
        std::string& skill = gRIN_HorseSkill[number];
        skill = course.ground == 1 ? "4" : "5";
        if (race.bends > 0) skill += course.turn == 1 ? "7" : "8";
        if (race.slope > 0) skill += "9";
    }
}

void ClearRaceList() { gRacListDataLoad.clear(); }

std::string getRaceSkill(int group, int race) {
    std::string skill;
    const int ground = gRaceGround[group][race], turn = gRaceLeftRightTurn[group][race];
    if (ground == 1 || ground == 2) skill += ground == 1 ? "4" : "5";
    if (turn == 1 || turn == 2) skill += turn == 1 ? "7" : "8";
    if (gRaceObliqueLevel[group][race] > 0) skill += "9";
    if (gRaceInt[group][race] == 1) skill += "C";
    return skill;
}

std::string getClassStr(int raceClass, int international) {
    if (international == 1) return "INT";
    return raceClass == GIII ? "GIII" : raceClass == GII ? "GII" : raceClass == GI ? "GI" : "";
}

std::string getRaceGroupChar(int group) {
    return std::string(1, group >= 1 && group <= gNoofGroup ? char('A' + group - 1) : 'A');
}

int getSeriesRound(int group, int series, int race) {
    int count = 0;
    for (int number = 1; number <= std::min(race, gNoofRaceList); ++number) {
        count += gRaceSeries[group][number] == series;
    }
    return count;
}

}  // namespace RaceF
