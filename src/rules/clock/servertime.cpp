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

int64_t SecondsUntil(int64_t time) { return PeriodsUntil(time, 1); }

int64_t PeriodsUntil(int64_t end, int64_t period) {
    if (!IsInFuture(end)) return 0;
    const int64_t periods = (end - ServerTime() + period - 1) / period;
    ReadTracker::TrackUntil(end - (periods - 1) * period);
    return periods;
}

int64_t PeriodsSince(int64_t start, int64_t period) {
    if (period <= 0 || IsInFuture(start)) return 0;
    const int64_t periods = (ServerTime() - start) / period;
    ReadTracker::TrackUntil(start + (periods + 1) * period);
    return periods;
}

Calendar ServerDate() {
    const int64_t now = ServerTime();
    const Calendar date = SyncTimer.GetLocalDate(now);
    ReadTracker::TrackUntil(now + 3600 - date.minute * 60 - date.second);
    return date;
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
