#include "app/controls/component/secondaryview.h"
#include "engine/button.h"
#include "engine/text.h"
#include "engine/webpage.h"

namespace {

// Leads to a web page.
class UIWeb final : public ViewBase {
    Member<engine::Text> lbAddress{*this, "lbAddress"};
    Member<engine::Button> btOpen{*this, "btOpen"};

    void onCreate(CallArgs args) override {  // parent, web address
        lbAddress->SetText(args[1].Text());
        btOpen->OnClick([address = args[1].Text()] { engine::OpenWebPage(address); });
        OpenSecondaryView(args[0].Need<engine::Node>(), *this);
    }
};

const ViewClass view{"activity.uiweb", {.layout = "ui/wed.csb"}, Make<UIWeb>};

}  // namespace
