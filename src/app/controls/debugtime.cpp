#include "app/controls/debugtime.h"

#include <vector>

#include "base/clock.h"
#include "base/log.h"

namespace {
struct Moment {
    std::string mark;
    double time;
};
std::vector<Moment> moments;
}  // namespace

void DebugTime(const std::string& mark) { moments.push_back({mark, base::TheClock().ProcessorTime()}); }

void PrintDebugTime() {
    const Moment* before = nullptr;
    for (const Moment& moment : moments) {
        if (before)
            printInfo("debugTime tag %s time %f use %f", moment.mark, moment.time,
                      moment.time - before->time);
        else
            printInfo("debugTime tag %s time %f", moment.mark, moment.time);
        before = &moment;
    }
}
