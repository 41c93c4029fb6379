// Time spans and rules in words of the player's language.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace PubF {

std::string TimeToRemindTime(std::string_view date);    // age, as "5" and the word for minutes; "" when not in the past
std::string TimeStrFromSec(std::string_view date);      // countdown "2 days 01:01:01"
std::string growthPeriod(std::int64_t races);           // "Growth (5 training sessions)"
std::string getHorseSex(std::string_view lSex, int lAge, int lBorn);
std::string getRaceCondition(std::string_view lCondition, int lType);   // 1 record, 2 sex, 3 age

}  // namespace PubF
