#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/viewstack.h"
#include "engine/button.h"

using namespace engine;

namespace {

// The screen of one soldier type.
class UISoldier final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, btBack{*this, "btBack"};
    Member<Node> nodeMain{*this, "nodeMain"};
    Maybe<Node> imgNoBack{*this, "imgNoBack"};
    ViewPtr m_mainView;

    void onCreate(CallArgs args) override {  // args: the soldier's entry
        btClose->OnClick([] { ViewStack.openBottom(); });
        btBack->SetVisible(ViewStack.size() > 0);
        if (imgNoBack) imgNoBack->SetVisible(ViewStack.size() == 0);
        btBack->OnClick([] { ViewStack.openTop(); });
        m_mainView = AppStatic->createView("soldier.uisoldiermain", args[0], &*nodeMain);
        PutInto(*nodeMain, m_mainView);
    }

    script::Value ScriptGet(std::string_view name) override {
        return name == "m_mainView" ? script::Value(m_mainView) : ViewBase::ScriptGet(name);
    }
};

const ViewClass soldierView{
    "soldier.uisoldier", {.layout = "ui/soldier/solider_single.csb", .autoLayout = true}, Make<UISoldier>};

}  // namespace
