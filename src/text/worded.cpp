// Time spans and rules in words of the player's language.
#include "text/worded.h"

#include "state/dates.h"
#include "state/language.h"
#include "state/records.h"
#include "text/txtf.h"

namespace PubF {

std::string TimeToRemindTime(std::string_view date) {
    const std::int64_t age = getCurDateTime() - StrToDate(date);
    if (age <= 0) return {};
    if (age < 60) return std::to_string(age) + TxtF::Mail_Sec;
    if (age < 3600) return std::to_string(age / 60) + TxtF::Mail_Min;
    if (age < 86400) return std::to_string(age / 3600) + TxtF::Mail_Hrs;
    return std::to_string(age / 86400) + TxtF::Mail_Day;
}

std::string TimeStrFromSec(std::string_view date) {
    const DateTime now = localNow(), until = StrToDate(date);
    const std::int64_t days = until > now ? (until - now) / 86400 : 0;
    const std::string time = getLongRemindTime(now + days * 86400, until);
    return days > 0 ? std::to_string(days) + TxtF::Pub_Day + " " + time : time;
}

std::string growthPeriod(std::int64_t races) {
    const std::string& sessions = races == 1 ? TxtF::Girl_UpPeriodRaceLast : TxtF::Girl_UpPeriodRaceNo;
    return TxtF::Girl_UpPeriod + "  (" + std::to_string(races) + " " + sessions + ")";
}

std::string getHorseSex(std::string_view sex, int age, int born) {
    const bool male = sex == "M";
    if (gLang != 2) return male ? TxtF::Horse_SexM : TxtF::Horse_SexF;
    if (!male) return age <= 3 ? TxtF::Horse_SexF_1 : TxtF::Horse_SexF_2;
    if (age >= 3 && born == 2) return TxtF::Horse_SexM_3;
    return age <= 3 ? TxtF::Horse_SexM_1 : TxtF::Horse_SexM_2;
}

std::string getRaceCondition(std::string_view condition, int type) {
    const struct { int type; std::string_view code; } codes[] = {   // in the order of the messages
        {3, "A2/"}, {3, "A2+/"}, {3, "A3/"}, {3, "A3+/"}, {3, "A4/"}, {3, "A4+/"}, {2, "M/"}, {2, "F/"},
        {1, "W1/"}, {1, "W2/"}, {1, "G1/"}};
    int message = 0;
    for (const auto& row : codes) {
        ++message;
        if (row.type == type && inStr(condition, row.code) > 0)
            return TxtF::getMsg("Register_ShortCondition" + std::to_string(message));
    }
    return {};
}

}  // namespace PubF
