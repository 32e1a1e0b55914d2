#include "engine/text.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// One line of a float message; its layout's animation says when it is done.
class UIBaseFloatMsg final : public ViewBase {
    Member<Text> floatText{*this, "floatText"};

    void onCreate(CallArgs args) override {  // text, {r, g, b} or nothing, a function for its end
        floatText->SetText(args[0].Text());
        if (script::Table color = args[1].AsTable()) {
            auto part = [&](int index) { return static_cast<uint8_t>(color.Int(index)); };
            floatText->SetTextColor({part(1), part(2), part(3)});
        }
        const auto ended = [ended = args[2].AsFunction()] { ended(); };
        Timeline::Of(*getResourceNode()).PlayWith("show", {{"", ended}});
    }
};

const ViewClass baseFloatMsgView{
    "base.view.uibasefloatmsg", {.layout = "ui/uibasefloatmsg.csb"}, Make<UIBaseFloatMsg>};

}  // namespace
