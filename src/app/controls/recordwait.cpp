#include "app/controls/recordwait.h"

#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/controls/waitingutil.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "native/network.h"
#include "rules/records/playerdatamgr.h"

using engine::TheEngine;

namespace {

constexpr double patience = 5;

// Until the node goes, with the wait or with its scene.
engine::NodePtr LockPlayer() {
    static int waits = 0;
    const std::string tag = "records " + std::to_string(++waits);
    const auto lock = engine::New<engine::Node>();
    StartWait(tag);
    HoldScreen(*lock);
    lock->OnCleanup([tag] { StopWait(tag); });
    TheEngine().RunningScene()->AddChild(lock);
    return lock;
}

struct WaitingPlayer {
    std::function<bool()> haveCome;
    std::function<void()> then;
    std::weak_ptr<engine::Node> lock;
    base::Scheduler::Id timer = 0;
    double waited = 0;

    // What he waited for doesn't open over the scene to which he is led meanwhile, the login for instance. What he has left he
    // doesn't know there either.
    void Look(double elapsed) {
        const engine::NodePtr node = lock.lock();
        const bool isHere = node && node->Parent() == TheEngine().RunningScene();
        const bool isConnected = NetWork::getInstance()->GetStatus() == NetWork::Status::Connected;
        const bool goesOn =
            (isHere || (!then && isConnected)) && !haveCome() && (waited += elapsed) < patience;
        if (goesOn && isHere) return;
        const auto call = isHere ? std::exchange(then, nullptr) : nullptr;
        if (goesOn)
            lock = LockPlayer();
        else
            TheEngine().scheduler.Cancel(timer);
        if (node) node->RemoveFromParent();
        if (call) call();
    }
};

}  // namespace

std::function<bool()> ComeSinceNow(const char* tag) {
    const auto lastChange = [tag] { return GetManager<PlayerDataMgr>().ChangedAt(tag); };
    return [lastChange, before = lastChange(), end = 0.0]() mutable {
        const double now = base::TheClock().Monotonic();
        if (end == 0) end = now + 1;
        return lastChange() != before || now > end;
    };
}

void AwaitRecords(std::function<bool()> haveCome, std::function<void()> then, Meanwhile meanwhile) {
    engine::Node* scene = TheEngine().RunningScene();
    if (!scene || haveCome()) return then ? then() : void();
    if (meanwhile == Meanwhile::PlayerWaits) {
        const auto wait = std::make_shared<WaitingPlayer>(std::move(haveCome), std::move(then), LockPlayer());
        wait->timer = TheEngine().scheduler.Every(0, [wait](double elapsed) { wait->Look(elapsed); });
        return;
    }
    const auto wait = engine::New<engine::Node>();
    const auto lookAgain = [node = wait.get(), then = std::move(then),
                            haveCome = std::make_shared<std::function<bool()>>(std::move(haveCome))] {
        if (!node->IsRunning() || !(*haveCome)()) return;  // else once he has closed what he has opened
        const auto call = then;
        node->RemoveFromParent();
        if (call) call();
    };
    ListenPlayerDataChange(*wait, {}, lookAgain);
    wait->OnEnter(lookAgain);
    SetFrequenceCall(*wait, 1, lookAgain);  // some records end by their time
    scene->AddChild(wait);
}
