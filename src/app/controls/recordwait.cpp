#include "app/controls/recordwait.h"

#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/controls/waitingutil.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "rules/records/playerdatamgr.h"

using engine::TheEngine;

namespace {

// Locks the player's input until the node is removed, either after the wait or with its scene.
void LockInputDuring(engine::Node& wait) {
    static int waits = 0;
    const std::string lock = "records " + std::to_string(++waits);
    StartWait(lock);
    HoldScreen(wait);
    wait.OnCleanup([lock] { StopWait(lock); });
}

}  // namespace

Kept<bool()> ChangedSinceNow(const char* tag) {
    const auto lastChange = [tag] { return GetManager<PlayerDataMgr>().LastChangeNumber(tag); };
    return [lastChange, before = lastChange(), end = 0.0]() mutable {
        const double now = base::TheClock().MonotonicTime();
        if (end == 0) end = now + 1;
        return lastChange() != before || now > end;
    };
}

void AwaitRecords(Kept<bool()> haveCome, Kept<void()> then, WaitMode meanwhile, double patience) {
    engine::Node* scene = TheEngine().RunningScene();
    if (!scene || haveCome()) return then ? then() : void();
    const auto wait = engine::New<engine::Node>();
    auto look = [node = wait.get(), haveCome = std::move(haveCome), then = std::move(then), patience,
                 waited = 0.0](double elapsed) mutable {
        if (!haveCome() && (waited += elapsed) < patience) return;
        const auto call = std::exchange(then, nullptr);
        node->RemoveFromParent();
        if (call) call();
    };
    if (meanwhile == WaitMode::PlayerWaits) {
        LockInputDuring(*wait);
        const auto timer = TheEngine().scheduler.Every(
            0, [look = std::move(look), node = wait.get()](double elapsed) mutable {
                // If another scene was opened meanwhile, like the login, `then` must not run over it.
                if (node->Parent() != TheEngine().RunningScene()) return node->RemoveFromParent();
                look(elapsed);
            });
        wait->OnCleanup([timer] { TheEngine().scheduler.Cancel(timer); });
    } else {
        const auto lookAgain = [node = wait.get(), look = std::make_shared<decltype(look)>(std::move(look))] {
            if (node->IsRunning()) (*look)(0);  // a covered scene looks again when it is shown
        };
        ListenPlayerDataChange(*wait, {}, lookAgain);
        wait->OnEnter(lookAgain);
        SetFrequenceCall(*wait, 1, lookAgain);  // some records expire without a message
    }
    scene->AddChild(wait);
}
