#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/viewstack.h"
#include "engine/widget.h"

using namespace engine;

namespace {

// The hero detail screen: a frame with the back and close buttons around the hero's page.
class UIHero final : public ViewBase {
    Member<Widget> btBack{*this, "btBack"};
    Member<Node> iconNoBack{*this, "iconNoBack"}, nodeMain{*this, "nodeMain"};

    void onCreate(CallArgs args) override {  // args: key of the first hero, function that returns the list
        auto& close = FindPart<Widget>(*getResourceNode(), "btn_cancel");
        Bind("m_btClose", close.Self());
        close.OnClick([] { ViewStack.openBottom(); });
        bool back = ViewStack.size() > 0;
        btBack->SetVisible(back);
        btBack->OnClick([] { ViewStack.openTop(); });
        iconNoBack->SetVisible(!back);
        ViewPtr body = AppStatic->createView("hero.uiheromain", args[0], args[1]);
        PutInto(*nodeMain, body);
        Bind("m_mainView", body);
    }
};

const ViewClass heroView{"hero.uihero", {.layout = "ui/hero/hero.csb", .autoLayout = true}, Make<UIHero>};

}  // namespace
