#include "app/views/base/features.h"

#include "engine/engine.h"

bool HasFeature(const std::string& viewName) { return ViewClass::Find(viewName) != nullptr; }

ViewPtr OpenFeatureWith(const std::string& viewName, ViewArgs args) {
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!scene || !HasFeature(viewName)) return nullptr;
    args.insert(args.begin(), scene->Self());
    return AppStatic->MakeView(viewName, std::move(args));
}

void BindFeature(engine::Widget& button, const std::string& viewName) {
    button.SetVisible(HasFeature(viewName));
    button.OnClick([viewName] { OpenFeature(viewName); });
}
