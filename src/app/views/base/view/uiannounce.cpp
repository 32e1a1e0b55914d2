#include "app/controls/alertlayout.h"
#include "engine/engine.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

class UIAnnounce final : public ViewBase {
    Member<RichText> lbDesc{*this, "lbDesc"};
    Member<Node> lyBg{*this, "lyBg"};

    void onCreate(CallArgs args) override {  // text
        float former = lbDesc->Box().height;
        ShowInMiddle(*lbDesc, args[0].Text());
        Size panel = lyBg->GetSize();
        lyBg->SetSize({panel.width, panel.height + lbDesc->Box().height - former});
        Size screen = TheEngine().VisibleSize();
        SetPosition(screen.width / 2, screen.height / 2);
        TheEngine().RunningScene()->AddChild(Self(), 3);
    }
};

const ViewClass announceView{
    "base.view.uiannounce", {.layout = "ui/clogin_up.csb", .parentFirst = true}, Make<UIAnnounce>};

}  // namespace
