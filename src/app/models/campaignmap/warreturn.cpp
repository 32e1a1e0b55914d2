#include "app/models/campaignmap/warreturn.h"

#include "app/controls/askserver.h"
#include "base/format.h"
#include "message/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/perplayer.h"
#include "rules/tables/localization.h"
#include "rules/war/warpause.h"

static const PerPlayer<int64_t> askedAt;

void RequestWarResumeTime(Kept<void()> answered) {
    constexpr int64_t pause = 300;
    if (WarResumeTime() || ServerTime() < *askedAt + pause) return;
    *askedAt = ServerTime();
    AskServerInBackground(request::War_WaitPlayerAmount(),
                          [answered](const reply::War_WaitPlayerAmount& reply) {
                              SetWarResumeTime(reply.resumeTime.value_or(0));
                              answered();
                          });
}

static std::string HourAndMinuteText(const Calendar& date) {
    return base::Format("%d:%.2d", date.hour, date.minute);
}

std::string DayAndHourText(int64_t time) {
    const Calendar date = SyncTimer.GetLocalDate(time);
    return base::Format("%d-%d ", date.month, date.day) + HourAndMinuteText(date);
}

std::string WarResumeText() {
    const int64_t time = WarResumeTime();
    if (!time) return GetDesc("休赛期");
    const bool isSoon = !IsInFuture(time - secondsPerDay + 1);
    return GetDesc("国战{1}继续",
                   isSoon ? HourAndMinuteText(SyncTimer.GetLocalDate(time)) : DayAndHourText(time));
}
