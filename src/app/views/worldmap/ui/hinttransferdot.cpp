#include "app/controls/hintbase.h"
#include "engine/button.h"

namespace {

class HintTransferDot final : public HintBase {
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelInfo{*this, "labelInfo"};
    Member<engine::Button> btnTransfer{*this, "btnTransfer"};

    void onCreate(CallArgs args) override {  // args: {name, desc}, function of the button
        labelTitle->SetText(args[0]["name"].Text());
        labelInfo->SetText(args[0]["desc"].Text());
        btnTransfer->SetVisible(!args[1].IsNil());
        btnTransfer->OnClick([this, go = args[1].AsFunction()] {
            HideHint();
            if (go) go();
        });
    }
};

const ViewClass hintTransferDotView{
    "worldmap.ui.hinttransferdot", {.layout = "ui/worldmap/hint_transfer_dot.csb"}, Make<HintTransferDot>};

}  // namespace
