#include "app/views/war/eventstart.h"

#include "app/controls/component/timeutil.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

int64_t NextStartOfEvent(int64_t type) {
    constexpr int64_t day = 86400;
    const auto rows = War().getWarActivityTimeTmpl(type);  // by their time after Sunday 00:00
    if (rows.empty()) return 0;
    const Calendar today = ServerDate();
    const int64_t now = ServerTime();
    const int64_t week =
        now - today.hour * 3600 - today.minute * 60 - today.second - (today.weekday - 1) * day;
    for (const script::Table& row : rows)
        if (week + row.Int("weekStartTime") > now) return week + row.Int("weekStartTime");
    return week + 7 * day + rows.front().Int("weekStartTime");
}

void CountDownToEvent(engine::Text& label, int64_t type, std::function<void()> begins) {
    const int64_t start = NextStartOfEvent(type);
    if (start == 0) begins = nullptr;  // its time has always passed
    SetTimeCountDown(label, {}, start, std::move(begins));
}
