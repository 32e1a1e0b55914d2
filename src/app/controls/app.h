// The application object: the one place from which code reaches views, scenes and models by name.
//
//     AppStatic->PopUpView(AppStatic->createView("hero.uihero", heroId));
//     AppStatic->enterScene("city.uicity");
//     GetManager<HeroManager>().GetHeroTemplate(id);  // by type
//     AppStatic->getManager("hero.heromanager");      // by name
#pragma once
#include "packages/mvc/appbase.h"
#include "rules/managers.h"

class MyApp final : public AppBase {
  public:
    // Starts the application's services and publishes the one application object as AppStatic. Later calls
    // change nothing.
    static MyApp& Start();

    static constexpr const char* firstScene = "MainScene";
    void run(const std::string& viewName = firstScene) { enterScene(viewName); }
    // Enters a scene, possibly a moment later. To get the new view, use `scenestack`.
    template <class... T>
    void enterScene(const std::string& viewName, const T&... args) {
        EnterSceneWithArgs(viewName, {ViewArg(args)...});
    }
    void EnterSceneWithArgs(const std::string& viewName, ViewArgs args, Kept<void()> between = {},
                            Kept<void()> failed = {});
    // Creates a view for a script. Scripts pass a parent (a scene, a view or nil) as the first argument of
    // some views. This parent is dropped, because the views don't need it.
    ViewPtr MakeNamedView(const std::string& viewName, ViewArgs args);
    ViewPtr PopUpView(const ViewPtr& view);  // shows the view over everything on the running scene
    ManagerBase& getManager(const std::string& name) { return FindManager(name); }

    // True: views that are bound from now on draw sharper texts, with a larger font at the same size on the
    // screen.
    bool isTxtSharp = false;

    const script::Methods* ScriptMethods() const override;
    bool IsScriptSingleton() const override { return true; }

  private:
    MyApp();
};

inline MyApp* AppStatic = nullptr;
