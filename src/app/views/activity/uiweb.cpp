#include "engine/button.h"
#include "engine/text.h"
#include "engine/webpage.h"

namespace {

// Leads to a web page: by a button, or at once where the layout has none.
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
