// Gives scripts in the data access to scenes and views: the scene stack, its transitions, the way back, the
// view pool, and how long all that takes.
#include "app/controls/app.h"
#include "app/controls/listenerlist.h"
#include "app/controls/scenestack.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/transutil.h"
#include "app/controls/viewstack.h"
#include "packages/mvc/framemonitor.h"

namespace {

using engine::Node;
using script::Args;
using script::Method;
using script::Object;
using script::Value;
using script::Variable;
using Action = Kept<void()>;

template <auto scene>
constexpr script::Member SceneName = Variable<[]() -> Value {
    const std::string& name = scenestack.*scene;
    return name.empty() ? Value() : Value(name);
},
                                              [](const std::string& name) { scenestack.*scene = name; }>;

const ScriptModule scenesModule{
    "scenestack",
    {{"rootScene", SceneName<&SceneStack::rootScene>},
     {"upScene", SceneName<&SceneStack::upScene>},
     {"RegisterRootScene", Method<&SceneStack::RegisterRootScene>},
     {"RegisterUpScene", Method<&SceneStack::RegisterUpScene>},
     {"EnterScene",
      [](Object&, Args args) { return scenestack.EnterScene(args[0].Text(), ListOf(args.From(1))); }},
     {"PopToRoot", Method<&SceneStack::PopToRoot>},
     {"ClearScene", Method<&SceneStack::ClearScene>},
     {"TriggerDelayEnterScene", Method<&SceneStack::TriggerDelayEnterScene>}}};

const ScriptModule transitionsModule{
    "component.transUtil",
    {{"IsTransitionScene", Method<&TransitionUtil::IsTransitionScene>},
     {"TransitionScene",  // uses the transition with which the scene is registered
      [](Object&, Args args) { TransUtil.EnterUnlessInTransition(args[1].Text(), ListOf(args.From(2))); }},
     {"realTransitionScene",
      [](Object&, Args args) {
          TransUtil.realTransitionScene(args[0].IsTrue(), script::Argument<Action>(args, 1), args[2].Text(),
                                        args[3].Text(), ListOf(args.From(4)));
      }},
     {"setInScene", [](Object&, Args args) { TransUtil.setInScene(args[0].Text(), ListOf(args.From(1))); }},
     {"exitOutScene", Method<&TransitionUtil::exitOutScene>},
     {"finish", Method<&TransitionUtil::finish>}}};

void OnViewStack(Kept<void()> listener) { ViewStack.changeListener.push_back(std::move(listener)); }
const ScriptModule viewStackModule{"common.ViewStack",
                                   {{"size", Method<&ViewStackList::size>},
                                    {"changeListener", script::Field<&ListenerList<&OnViewStack>>},
                                    {"pushView", Method<&ViewStackList::pushView>},
                                    {"popView", Method<&ViewStackList::popView>},
                                    {"openTop", Method<&ViewStackList::openTop>},
                                    {"openBottom", Method<&ViewStackList::openBottom>}}};

const ScriptModule poolModule{
    "ViewPool",
    {{"SetViewPoolSize",
      Method<[](const std::string& name, int size) { AppStatic->ViewPool.SetViewPoolSize(name, size); }>},
     {"StartViewPrepare", Method<[] { AppStatic->ViewPool.StartViewPrepare(); }>},
     {"PopView", Method<[](const std::string& name) { return AppStatic->ViewPool.PopView(name); }>},
     {"ClearView", Method<[] { AppStatic->ViewPool.ClearView(); }>}}};

const ScriptModule monitorModule{"GameMoniter",
                                 {{"Init", Method<&FrameMonitor::Init>},
                                  {"IsRunning", Method<&FrameMonitor::IsRunning>},
                                  {"StartFrameOpt", Method<&FrameMonitor::StartFrameOpt>},
                                  {"EndFrameOpt", Method<&FrameMonitor::EndFrameOpt>}}};

}  // namespace
