// Callbacks for a recorder of screens; unset if nothing is recorded.
#pragma once
#include <functional>
#include <string>

#include "packages/mvc/viewargs.h"

class ViewBase;

struct FlowHooks {
    std::function<void(ViewBase& view, const ViewArgs& args)> created;
    std::function<void(const std::string& viewName, const ViewArgs& args)> sceneEntered;
    std::function<void()> poppedToRoot;
};
inline FlowHooks& TheFlowHooks() {
    static FlowHooks hooks;
    return hooks;
}
