// Creates every view by its name: a new one, one from the pool, or the one that lives across scenes.
#pragma once
#include <map>
#include <set>

#include "packages/mvc/viewbase.h"
#include "packages/mvc/viewpool.h"

class AppBase : public script::Object {
  public:
    AppBase();
    ~AppBase() override;

    // The caller gives the view a place. Arguments: numbers, texts, records, nodes, tables, C++ callbacks.
    template <class... T>
    ViewPtr createView(const std::string& viewName, const T&... args) {
        return MakeView(viewName, {ViewArg(args)...});
    }
    // The same as its own class, for callers that know it.
    template <class View, class... T>
    std::shared_ptr<View> createViewAs(const std::string& viewName, const T&... args) {
        return std::dynamic_pointer_cast<View>(MakeView(viewName, {ViewArg(args)...}));
    }
    ViewPtr MakeView(const std::string& viewName, ViewArgs args);

    // The one view of this name lives from scene to scene; `createView` calls its `init` each time.
    void SetConstView(const std::string& viewName) { constNames_.insert(viewName); }
    // Before a scene ends: const views leave their parents without being cleaned up.
    void preEnterScene();
    // Drops all const and pooled views: the language changes. Those still shown end with their parent.
    void ClearConstView();

    ::ViewPool ViewPool;

  private:
    struct Kept {
        ViewPtr view;
        engine::Node* parent = nullptr;  // whose cleanup is hooked
    };
    ViewPtr Again(Kept& kept, const ViewArgs& args);
    void Keep(const ViewPtr& view, const ViewArgs& args);

    std::set<std::string> constNames_;
    std::map<std::string, Kept> kept_;
};
