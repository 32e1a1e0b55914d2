#include "packages/mvc/viewbase.h"

namespace {

// A view without logic for any layout file, used for list cells and parts of other layouts.
class UIEmptyView final : public ViewBase {
    std::string csbName;

    void onCreate(CallArgs args) override {
        if (args[0].IsNil()) return;
        csbName = args[0].Text();
        createResourceNode(csbName);
        BindLayout();
    }
    script::Value ScriptGet(std::string_view name) override {
        return name == "csbName" ? script::Value(csbName) : ViewBase::ScriptGet(name);
    }
};

const ViewClass emptyView{"base.view.uiemptyview", {}, Make<UIEmptyView>};

}  // namespace
