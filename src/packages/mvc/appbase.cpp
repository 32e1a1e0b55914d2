#include "packages/mvc/appbase.h"

#include "packages/mvc/flowhooks.h"

#include "base/log.h"
#include "base/mismatch.h"
#include "engine/engine.h"

AppBase::AppBase() : ViewPool([this](const std::string& viewName) { MakeView(viewName, {}); }) {}
AppBase::~AppBase() = default;

ViewPtr AppBase::MakeView(const std::string& viewName, ViewArgs args) {
    while (!args.empty() && args.back().IsNil()) args.pop_back();
    if (auto kept = kept_.find(viewName); kept != kept_.end()) return ReuseView(kept->second, args);
    const ViewClass* viewClass = ViewClass::Find(viewName);
    if (!viewClass)
        throw base::Mismatch("AppBase:createView() - not found view \"%s\" in search paths \"app.views\"",
                             viewName);
    if (ViewPtr view = ViewPool.PopView(viewName)) return view;
    ViewPtr view = viewClass->make();
    view->Construct(*viewClass, args);
    if (constNames_.contains(viewName)) KeepView(view, args);
    ViewPool.InitView(view);
    if (TheFlowHooks().created) TheFlowHooks().created(*view, args);
    return view;
}

ViewPtr AppBase::ReuseView(KeptView& kept, const ViewArgs& args) {
    ViewPtr view = kept.view;
    kept.parent = nullptr;
    view->RemoveFromParent(false);
    view->init(CallArgs(args.data(), args.size(), view->getName()));
    return view;
}

void AppBase::KeepView(const ViewPtr& view, const ViewArgs& args) {
    printInfo("create const view %s", view->getName());
    kept_[view->getName()].view = view;
    view->OnCleanup([this, name = view->getName(), own = view.get()] {
        auto kept = kept_.find(name);
        if (kept == kept_.end() || kept->second.view.get() != own) return;
        // The view is being cleaned up and must live until the frame ends.
        engine::TheEngine().KeepAliveForFrame(kept->second.view);
        kept_.erase(kept);
    });
    view->init(CallArgs(args.data(), args.size(), view->getName()));
}

void AppBase::preEnterScene() {
    for (auto& [name, kept] : kept_) {
        if (!kept.view->Parent() || kept.parent) continue;
        kept.parent = kept.view->Parent();
        kept.parent->OnCleanup([this, name = name, parent = kept.parent, own = kept.view.get()] {
            auto found = kept_.find(name);
            if (found == kept_.end() || found->second.view.get() != own || own->Parent() != parent) return;
            found->second.parent = nullptr;
            own->RemoveFromParent(false);
        });
    }
}

void AppBase::ClearConstView() {
    for (auto& [name, kept] : std::exchange(kept_, {}))
        if (!kept.view->Parent()) kept.view->Cleanup();
    ViewPool.ClearView();
}
