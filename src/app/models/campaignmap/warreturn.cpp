#include "app/models/campaignmap/warreturn.h"

#include "app/controls/askserver.h"
#include "base/format.h"
#include "native/tags/war.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"

namespace {

struct {
    int64_t time = 0, asked = 0;
} told;

}  // namespace

int64_t WarGoesOnAt() { return told.time > ServerTime() ? told.time : 0; }

int64_t WarGoesOnIn(const TqrNetMsg& reply) {
    reply.ReadOptional(), reply.ReadOptional();  // players that wait, and that play
    return reply.ReadOptional();
}

void SetWarGoesOnAt(int64_t time) { told = {time, ServerTime()}; }
void ForgetWhenWarGoesOn() { told = {}; }

void AskWhenWarGoesOn(std::function<void()> answered) {
    constexpr int64_t pause = 300;
    if (WarGoesOnAt() || ServerTime() < told.asked + pause) return;
    SetWarGoesOnAt(0);
    AskQuietly(MSG_TAG::War_WaitPlayerAmount, {}, [answered](const TqrNetMsg& reply) {
        SetWarGoesOnAt(WarGoesOnIn(reply));
        answered();
    });
}

std::string TellWarGoesOn() {
    const int64_t time = WarGoesOnAt();
    if (!time) return GetDesc("休赛期");
    const Calendar date = SyncTimer.GetLocalDate(time);
    const std::string hour = base::Format("%d:%.2d", date.hour, date.minute);
    return GetDesc("国战{1}继续",
                   time - ServerTime() < aDay ? hour : base::Format("%d-%d ", date.month, date.day) + hour);
}
