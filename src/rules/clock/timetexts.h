// Durations as text, and days of the server's calendar.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "script/value.h"

std::string FormatTime(const std::string& format, int64_t seconds);
std::string ClockTime(int64_t seconds);  // "26:03:09"

struct TimeWords {
    bool skipZero = false;  // units of 0 are left out
    int maxUnits = 0;       // 0: all
    std::map<std::string, std::string> words =
        {};  // by "dd", "hh", "mm", "ss"; the language's own where absent
};
// "ddhhmmss" gives "1天2时3分4秒", without leading zeros.
std::string DescTime(const std::string& format, int64_t seconds, const TimeWords& options = {});

// Days of the server's calendar.
struct DayTime {
    int year, month, day;
    int64_t seconds;  // since midnight
};
DayTime GetYMDT(int64_t time);
int64_t GetNextDayTime(int64_t time);  // the midnight that ends the day
// "2017/7/14 10:40:00" as a time; a number stays as it is.
std::optional<int64_t> FormatStrTime(const script::Value& value);
