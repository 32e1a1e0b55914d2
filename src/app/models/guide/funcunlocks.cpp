#include "app/models/guide/funcunlocks.h"

#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/models/guide/guidemgr.h"
#include "base/log.h"
#include "config/tasks.h"
#include "rules/records/cached.h"

namespace {

const bool asked = [] {
    FuncShownCheck() = [](int64_t funcId) { return Guides().IsFuncOpen(funcId); };
    return true;
}();

}  // namespace

bool FuncUnlocks::IsOpen(int64_t funcId) const {
    ReadTracker::TrackEvent(GuideMgr::FuncChangeTag);
    return shown_ && shown_->contains(funcId);
}

void FuncUnlocks::Read() {
    if (!PlayerId() || initialSync_.CheckIfOver()) return;
    if (std::optional open = IdsOfOpenFuncs(); std::exchange(shown_, open) != open)
        DispatchPlayerDataChange(GuideMgr::FuncChangeTag);
}

void FuncUnlocks::SetOpen(int64_t funcId) {
    if (!shown_) shown_.emplace();
    shown_->insert(funcId);
    DispatchPlayerDataChange(GuideMgr::FuncChangeTag);
}

std::optional<int64_t> FuncUnlocks::NextUnlock() {
    Read();
    for (int64_t id : IdsOfOpenFuncs())
        if (shown_ && !IsOpen(id)) return id;
    return std::nullopt;
}

script::Value FuncUnlocks::ShowNextUnlock() {
    if (!shown_) return {};
    bool isOneWaiting = false;  // an earlier function can only be shown on another screen
    for (int64_t id : IdsOfOpenFuncs()) {
        if (IsOpen(id)) continue;
        const auto tmpl = Config<config::unlockedfunction>(id);
        if (tmpl && FindSceneView(tmpl.viewName()))
            return AppStatic->createView("guide.uiguideopenfunc", id, tmpl);
        if (tmpl && tmpl.Has("leadsTo") && FindSceneView(tmpl.leadsTo())) {  // the player is already there
            SetOpen(id);
            continue;
        }
        isOneWaiting = isOneWaiting || tmpl;
        if (isOneWaiting) continue;
        printInfo("can't find openfuncs tmpl %d", id);
        SetOpen(id);
    }
    return {};
}
