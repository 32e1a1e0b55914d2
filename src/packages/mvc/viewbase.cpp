#include "packages/mvc/viewbase.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "base/mismatch.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/scene.h"
#include "engine/timeline.h"
#include "engine/widget.h"
#include "packages/mvc/framemonitor.h"
#include "packages/resource/resource.h"
#include "script/script.h"

using engine::NodePtr;
using engine::TheEngine;

ViewHooks& TheViewHooks() {
    static auto* hooks = new ViewHooks;
    return *hooks;
}

ViewBase::ViewBase() {
    SetRoot(*this);
    SetAnchor({0, 0});
    SetCascadeOpacity(true);
}

void ViewBase::Construct(const ViewClass& viewClass, ViewArgs args) {
    class_ = &viewClass;
    viewName_ = viewClass.name;
    if (viewClass.resources.empty())
        Build(args);
    else
        LoadResources(std::move(args));
}

void ViewBase::LoadResources(ViewArgs args) {
    std::vector<std::string> names;
    for (const ViewResource& item : class_->resources) {
        RES.config.createCustomItem(item.name, item.type, item.url, item.textures, item.atlas);
        names.push_back(item.name);
    }
    if (class_->loadDirect) {
        for (const std::string& name : names) RES.loadRes(name);
        return Build(args);
    }
    std::string group = viewName_ + "_ResGroup";
    RES.config.createGroup(group, names, true);
    OnCleanup([group] { RES.unloadRes(group); });
    // The view isn't built if it was cleaned up while its resources were loading.
    RES.loadGroup(group,
                  [self = Self<ViewBase>(), life = LifeToken(), args = std::move(args)](const std::string&) {
                      if (!life.expired()) self->Build(args);
                  });
}

void ViewBase::Build(const ViewArgs& args) {
    TimedOperation operation(GameMoniter.IsRunning() ? base::Format("view[%s]create", viewName_)
                                                     : std::string());
    double start = base::TheClock().ProcessorTime();
    if (!class_->layout.empty()) createResourceNode(class_->layout);
    double loaded = base::TheClock().ProcessorTime();
    if (class_->autoLayout && resourceNode_) {
        resourceNode_->SetAnchor({0, 0});
        FitScreen();
        screen_ = TheEngine().OnScreenChange([this] { FitScreen(); });
        if (TheViewHooks().closeTooltip) TheViewHooks().closeTooltip();
    }
    if (resourceNode_) BindLayout();
    built_ = true;
    onCreate(CallArgs(args.data(), args.size(), viewName_));
    if (class_->popup && TheViewHooks().openPopup) TheViewHooks().openPopup(*this);
    for (auto& function : std::exchange(afterCreate_, {})) function();
    if (const auto* fields = Attached<engine::ScriptFields>();
        fields && fields->own)  // listeners added by scripts
        for (const script::Entry& entry : fields->own.Sub("afterCreateListener").Entries())
            entry.value.AsFunction().TryCall();
    double end = base::TheClock().ProcessorTime();
    printInfo("create view %s useTime %f/%f total %f", viewName_, loaded - start, end - loaded, end - start);
}

void ViewBase::FitScreen() {
    if (!resourceNode_) return;
    resourceNode_->Attach<engine::SafeEdges>().inset = engine::TheDevice().cutout;
    const auto arrange = [this] {
        resourceNode_->SetSize(TheEngine().VisibleSize());
        resourceNode_->ApplyPlacements();
    };
    engine::Timeline::Of(*resourceNode_).Rearrange(arrange);
}

void ViewBase::BindLayout() {
    if (TheViewHooks().bind) TheViewHooks().bind(*this);
    AddStandIns();
}

void ViewBase::createResourceNode(const std::string& layout) {
    auto fail = [&](const char* why) {
        throw base::Mismatch("ViewBase:createResourceNode() - load resouce node from file \"%s\" failed%s",
                             layout, why);
    };
    if (!base::TheFiles().Exists(layout)) fail(" file not exist");
    const double start = base::TheClock().ProcessorTime();
    const NodePtr made = TheViewHooks().loadLayout ? TheViewHooks().loadLayout(layout) : nullptr;
    printInfo("load resnode %s use %f", layout, base::TheClock().ProcessorTime() - start);
    if (!made) fail("");
    if (resourceNode_) resourceNode_->RemoveFromParent();
    resourceNode_ = made;
    AddChild(resourceNode_);
}

script::Value ViewBase::ScriptGet(std::string_view name) {
    script::Value member = Node::ScriptGet(name);
    return member.IsNil() && TheViewHooks().function ? TheViewHooks().function(name) : member;
}

// `binding` has an entry for each node name: the view's field that gets the node,
// and the methods called by taps.
static void BindResources(ViewBase& view, const script::Table& binding) {
    if (!view.getResourceNode())
        throw base::Mismatch("ViewBase:createResourceBinding() - not load resource node");
    for (const script::Entry& entry : binding.Entries()) {
        const script::Table wanted = entry.value.ReadTable();
        const NodePtr node = view.getResourceNode()->Find(entry.key.Text());
        if (wanted.Has("varname")) {
            if (!node) throw base::Mismatch("node %s not exists!", entry.key.Text());
            view.ScriptSet(wanted.Text("varname"), node);
        }
        auto* widget = dynamic_cast<engine::Widget*>(node.get());
        if (!widget || !wanted.Sub("events")) continue;
        for (const script::Table& event : wanted.Sub("events").Rows())
            if (event.Text("event") == "touch")
                widget->OnClick([&view, method = event.Text("method")] {
                    const script::Value self = view.Self();
                    view.ScriptCall(method, {&self, 1});
                });
    }
}

const script::Methods* ViewBase::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {{"getApp", Method<[] { return script::GetGlobal("AppStatic"); }>},
         {"app_", Field<[] { return script::GetGlobal("AppStatic"); }>},
         {"name_", Field<&ViewBase::viewName_>},
         {"resourceNode_", Field<&ViewBase::resourceNode_>},
         {"createResourceBinding",
          [](Object& view, script::Args a) {
              BindResources(dynamic_cast<ViewBase&>(view), a[0].ReadTable());
          }},
         {"getResourceNode",
          [](Object& view, script::Args) {
              return script::Value(dynamic_cast<ViewBase&>(view).resourceNode_);
          }},
         {"createResourceNode", Method<&ViewBase::createResourceNode>},
         {"showWithScene",
          [](Object& view, script::Args) {
              dynamic_cast<ViewBase&>(view).showWithScene();
              return script::Value(view.shared_from_this());
          }}},
        Node::ScriptMethods()};
    return &methods;
}

void ViewBase::showWithScene() {
    SetVisible(true);
    auto scene = engine::New<engine::Scene>(viewName_);
    scene->AddChild(Self());
    TheEngine().RunScene(scene);
}
