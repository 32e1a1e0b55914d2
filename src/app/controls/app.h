// The application object: the one place from which code reaches views, scenes and models by name.
//
//     AppStatic->PopUpView(AppStatic->createView("hero.uihero", heroId));
//     AppStatic->enterScene("city.uicity");
//     GetManager<HeroManager>().GetHero(id);       // by type; AppStatic->getManager("hero.heromanager") by name
#pragma once
#include <vector>

#include "packages/mvc/appbase.h"
#include "rules/managers.h"

class EventRegistry;
class Localization;
class MessageDelegate;
class NotificationBus;
class SceneStack;
class Serializer;
class ServerClock;
class SettingsFile;
class TransitionUtil;
class ViewStackList;

class MyApp final : public AppBase {
  public:
    // Starts the frame's services and publishes the one application object as AppStatic. Later calls change nothing.
    static MyApp& Start();

    void run(const std::string& viewName = "MainScene") { enterScene(viewName); }
    // The new view, or null when the change goes through a door or waits for another change.
    template <class... T>
    ViewPtr enterScene(const std::string& viewName, const T&... args) {
        return EnterWith(viewName, {ViewArg(args)...});
    }
    ViewPtr EnterWith(const std::string& viewName, ViewArgs args, std::function<void()> between = {});
    ViewPtr PopUpView(const ViewPtr& view);  // over everything on the running scene
    ManagerBase& getManager(const std::string& name) { return FindManager(name); }

    // The services, which code also reaches by their own global names.
    struct {
        MessageDelegate& MsgDelegate;
    } message;
    struct {
        NotificationBus& NotifyDispatch;
        Localization& localization;
        Serializer& Serialize;
        ViewStackList& ViewStack;
        ServerClock& SyncTimer;
        SettingsFile& LocalConfig;
        EventRegistry& EventHandler;
    } common;
    struct {
        TransitionUtil& transUtil;
    } component;

    // Marks for measuring the start.
    void debugTime(const std::string& mark);
    void printDebugTime() const;

    const script::Methods* ScriptMethods() const override;

  private:
    MyApp();
    std::vector<std::pair<std::string, double>> marks_;
};

inline MyApp* AppStatic = nullptr;
