#include "app/views/base/features.h"

#include "base/log.h"
#include "engine/engine.h"

bool HasFeature(const std::string& viewName) {
    if (ViewClass::Find(viewName)) return true;
    printMismatch("there is no view %s", viewName);
    return false;
}

ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args) {
    if (!engine::TheEngine().RunningScene() || !HasFeature(viewName)) return nullptr;
    return AppStatic->MakeView(viewName, std::move(args));
}

void OpenHintWith(const engine::Node& node, HintSide side, const std::string& viewName, ViewArgs args) {
    if (!HasFeature(viewName)) return;
    auto hint = std::dynamic_pointer_cast<HintBase>(AppStatic->MakeView(viewName, std::move(args)));
    if (hint) hint->ShowBeside(node, side);
}

void BindFeature(engine::Widget& button, const std::string& viewName) {
    button.OnClick([viewName] { OpenFeature(viewName); });
}
