#include "rules/clock/servertime.h"

#include <cstdio>

#include "rules/clock/timetexts.h"
#include "rules/records/cached.h"

int64_t ServerTime() {
    ReadTracker::TrackClock();
    return SyncTimer.GetServerTime();
}

bool IsInFuture(int64_t time) {
    if (time <= ServerTime()) return false;
    ReadTracker::TrackUntil(time);
    return true;
}

Calendar ServerDate() {
    const int64_t now = ServerTime();
    ReadTracker::TrackUntil(GetNextDayTime(now));
    return SyncTimer.GetLocalDate(now);
}

bool IsToday(int64_t time) { return SyncTimer.IsSameDay(time, TodayAt(0)); }

int64_t TodayAt(int hour) {
    Calendar date = ServerDate();
    date.hour = hour;
    date.minute = date.second = 0;
    return SyncTimer.GetLocalTime(date);
}

int64_t ParseServerTime(const std::string& text) {
    Calendar date;
    int fields = std::sscanf(text.c_str(), "%d%*[-/]%d%*[-/]%d %d:%d:%d", &date.year, &date.month, &date.day,
                             &date.hour, &date.minute, &date.second);
    return fields == 6 ? SyncTimer.GetLocalTime(date) : 0;
}
