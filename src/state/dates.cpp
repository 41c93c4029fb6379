// Dates, spans, and the clocks they are read from.
#include "state/dates.h"

#include "engine/clock.h"
#include "state/records.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <limits>

namespace PubF {
namespace {

constexpr std::int64_t day = 86400, hour = 3600, minute = 60;

constexpr DateTime dateOf(int year, int month, int dayOfMonth) {
    const std::chrono::sys_days days = std::chrono::year(year) / month / dayOfMonth;
    return days.time_since_epoch().count() * day;
}
constexpr DateTime firstDate = dateOf(1, 1, 1), lastDate = dateOf(9999, 12, 31) + day - 1;

// However many seconds a server sends, a date stays one that can be written.
DateTime moved(DateTime date, std::int64_t seconds) {
    return date + std::clamp(seconds, firstDate - date, lastDate - date);
}

std::int64_t product(std::int64_t count, std::int64_t seconds) {
    const std::int64_t most = std::numeric_limits<std::int64_t>::max() / seconds;
    return std::clamp(count, -most, most) * seconds;
}

std::string twoDigits(std::int64_t value) { return leadingZeros(value, 2); }

std::string minutesAndSeconds(std::int64_t seconds) {
    return twoDigits(seconds / minute % 60) + ":" + twoDigits(seconds % minute);
}

}  // namespace

DateTime localNow() {
    const engine::clock::Date now = engine::clock::localTime();
    return dateOf(now.year, now.month, now.day) + now.hour * hour + now.minute * minute + std::int64_t(now.second);
}

DateTime getCurDateTime() { return NowAddSec(NetProcessF::gServerDiffSec); }
DateTime NowAddSec(std::int64_t seconds) { return moved(localNow(), seconds); }
DateTime NowAddHour(std::int64_t hours) { return NowAddSec(product(hours, hour)); }
std::string NowAddMin(std::int64_t minutes) {
    return minutes == 0 ? std::string() : DateToStr(NowAddSec(product(minutes, minute)));
}

std::string DateToStr(DateTime date) {
    date = std::clamp(date, firstDate, lastDate);
    const std::chrono::sys_days days{std::chrono::days(date >= 0 ? date / day : (date + 1) / day - 1)};
    const std::chrono::year_month_day calendar = days;
    const std::int64_t time = date - days.time_since_epoch().count() * day;
    return std::to_string(int(calendar.year())) + "/" + twoDigits(unsigned(calendar.month())) + "/" +
           twoDigits(unsigned(calendar.day())) + " " + twoDigits(time / hour) + ":" + minutesAndSeconds(time);
}

DateTime StrToDate(std::string_view text) {
    const auto part = [&](int position, int length) { return toInt(Mid(text, position, length)); };
    const int year = part(1, 4), month = part(6, 2), dayOfMonth = part(9, 2);
    const int hours = part(12, 2), minutes = part(15, 2), seconds = part(18, 2);
    const auto within = [](int value, int first, int last) { return value >= first && value <= last; };
    const bool valid = within(year, 1, 9999) && within(month, 1, 12) && within(dayOfMonth, 1, 31) &&
                       (std::chrono::year(year) / month / dayOfMonth).ok() && within(hours, 0, 23) &&
                       within(minutes, 0, 59) && within(seconds, 0, 59);
    return valid ? dateOf(year, month, dayOfMonth) + hours * hour + minutes * minute + seconds : localNow();
}

int StrCompare(std::string_view a, std::string_view b) { return a.compare(b); }

std::string ServerToClientDate(std::string_view serverDate) {
    return DateToStr(moved(StrToDate(serverDate), -NetProcessF::gServerDiffSec));
}

bool DateBetweenNow(std::string_view start, std::string_view end) {
    const std::string now = DateToStr(localNow());
    return start <= now && now <= end;
}

int DateBetweenToSecond(DateTime from, DateTime to) { return toInt(double(to - from)); }
float DateBetweenToHours(DateTime from, DateTime to) { return float((to - from) / hour); }

std::string getAdvRemindDate(std::string_view date) {
    const std::int64_t left = date.empty() ? 0 : std::max<std::int64_t>(StrToDate(date) - localNow(), 0);
    const std::int64_t hours = left / hour;
    return (hours < 10 ? twoDigits(hours) : std::to_string(hours)) + ":" + minutesAndSeconds(left);
}

std::string getLongRemindTime(DateTime from, DateTime to) {
    const std::int64_t left = std::max<std::int64_t>(to - from, 0);
    return twoDigits(left / hour) + ":" + minutesAndSeconds(left);
}

std::string getRemindTimeStr(DateTime from, DateTime to) {
    const std::int64_t left = std::max<std::int64_t>(to - from, 0), minutes = std::min<std::int64_t>(left / minute, 99);
    return (minutes < 1 ? std::string() : twoDigits(minutes) + ":") + twoDigits(left % minute);
}

std::string getRemindTime(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    return (seconds >= hour ? twoDigits(seconds / hour) + ":" : std::string()) + minutesAndSeconds(seconds);
}

std::int64_t TimeToNumber(std::string_view raceTime) {
    const auto part = [&](int position, int length) { return toInt64(Mid(raceTime, position, length)); };
    return part(1, 2) * 60000 + part(4, 2) * 1000 + part(7, 2) * 10 + part(10, 1);
}

std::string getMonthStr(int month) {
    constexpr std::array names{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return month >= 1 && month <= 12 ? names[std::size_t(month - 1)] : "";
}

int getUserYear() { return gNoofWeek <= 0 ? 1 : toInt(std::ceil(double(gNoofWeek) / 48)); }
int getUserMonth() {
    const float week = std::fmod(gNoofWeek, 48.0f);
    return week == 0 ? 12 : int(week) / 4 + (std::fmod(week, 4.0f) > 0 ? 1 : 0);
}
int getUserWeek() {
    const int week = int(std::fmod(gNoofWeek, 4.0f));
    return week == 0 ? 4 : week;
}

}  // namespace PubF
