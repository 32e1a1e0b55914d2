// The base class of all views: a node with the layout that its descriptor names,
// built once and shown many times.
#pragma once
#include "engine/node.h"
#include "packages/mvc/scope.h"
#include "packages/mvc/viewargs.h"
#include "packages/mvc/viewclass.h"

class ViewBase : public engine::Node, public Scope {
  public:
    ViewBase();

    // The name under which the view was created, not the node's own name.
    std::string Name() const override { return viewName_; }
    const std::string& getName() const { return viewName_; }
    const ViewClass& GetClass() const { return *class_; }
    engine::Node* getResourceNode() const { return resourceNode_.get(); }
    // False while the view waits for its resources: it has no layout yet.
    bool IsBuilt() const { return built_; }
    // The music file of the scene that shows this view; empty keeps the current music.
    virtual std::string Music() const { return class_->music; }

    // Replaces the current layout.
    void createResourceNode(const std::string& layout);
    // Puts the view into a new scene with the view's name and runs that scene.
    void showWithScene();
    // Runs the function when the view's onCreate is done.
    void AfterCreate(std::function<void()> function) { afterCreate_.push_back(std::move(function)); }
    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;

  protected:
    // Builds the view. Its members are already bound. If this throws, the view isn't created.
    virtual void onCreate(CallArgs) {}
    // Binds the layout's nodes to the view's members. Only needed if the descriptor has no layout and
    // onCreate loads one with createResourceNode(file).
    void BindLayout();
    // For a view that is kept across scenes: called each time it is requested.
    virtual void init(CallArgs) {}
    // Prepares a pooled view for its next use. It must add the view's listeners again, since the cleanup by
    // the previous parent has removed them, and undo the changes by the last user (visibility, opacity,
    // grey).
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
    std::shared_ptr<void> screen_;  // listens for changes of the screen's size
    std::vector<std::function<void()>> afterCreate_;
    bool built_ = false;
};

// Functions that views need from higher layers. The application sets them.
struct ViewHooks {
    std::function<engine::NodePtr(const std::string& file)> loadLayout;
    std::function<std::vector<std::string>(const std::string& file)> layoutTextures;  // as resource tags
    // Binds the layout's "#" names and applies the other settings in node names.
    std::function<void(ViewBase& view)> bind;
    std::function<void(ViewBase& view)> openPopup;
    std::function<void()> closeTooltip;
    // Returns a function that every view offers to scripts.
    std::function<script::Value(std::string_view name)> function;
};
ViewHooks& TheViewHooks();
