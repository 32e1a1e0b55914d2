#include "app/controls/app.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/debugtime.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/languages.h"
#include "app/controls/localconfig.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/servertimer.h"
#include "app/controls/specialinits.h"
#include "app/controls/transutil.h"
#include "app/controls/viewstack.h"
#include "app/controls/waitingutil.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/applifecycle.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/session.h"
#include "native/network.h"
#include "packages/resource/resource.h"
#include "rules/clock/synctimer.h"
#include "rules/records/notifydispatch.h"
#include "rules/tables/localization.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"
#include "script/script.h"

namespace {

// Gives scripts a function with this name, which takes a format and its values, and prints the text.
void AddScriptPrinter(const char* name, std::function<void(const std::string& text)> print) {
    script::SetGlobal(name, script::Function::Native([print = std::move(print)](script::Args args) {
                          const script::Function format = script::GetGlobal("string")["format"].AsFunction();
                          print(format.Call(args).Text());
                          return script::Results();
                      }));
}

}  // namespace

MyApp& MyApp::Start() {
    static auto* app = new std::shared_ptr<MyApp>(new MyApp);
    script::SetGlobal("AppStatic", *app);
    for (const std::string path :
         {"RES", "RES.ResConfig", "RES.ResLoader", "ViewResLoader", "scenestack", "TqrNetMsg", "DevPrint",
          "DevConsole", "common.BaseUtil", "common.BaseQueue", "Treasure", "magicnumber"})
        script::SetGlobal(path.substr(path.rfind('.') + 1), ScriptModule::Find(path));
    for (const std::string& view : ScriptModule::Views()) script::SetGlobal(view, ScriptModule::Find(view));
    AddScriptPrinter("printInfo", base::Print);
    AddScriptPrinter("printError",
                     [](const std::string& text) { base::ReportError(text, base::Harm::Fatal); });
    AddScriptPrinter("printErrorWithoutThrow",
                     [](const std::string& text) { base::ReportError(text, base::Harm::Some); });
    return *AppStatic;
}

MyApp::MyApp() {
    AppStatic = this;
    if (Setting("DEBUG").Int() > 1)
        printInfo("AppBase configs defaultSceneName %s modelsRoot app.models viewsRoot app.views",
                  firstScene);
    Serialize.stringConvertFunc = [](const std::string& text) { return localization.GetDescChnOnly(text); };
    InstallViewBinding();
    InstallSpecialInits();
    InstallWaiting();
    InstallHastyTaps();
    StartMusicLoop();
    TheViewHooks().openPopup = OpenDeclaredPopup;
    TheViewHooks().closeTooltip = HintBase::CloseHint;
    DefaultLanguage();
    MsgDelegate.AddDefaultHandler();
    NotifyDispatch.Init();
    localization.InitLanguage();
    SyncTimer.Init();
    SyncTimer.ask = [] { TellServer(request::Base_TimeSync{}); };
    MsgDelegate.AddMsgHandle(
        [](const push::Base_TimeSync& now) { SyncTimer.ApplyServerTime(now.time, now.zone); });
    static const auto leaving =
        engine::TheAppLifecycle().OnLeave([] { NetWork::getInstance()->SetAway(true); });
    static const auto returning = engine::TheAppLifecycle().OnReturn([](double seconds) {
        NetWork::getInstance()->SetAway(false);
        SyncTimer.AdvanceBy(seconds);
        AdvanceTimers(seconds);
    });
    for (const char* name : {"worldmap.ui.uimain", "city.uicitymainui", "city.uicitymainuicurrency"})
        SetConstView(name);
    for (auto [name, size] :
         {std::pair{"base.view.uiupscenebg", 1}, {"hero.uiherohead", 10}, {"team.uiteamsoldier", 6}})
        if (const ViewClass* view = ViewClass::Find(name); view && base::TheFiles().Exists(view->layout))
            ViewPool.SetViewPoolSize(name, size);
}

void MyApp::EnterSceneWithArgs(const std::string& viewName, ViewArgs args, Kept<void()> between,
                               Kept<void()> failed) {
    scenestack.EnterWhenLoaded(viewName, std::move(args), std::move(between), std::move(failed));
}

ViewPtr MyApp::MakeNamedView(const std::string& viewName, ViewArgs args) {
    const ViewClass* view = ViewClass::Find(viewName);
    if (view && view->parentFirst && !args.empty() && (args[0].IsLeftOut() || args[0].As<engine::Node>()))
        args.erase(args.begin());
    return MakeView(viewName, std::move(args));
}

ViewPtr MyApp::PopUpView(const ViewPtr& view) {
    engine::TheEngine().RunningScene()->AddChild(view, 9999);
    return view;
}

const script::Methods* MyApp::ScriptMethods() const {
    using script::Args;
    using script::Field;
    using script::Method;
    using script::Object;
    static constexpr auto rest = [](Args args, size_t from) {
        Args behind = args.From(from);
        return ViewArgs(behind.begin(), behind.end());
    };
    static const script::Methods methods{
        {"common", Field<[] { return ScriptModule::Find("common"); }>},
        {"component", Field<[] { return ScriptModule::Find("component"); }>},
        {"message", Field<[] { return ScriptModule::Find("message"); }>},
        {"ViewPool", Field<[] { return ScriptModule::Find("ViewPool"); }>},
        {"GameMoniter", Field<[] { return ScriptModule::Find("GameMoniter"); }>},
        {"isTxtSharp", script::Variable<&MyApp::isTxtSharp>},
        {"getManager", Method<[](const std::string& name) { return FindManager(name).shared_from_this(); }>},
        {"createView", [](Object&, Args a) { return AppStatic->MakeNamedView(a[0].Text(), rest(a, 1)); }},
        // Scripts leave three arguments empty between the name and the view's own arguments.
        {"enterScene", [](Object&, Args a) { return scenestack.EnterScene(a[0].Text(), rest(a, 4)); }},
        {"run", Method<[](std::optional<std::string> view) { AppStatic->run(view.value_or("MainScene")); }>},
        {"PopUpView", Method<&MyApp::PopUpView>},
        {"ClearConstView", Method<&MyApp::ClearConstView>},
        {"debugTime", Method<&DebugTime>},
        {"printDebugTime", Method<&PrintDebugTime>},
        {"preEnterScene", Method<&MyApp::preEnterScene>},
    };
    return &methods;
}
