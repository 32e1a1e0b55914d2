#include "app/views/base/modelscreens.h"

#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/models/login/loginmanager.h"
#include "app/models/screens.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/purchase.h"
#include "engine/engine.h"
#include "rules/economy/dropmanager.h"

using engine::TheEngine;

namespace {

// Returns whether the view exists; tells the player if it doesn't. Opening an unknown view would throw an
// error, and errors close the player's connection.
bool CheckFeatureOpen(const std::string& view) {
    if (HasFeature(view)) return true;
    FloatMsg("功能暂未开启", false);
    return false;
}

}  // namespace

void InstallModelScreens() {
    InstallModelInits();
    auto overScene = [](const std::string& view, ScreenHooks::Arguments arguments) -> script::Value {
        if (!TheEngine().RunningScene() || !CheckFeatureOpen(view)) return {};
        return AppStatic->MakeView(view, std::move(arguments));
    };
    Drops();  // must exist before the first connection, to receive rewards that arrive before their replies
    ScreenHooks& screens = Screens();
    screens.floatMsg = [](const std::string& text, bool good) { FloatMsg(text, good); };
    screens.popUp = [overScene](const std::string& view, const ScreenHooks::Arguments& arguments) {
        overScene(view, arguments);
    };
    screens.createView = [](const std::string& view,
                            const ScreenHooks::Arguments& arguments) -> script::Value {
        return AppStatic->MakeView(view, arguments);
    };
    screens.addToScene = [](const std::string& name, const ScreenHooks::Arguments& arguments,
                            int z) -> script::Value {
        engine::Node* scene = TheEngine().RunningScene();
        if (!scene || !HasFeature(name)) return {};
        ViewPtr view = AppStatic->MakeView(name, arguments);
        if (!view->Parent()) scene->AddChild(view, z);
        return view;
    };
    screens.enterScene = [](const std::string& view, const ScreenHooks::Arguments& arguments) {
        if (CheckFeatureOpen(view)) AppStatic->EnterSceneWithArgs(view, arguments);
    };
    screens.confirmPurchase = [](const DropList& drops, const CostList& costs, int64_t bought,
                                 Kept<void()> buy) {
        if (TheEngine().RunningScene()) AlertDropBuy(drops, costs, bought, std::move(buy));
    };
    screens.showHint = [](const std::string& view, const ScreenHooks::Arguments& arguments, base::Vec2 point,
                          bool above, base::Size size) {
        auto hint = std::dynamic_pointer_cast<HintBase>(AppStatic->MakeView(view, arguments));
        if (hint) hint->ShowHint(point, above ? HintSide::Up : HintSide::Auto, size);
    };
    screens.flyReward = [](const Drop& reward, const std::string& fromNode) {
        engine::NodePtr from = SearchUINode(fromNode);
        if (engine::Node* scene = TheEngine().RunningScene(); scene && !from) from = scene->Self();
        if (from) FlyDrop(reward, from->ToWorld({from->GetSize().width / 2, from->GetSize().height / 2}));
    };
    Hooks().scriptError = [](const std::string& text, bool fatal) {
        if (fatal)
            AlertImportant(text, [] { GetManager<LoginManager>().DoReturnToLoginScene(); });
        else
            AlertImportant(text);
    };
    screens.isShown = [](const std::string& view) {
        const ViewPtr shown = FindSceneView(view);
        return shown && !IsClosing(*shown);
    };
}
