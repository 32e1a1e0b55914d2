#include "app/controls/app.h"
#include "app/controls/common/viewstack.h"
#include "engine/button.h"

using namespace engine;

namespace {

// The screen of one soldier type.
class UISoldier final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, btBack{*this, "btBack"};
    Member<Node> nodeMain{*this, "nodeMain"};

    void onCreate(CallArgs args) override {  // the soldier's entry
        btClose->OnClick([] { ViewStack.openBottom(); });
        btBack->SetVisible(ViewStack.size() > 0);
        btBack->OnClick([] { ViewStack.openTop(); });
        nodeMain->AddChild(AppStatic->createView("soldier.uisoldiermain", args[0], &*nodeMain));
    }
};

const ViewClass view{"soldier.uisoldier", {.layout = "ui/soldier/solider_single.csb", .autoLayout = true}, Make<UISoldier>};

}  // namespace
