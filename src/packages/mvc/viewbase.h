// The base of every view: a node with the layout that its descriptor names, built once and shown many times.
#pragma once
#include "engine/node.h"
#include "packages/mvc/scope.h"
#include "packages/mvc/viewargs.h"
#include "packages/mvc/viewclass.h"

class ViewBase : public engine::Node, public Scope {
  public:
    ViewBase();

    // The name under which the view was created, in place of the node's own.
    std::string Name() const override { return viewName_; }
    const std::string& getName() const { return viewName_; }
    const ViewClass& GetClass() const { return *class_; }
    engine::Node* getResourceNode() const { return resourceNode_.get(); }
    // False while the view waits for its resources: it has no layout yet.
    bool IsBuilt() const { return built_; }
    // The music file of the scene that shows this view; empty leaves what plays.
    virtual std::string Music() const { return class_->music; }

    // Puts this layout in the place of the present one.
    void createResourceNode(const std::string& layout);
    // Makes a scene of its own, named by the view, and puts it in the running one's place.
    void showWithScene();
    // Runs once the view's onCreate is done.
    void AfterCreate(std::function<void()> function) { afterCreate_.push_back(std::move(function)); }
    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;

  protected:
    // Builds the view; its members are bound by then. An error leaves no view.
    virtual void onCreate(CallArgs) {}
    // A view that names no layout may load one in onCreate: createResourceNode(file), then this.
    void BindLayout();
    // Of a view that lives across scenes: each time it is handed out.
    virtual void init(CallArgs) {}
    // Of a pooled view that is handed out again. Its former parent cleaned it up: listeners must be set again, and what
    // the last user changed (visibility, opacity, grey) set back.
    virtual void reCreate() {}

  private:
    friend class AppBase;
    friend class ViewPool;
    void Construct(const ViewClass& viewClass, ViewArgs args);
    void Build(const ViewArgs& args);
    void LoadResources(ViewArgs args);
    void FitScreen();

    const ViewClass* class_ = nullptr;
    std::string viewName_;
    engine::NodePtr resourceNode_;
    std::shared_ptr<void> screen_;  // hears of its changes
    std::vector<std::function<void()>> afterCreate_;
    bool built_ = false;
};

// What views need of layers that stand above them; the application fills it in.
struct ViewHooks {
    std::function<engine::NodePtr(const std::string& file)> loadLayout;
    std::function<std::vector<std::string>(const std::string& file)> layoutTextures;  // as resource tags
    std::function<void(ViewBase& view)> bind;  // the layout's "#" names and what else they say
    std::function<void(ViewBase& view)> openPopup;
    std::function<void()> closeTooltip;
    std::function<script::Value(std::string_view name)> function;  // what every view offers to data texts
};
ViewHooks& TheViewHooks();
