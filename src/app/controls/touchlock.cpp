#include "app/controls/touchlock.h"

#include "engine/engine.h"
#include "engine/node.h"

namespace {

struct Lock {
    std::weak_ptr<engine::Node> scene;
    LockScope where;
};
std::map<std::string, Lock> locks;

void ApplyLocks() { engine::TheEngine().touches.SetEnabled(!IsTouchLocked()); }

struct LockedScene {};  // marks scenes that have the handlers below

void ApplyLocksOn(engine::Node& scene) {
    if (scene.Attached<LockedScene>()) return;
    scene.Attach<LockedScene>();
    scene.OnEnter(ApplyLocks);
    scene.OnExit(ApplyLocks);
}

void Add(const std::string& tag, engine::Node* scene, LockScope where) {
    if (!locks.try_emplace(tag, scene ? std::weak_ptr(scene->Self()) : std::weak_ptr<engine::Node>(), where)
             .second)
        return;
    ApplyLocks();
    if (!scene) return;
    ApplyLocksOn(*scene);
    scene->OnCleanup([tag] {
        if (locks.erase(tag)) ApplyLocks();
    });
}

}  // namespace

bool IsTouchLocked() {
    return std::ranges::any_of(locks, [](const auto& entry) {
        const auto scene = entry.second.scene.lock();
        return entry.second.where == LockScope::Everywhere || !scene || scene->IsRunning();
    });
}

void LockTouch(const std::string& tag, bool lock, LockScope where) {
    if (lock)
        Add(tag, engine::TheEngine().RunningScene(), where);
    else if (locks.erase(tag))
        ApplyLocks();
}

void LockSceneTouch(engine::Node& node, const std::string& tag) {
    engine::Node* scene = &node;
    while (scene->Parent()) scene = scene->Parent();
    Add(tag, scene, LockScope::OwnScene);
}
