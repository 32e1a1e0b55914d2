// The server's time as models ask for it; kept answers (kept.h) hold for the second in which they asked.
#pragma once
#include <string>

#include "rules/clock/synctimer.h"

int64_t ServerTime();
Calendar ServerDate();
bool IsToday(int64_t time);
int64_t TodayAt(int hour);  // 24 is midnight at the day's end
int64_t ServerTimeOf(
    const std::string& text);  // "2018/1/31 8:30:00" or "2018-01-31 08:30:00"; 0 for another form
