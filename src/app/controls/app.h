// The application object: the one place from which code reaches views, scenes and models by name.
//
//     AppStatic->PopUpView(AppStatic->createView("hero.uihero", heroId));
//     AppStatic->enterScene("city.uicity");
//     GetManager<HeroManager>().GetHero(id);       // by type; AppStatic->getManager("hero.heromanager") by name
#pragma once
#include "packages/mvc/appbase.h"
#include "rules/managers.h"

class MyApp final : public AppBase {
  public:
    // Starts the frame's services and publishes the one application object as AppStatic. Later calls change nothing.
    static MyApp& Start();

    static constexpr const char* firstScene = "MainScene";
    void run(const std::string& viewName = firstScene) { enterScene(viewName); }
    // The scene may come a moment later. Who needs the new view asks `scenestack`.
    template <class... T>
    void enterScene(const std::string& viewName, const T&... args) {
        EnterWith(viewName, {ViewArg(args)...});
    }
    void EnterWith(const std::string& viewName, ViewArgs args, std::function<void()> between = {},
                   std::function<void()> failed = {});
    // As texts write it: with a parent first (a scene, a view or none) where such views are given one.
    ViewPtr MakeNamedView(const std::string& viewName, ViewArgs args);
    ViewPtr PopUpView(const ViewPtr& view);  // over everything on the running scene
    ManagerBase& getManager(const std::string& name) { return FindManager(name); }

    bool isTxtSharp = false;  // views that are bound from now on draw their texts from larger letters

    const script::Methods* ScriptMethods() const override;
    bool ScriptIsSingle() const override { return true; }

  private:
    MyApp();
};

inline MyApp* AppStatic = nullptr;
