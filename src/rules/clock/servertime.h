// Shortcuts for the server's time and date. A cached answer (cached.h) that reads them is valid for one
// second. KeepCurrent redraws a screen at midnight if it has read the date, and at the time for which
// IsInFuture was true. It doesn't follow ServerTime.
#pragma once
#include <string>

#include "rules/clock/synctimer.h"

int64_t ServerTime();
bool IsInFuture(int64_t time);
Calendar ServerDate();
bool IsToday(int64_t time);
int64_t TodayAt(int hour);  // 24 is midnight at the end of the day
// Parses "2018/1/31 8:30:00" or "2018-01-31 08:30:00"; returns 0 for any other format.
int64_t ParseServerTime(const std::string& text);
