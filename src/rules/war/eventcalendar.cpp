#include "rules/war/eventcalendar.h"

#include "config/season.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace {

int64_t WeekStart() {  // Sunday, 0:00
    return TodayAt(0) - (ServerDate().weekday - 1) * secondsPerDay;
}

}  // namespace

int64_t NextStartOfEvent(int64_t type) {
    const auto rows = War().getWarActivityTimeTmpl(type);  // sorted by time of the week
    if (rows.empty()) return 0;
    for (const config::eventstart& row : rows)
        if (IsInFuture(WeekStart() + row.weekStartTime())) return WeekStart() + row.weekStartTime();
    return WeekStart() + 7 * secondsPerDay + rows.front().weekStartTime();
}

int64_t EndOfEvent(int64_t type) {
    const int64_t lasts = LogicGlobalDef.Int("War_ActivityHolyLastTime");
    for (const config::eventstart& row : War().getWarActivityTimeTmpl(type))
        if (const int64_t start = WeekStart() + row.weekStartTime();
            !IsInFuture(start) && IsInFuture(start + lasts))
            return start + lasts;
    return 0;
}
