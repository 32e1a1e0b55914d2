#include "app/views/base/features.h"

#include "base/log.h"
#include "engine/engine.h"

bool HasFeature(const std::string& viewName) {
    if (ViewClass::Find(viewName)) return true;
    printErrorWithoutThrow("no view is called %s", viewName);
    return false;
}

ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args) {
    if (!engine::TheEngine().RunningScene() || !HasFeature(viewName)) return nullptr;
    return AppStatic->MakeView(viewName, std::move(args));
}

void OpenHintWith(const engine::Node& node, HintSide side, const std::string& viewName, ViewArgs args) {
    if (!HasFeature(viewName)) return;
    auto hint = std::dynamic_pointer_cast<HintBase>(AppStatic->MakeView(viewName, std::move(args)));
    if (!hint) return;
    engine::Size size = node.GetSize();
    engine::Vec2 edge{size.width / 2, size.height / 2};
    if (side == HintSide::Up) edge.y = size.height;
    if (side == HintSide::Down) edge.y = 0;
    if (side == HintSide::Left) edge.x = 0;
    if (side == HintSide::Right) edge.x = size.width;
    hint->ShowHint(node.ToWorld(edge), side);
}

void BindFeature(engine::Widget& button, const std::string& viewName) {
    button.OnClick([viewName] { OpenFeature(viewName); });
}
