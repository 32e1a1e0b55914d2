#include "engine/button.h"
#include "engine/text.h"
#include "engine/webpage.h"

namespace {

// Opens a web page, on a button click or immediately when the layout has no button.
class UIWeb final : public ViewBase {
    Maybe<engine::Text> lbAddress{*this, "lbAddress"};
    Maybe<engine::Button> btOpen{*this, "btOpen"};

    void onCreate(CallArgs args) override {  // web address
        lbAddress->SetText(args[0].Text());
        if (!btOpen) return void(engine::OpenWebPage(args[0].Text()));
        btOpen->OnClick([address = args[0].Text()] { engine::OpenWebPage(address); });
    }
};

const ViewClass webView{"activity.uiweb", {.layout = "ui/wed.csb", .popup = true}, Make<UIWeb>};

}  // namespace
