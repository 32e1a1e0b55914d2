#include "app/controls/nexttime.h"

#include "app/controls/timeutil.h"

namespace {
struct LastReached {
    int64_t moment = 0;
};
}  // namespace

void CountDownToNext(engine::Node& node, std::function<int64_t()> next, std::function<void()> reached) {
    const int64_t moment = next();
    SetTimeCountDown(node, {}, moment, [&node, next, reached, moment] {
        const auto zero = [](int64_t) { return TimeFormat()(0); };
        SetTimeCountDown(node, zero, moment + 1,
                         [&node, next, reached] { CountDownToNext(node, next, reached); });
        if (std::exchange(node.Attach<LastReached>().moment, moment) != moment && reached) reached();
    });
}
