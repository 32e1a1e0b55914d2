// Shortcuts for the server's time and date. A cached answer (cached.h) that reads them is valid for one
// second. KeepCurrent redraws a screen when time changes what these functions have answered. It doesn't
// follow ServerTime, which is for what happens once, such as a tap.
#pragma once
#include <string>

#include "rules/clock/synctimer.h"

int64_t ServerTime();
bool IsInFuture(int64_t time);
int64_t SecondsUntil(int64_t time);  // 0 once the time has come
// How many periods of that many seconds are left, including the current one, and how many are over.
int64_t PeriodsUntil(int64_t end, int64_t period);
int64_t PeriodsSince(int64_t start, int64_t period);
Calendar ServerDate();  // followed by the hour
bool IsToday(int64_t time);
int64_t TodayAt(int hour);  // 24 is midnight at the end of the day
// Parses "2018/1/31 8:30:00" or "2018-01-31 08:30:00"; returns 0 for any other format.
int64_t ParseServerTime(const std::string& text);
