// Formats durations as text and splits times into days of the server's calendar.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "script/value.h"

std::string FormatTime(const std::string& format, int64_t seconds);
std::string ClockText(int64_t seconds);  // "26:03:09"

struct TimeWords {
    bool skipZero = false;  // omits units with the value 0
    int maxUnits = 0;       // 0: no limit
    // Unit words by "dd", "hh", "mm" and "ss"; missing ones are taken from the language file.
    std::map<std::string, std::string> words = {};
};
// "ddhhmmss" gives "1天2时3分4秒". Leading zero units are omitted.
std::string DescTime(const std::string& format, int64_t seconds, const TimeWords& options = {});

// A day of the server's calendar and the time within it.
struct DayTime {
    int year, month, day;
    int64_t seconds;  // since midnight
};
DayTime GetYMDT(int64_t time);
int64_t GetNextDayTime(int64_t time);  // the midnight at the end of that day
// Converts "2017/7/14 10:40:00" to a time. A number is returned unchanged.
std::optional<int64_t> FormatStrTime(const script::Value& value);
