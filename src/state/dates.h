// Dates and time spans. A date string "2020/03/21 00:00:00" sorts as its date does.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace NetProcessF {
inline std::int64_t gServerDiffSec = 0;   // seconds that the server's clock is ahead of ours; sound replies keep it right
}

namespace PubF {

// A calendar date and time in whole seconds; adding seconds and comparing work as with any number. 0 is 1970/01/01.
using DateTime = std::int64_t;

DateTime localNow();           // the device's clock
DateTime getCurDateTime();     // the server's clock: what the timetable and the ages go by
DateTime NowAddSec(std::int64_t seconds);          // from the local now
DateTime NowAddHour(std::int64_t hours);
std::string NowAddMin(std::int64_t minutes);       // as a date string; "" for 0

std::string DateToStr(DateTime date);
DateTime StrToDate(std::string_view text);         // the local now when it is no date
int StrCompare(std::string_view a, std::string_view b);             // below, at or above 0
std::string ServerToClientDate(std::string_view serverDate);
bool DateBetweenNow(std::string_view start, std::string_view end);  // ends included, by the local clock

int DateBetweenToSecond(DateTime from, DateTime to);
float DateBetweenToHours(DateTime from, DateTime to);   // whole hours

// Texts of the screens.
std::string getAdvRemindDate(std::string_view date);    // countdown in hours, as many as it takes
std::string getLongRemindTime(DateTime from, DateTime to);   // "hh:mm:ss"
std::string getRemindTimeStr(DateTime from, DateTime to);    // "mm:ss", or "ss" below a minute
std::string getRemindTime(std::int64_t seconds);             // "hh:mm:ss", or "mm:ss" below an hour
std::int64_t TimeToNumber(std::string_view raceTime);        // "01:02:00.0" in milliseconds

// The game's calendar: 4 weeks a month, 48 a year.
inline float gNoofWeek = 0;
std::string getMonthStr(int month);
int getUserYear();
int getUserMonth();
int getUserWeek();

}  // namespace PubF
