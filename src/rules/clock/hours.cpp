#include "rules/clock/hours.h"

#include "base/format.h"
#include "rules/clock/servertime.h"

bool IsNowWithin(const script::Table& hours) {
    const auto seconds = [](const script::Table& time) {
        return time.Int("hour") * 3600 + time.Int("min") * 60 + time.Int("second");
    };
    const int64_t from = seconds(hours.Sub("from")), to = seconds(hours.Sub("to"));
    const bool hasBegun = !IsInFuture(TodayAt(0) + from + 1), isBeforeEnd = IsInFuture(TodayAt(0) + to);
    return from <= to ? hasBegun && isBeforeEnd : hasBegun || isBeforeEnd;
}

std::string HoursText(const script::Table& hours) {
    const auto text = [&](const char* key) {
        const script::Table time = hours.Sub(key);
        return base::Format("%d:%02d", time.Int("hour"), time.Int("min"));
    };
    return text("from") + " - " + text("to");
}
