// Functions of the game open when their unlocking was shown.
#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/plotmgr.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/records/records.h"

namespace {

const bool asked = [] {
    WasFuncShown() = [](int64_t funcId) { return Guides().IsFuncOpen(funcId); };
    return true;
}();

// Nothing but the view, and no story, may stand on the screen.
bool IsAlone(const std::string& viewName) {
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!scene) return false;
    bool found = false;
    for (const engine::NodePtr& child : scene->Children()) {
        std::string name = child->Name();
        if (name == viewName)
            found = true;
        else if (name == "plot.uiplot" ? Plots().openPlotCount > 0 : !name.empty())
            return false;
    }
    return found;
}

}  // namespace

// What is open when a player's records are first read needs no showing.
std::optional<int64_t> GuideMgr::_onFuncOpenChange() {
    if (!openFuncId_) {
        if (PlayerId() == 0) return {};
        openFuncId_ = OpenFuncs();
        return {};
    }
    for (int64_t id : OpenFuncs())
        if (!IsFuncOpen(id)) return id;
    return {};
}

void GuideMgr::SetFuncOpen(int64_t funcId) {
    if (!openFuncId_) openFuncId_.emplace();
    openFuncId_->insert(funcId);
    DispatchPlayerDataChange(FuncChangeTag);
}

script::Value GuideMgr::TriggerFuncOpen() {
    if (!_onFuncOpenChange()) return {};
    bool isOneWaiting = false;  // for its map: the next may be shown here
    for (int64_t id : OpenFuncs()) {
        if (IsFuncOpen(id)) continue;
        const script::Table tmpl = Config("openfuncs", id);
        if (tmpl && IsAlone(tmpl.Text("viewName")))
            return AppStatic->createView("guide.uiguideopenfunc", id, tmpl);
        isOneWaiting = isOneWaiting || tmpl;
        if (!isOneWaiting) SetFuncOpen(id);
    }
    return {};
}
