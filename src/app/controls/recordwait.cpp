#include "app/controls/recordwait.h"

#include "engine/engine.h"

void AwaitRecords(engine::Node& owner, const ListenKeys& keys, std::function<bool()> holds,
                  std::function<void()> then) {
    if (holds()) return then();
    ListenPlayerDataChange(owner, keys, [holds = std::move(holds), then = std::move(then)]() mutable {
        if (then && holds()) std::exchange(then, nullptr)();
    });
}

void AwaitRecords(const ListenKeys& keys, std::function<bool()> holds, std::function<void()> then) {
    AwaitRecords(*engine::TheEngine().RunningScene(), keys, std::move(holds), std::move(then));
}
