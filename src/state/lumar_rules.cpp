// What a Lumar's numbers mean.
#include "state/rules.h"

#include "state/account.h"
#include "state/records.h"
#include "state/roster.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace PubF {
namespace {

// The band of a value by the least value of each band, highest first; one more below them all.
template <std::size_t N>
int bandOf(int value, const int (&least)[N]) {
    // The list must fall from first to last, since the search stops at the first least value that
    // is reached. With {285, 270, 255, 210}, 275 gives 1 and 209 gives 4, the length of the list.
    int band = 0;
    while (band < int(N) && value < least[band]) ++band;
    return band;
}

constexpr std::string_view grades[] = {"S", "A+", "A", "B", "C"};

}  // namespace

int getTopDistance(int row) {
    const int aptitudes[] = {gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row]};
    // On a tie max_element keeps the first, so the lower band wins. Bands count from 1, as
    // getTopDistanceRange expects.
    return int(std::max_element(std::begin(aptitudes), std::end(aptitudes)) - std::begin(aptitudes)) + 1;
}

std::string_view getTopDistanceRange(int band) {
    constexpr std::string_view ranges[] = {"1000-1400m", "1400-1800m", "1800-2200m", "2000-3200m"};
    return band >= 1 && band <= 4 ? ranges[band - 1] : std::string_view();
}

int getDistanceNo(int metres) {
    switch (metres) {
        case 1200: return 2;
        case 1400: return 3;
        case 1600: case 1650: return 4;
        case 1700: case 1800: return 5;
        case 2000: return 6;
        case 2200: case 2400: return 7;
        default: return 1;
    }
}

// Speed and starting take the band's share, power and heart the mirrored one: band 1 with maximum
// 100 gives 80 and 20, and turnRound (80 + 20 + 80 + 20) / 6, cut to 33. For a band outside 1 to 4
// the first four keep the caller's values, from which turnRound is still worked out, so they must
// be set beforehand.
void getGirlMaxValue(int band, int maximum, int& speed, int& power, int& starting, int& heart, int& turnRound) {
    constexpr float shares[] = {0.8f, 0.6f, 0.4f, 0.2f};
    if (band >= 1 && band <= 4) {
        speed = starting = toInt(double(float(maximum) * shares[band - 1]));
        power = heart = toInt(double(float(maximum) * shares[4 - band]));
    }
    turnRound = toInt(double((float(speed) + float(power) + float(starting) + float(heart)) / 6));
}

int getMaxTopSpeed(int method) { return method >= 1 && method <= 4 ? 3400 + method * 100 : 0; }

std::string_view getGreenGrade(int aptitude) { return grades[bandOf(aptitude, {2, 1, 0, -1})]; }
std::string_view getDirtGrade(int aptitude) { return grades[bandOf(aptitude, {5, 3, 2, 1})]; }
std::string_view getRainGrade(int aptitude) { return grades[bandOf(aptitude, {4, 3, 2, 1})]; }

bool isAbilityChange(int ability, int newAbility) {
    // Bands are five wide: 1 to 5 is band 0, 6 to 10 band 1. The clamp puts everything from 96 up
    // into band 19 and everything below 1 into band 0, so a change out there counts as none.
    const auto band = [](int value) { return (std::clamp(value, 1, 96) - 1) / 5; };
    return band(ability) != band(newAbility);
}

bool isFitChange(int fit, int newFit) {
    constexpr int bands[] = {90, 80, 70, 60};
    return bandOf(fit, bands) != bandOf(newFit, bands);
}

// From 1, the best, to 5: 90 + 90 + 95 = 275 reaches 270 but not 285, hence 2.
int getCondition(int speed, int power, int fit) { return bandOf(speed + power + fit, {285, 270, 255, 210}) + 1; }

int CheckHorseStatus(std::string_view period, int age, int ageCount, int skill11) {
    const std::int64_t start = toInt64(Mid(period, 2, 2)) * 100, length = toInt64(Mid(period, 4, 2)) * 100;
    // An age of 2 with no count is the zero point, and a year has 1200 counts: age 3 with count 50
    // gives 3600 + 50 - 2400 = 1250.
    const std::int64_t lived = std::int64_t(age) * 1200 + ageCount - 2400;
    // With start 1000, length 500 and skill11 at 2, the period ends at 1548: 1 up to and including
    // 1000, 2 up to and including 1548, then 3.
    return lived > start + std::int64_t(skill11) * 24 + length ? 3 : lived > start ? 2 : 1;
}

std::array<std::string, 2> AdjuctEngName(std::string_view name, int lineLength) {
    const int length = Len(name);
    if (length <= lineLength) return {std::string(name), ""};
    // Looks backwards from the line's end for a space to break at; a name without one is cut hard
    // at lineLength.
    int cut = lineLength;
    while (cut > 0 && Mid(name, cut, 1) != " ") --cut;
    if (cut <= 0) cut = lineLength;
    return {Left(name, cut), Right(name, length - std::max(cut, 0))};
}

// The place is a single character, so that two-digit places fit: "9" is 9, "A" is 10 and "K" is
// 20. Anything else, "0", small letters and the empty text included, gives 0.
int getResultNo(std::string_view place) {
    if (place.size() != 1) return 0;
    if (place[0] >= '1' && place[0] <= '9') return place[0] - '0';
    return place[0] >= 'A' && place[0] <= 'K' ? place[0] - 'A' + 10 : 0;
}

int getStoryRetry(int chapter) {
    constexpr int retries[] = {8, 6, 5, 5, 3, 3};   // chapters 3 to 8
    return chapter >= 3 && chapter <= 8 ? retries[chapter - 3] : 10;
}

int getActWeight(int pounds) {
    // Kilograms are rounded down: 120 pounds are 54.43 and show as 54.
    return gWeightDisplay == 1 ? pounds : toInt(double(std::floor(float(pounds) * 0.45359236f)));
}

int getSeriesColour(std::string_view series) {
    if (series == "4") return 3;
    if (series == "5") return 4;
    return series == "6" || series == "8" ? 2 : 1;
}

}  // namespace PubF
