#include "app/controls/recordwait.h"

#include "app/controls/listening.h"
#include "engine/engine.h"

void AwaitRecords(std::function<bool()> holds, std::function<void()> then) {
    if (holds()) return then();
    ListenPlayerDataChange(*engine::TheEngine().RunningScene(), {},
                           [holds = std::move(holds), then = std::move(then)]() mutable {
                               if (then && holds()) std::exchange(then, nullptr)();
                           });
}
