// Creates every view by its name: a new one, one from the pool, or one that is kept across scenes.
#pragma once
#include <map>
#include <set>

#include "packages/mvc/viewbase.h"
#include "packages/mvc/viewpool.h"

class AppBase : public script::Object {
  public:
    AppBase();
    ~AppBase() override;

    // Creates a view, which the caller adds to a parent. Arguments may be numbers, texts, records, nodes,
    // tables and C++ callbacks.
    template <class... T>
    ViewPtr createView(const std::string& viewName, const T&... args) {
        return MakeView(viewName, {ViewArg(args)...});
    }
    // Like createView(), but returns the view as its own class; null if it has another class.
    template <class View, class... T>
    std::shared_ptr<View> createViewAs(const std::string& viewName, const T&... args) {
        return std::dynamic_pointer_cast<View>(MakeView(viewName, {ViewArg(args)...}));
    }
    ViewPtr MakeView(const std::string& viewName, ViewArgs args);

    // Keeps a single view of this name across scenes; `createView` calls its `init` each time.
    void SetConstView(const std::string& viewName) { constNames_.insert(viewName); }
    // Called before a scene ends: removes const views from their parents without cleaning them up.
    void preEnterScene();
    // Called when the language changes: drops all const and pooled views. Views that are still shown are
    // destroyed together with their parent.
    void ClearConstView();

    ::ViewPool ViewPool;

  private:
    struct KeptView {
        ViewPtr view;
        engine::Node* parent = nullptr;  // the parent that has a cleanup callback for this view
    };
    ViewPtr ReuseView(KeptView& kept, const ViewArgs& args);
    void KeepView(const ViewPtr& view, const ViewArgs& args);

    std::set<std::string> constNames_;
    std::map<std::string, KeptView> kept_;
};
