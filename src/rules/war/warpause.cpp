#include "rules/war/warpause.h"

#include "base/format.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

WarState WarNow() {
    const RecordPtr info = War().Info();
    if (info && info->Int("countryId") > 0) return WarState::Runs;
    return info && info->Int("warCount") > 0 ? WarState::Rests : WarState::Ahead;
}

std::vector<int64_t> SeasonHours() {
    std::vector<int64_t> seconds;
    for (double hour : LogicGlobalDef.List("War_FirstSeasonHour").Numbers())
        seconds.push_back(static_cast<int64_t>(hour) * 3600);
    return seconds;
}

// Who left a season early waits for its end.
int64_t WarGoesOnAt() {
    const RecordPtr info = War().Info();
    const int64_t after = std::max(ServerTime(), (info ? info->Int("warWaitUntil") : 0) - 1),
                  today = after - GetYMDT(after).seconds;
    int64_t next = INT64_MAX;
    for (int64_t second : SeasonHours())
        next = std::min(next, today + second + (today + second <= after ? aDay : 0));
    return next;
}

std::string TellWarGoesOn() {
    const int64_t time = WarGoesOnAt();
    const Calendar date = SyncTimer.GetLocalDate(time);
    const std::string hour = base::Format("%d:%.2d", date.hour, date.minute);
    return GetDesc("国战{1}继续",
                   time - ServerTime() < aDay ? hour : base::Format("%d-%d ", date.month, date.day) + hour);
}
