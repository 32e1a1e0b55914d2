#include "app/controls/touchlock.h"

#include "engine/engine.h"
#include "engine/node.h"

namespace {

struct {
    std::set<std::string> tags;
    bool hooked = false;  // a scene's cleanup opens the lock
} state;

void Apply() { engine::TheEngine().touches.SetEnabled(state.tags.empty()); }

}  // namespace

bool IsTouchLocked() { return !state.tags.empty(); }

void LockTouch(const std::string& tag, bool lock) {
    if (!lock) {
        if (state.tags.erase(tag) && state.tags.empty()) Apply();
        return;
    }
    bool first = state.tags.empty();
    if (!state.tags.insert(tag).second || !first) return;
    Apply();
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (state.hooked || !scene) return;
    state.hooked = true;
    scene->OnCleanup([] {
        state.hooked = false;
        if (std::exchange(state.tags, {}).size()) Apply();
    });
}
