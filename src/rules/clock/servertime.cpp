#include "rules/clock/servertime.h"

#include <cstdio>

#include "rules/records/cached.h"

int64_t ServerTime() {
    ReadTracker::TrackClock();
    return SyncTimer.GetServerTime();
}

Calendar ServerDate() { return SyncTimer.GetLocalDate(ServerTime()); }

bool IsToday(int64_t time) { return SyncTimer.IsSameDay(time, ServerTime()); }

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
