#include "app/models/guide/funcunlocks.h"

#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/models/guide/guidemgr.h"
#include "base/log.h"
#include "rules/records/cached.h"

namespace {

const bool asked = [] {
    WasFuncShown() = [](int64_t funcId) { return Guides().IsFuncOpen(funcId); };
    return true;
}();

}  // namespace

bool FuncUnlocks::IsOpen(int64_t funcId) const {
    ReadTracker::ReadEvent(GuideMgr::FuncChangeTag);
    return shown_ && shown_->contains(funcId);
}

void FuncUnlocks::Read() {
    if (!PlayerId() || initialSync_.IsOver()) return;
    if (std::optional open = OpenFuncs(); std::exchange(shown_, open) != open)
        DispatchPlayerDataChange(GuideMgr::FuncChangeTag);
}

void FuncUnlocks::SetOpen(int64_t funcId) {
    if (!shown_) shown_.emplace();
    shown_->insert(funcId);
    DispatchPlayerDataChange(GuideMgr::FuncChangeTag);
}

std::optional<int64_t> FuncUnlocks::Next() {
    Read();
    for (int64_t id : OpenFuncs())
        if (shown_ && !IsOpen(id)) return id;
    return std::nullopt;
}

script::Value FuncUnlocks::ShowNext() {
    if (!shown_) return {};
    bool isOneWaiting = false;  // one waits for its own map, so the next may be shown here
    for (int64_t id : OpenFuncs()) {
        if (IsOpen(id)) continue;
        const script::Table tmpl = Config("openfuncs", id);
        if (tmpl && FindSceneView(tmpl.Text("viewName")))
            return AppStatic->createView("guide.uiguideopenfunc", id, tmpl);
        if (tmpl && tmpl.Has("leadsTo") &&
            FindSceneView(tmpl.Text("leadsTo"))) {  // the player is already there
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
