#include "app/controls/nexttime.h"

#include "app/controls/timeutil.h"
#include "rules/clock/synctimer.h"

namespace {
struct Moments {
    int64_t awaited = 0, reached = 0;
};
}  // namespace

void CountDownToNext(engine::Node& node, std::function<int64_t()> next, std::function<void()> reached) {
    auto& moments = node.Attach<Moments>();
    // After a pause of the game, the view may be drawn again before the countdown has noticed the moment.
    const bool isDue = moments.awaited > moments.reached && moments.awaited <= SyncTimer.GetServerTime();
    if (!isDue) moments.awaited = next();
    SetTimeCountDown(node, {}, moments.awaited, [&node, &moments, next, reached] {
        const int64_t moment = moments.awaited;
        const auto zero = [](int64_t) { return TimeFormat()(0); };
        SetTimeCountDown(node, zero, moment + 1,
                         [&node, next, reached] { CountDownToNext(node, next, reached); });
        if (std::exchange(moments.reached, moment) != moment && reached) reached();
    });
}
