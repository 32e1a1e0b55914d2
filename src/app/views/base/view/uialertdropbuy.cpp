#include "app/controls/component/secondaryview.h"
#include "app/controls/component/viewutil.h"
#include "app/views/base/modelinits.h"
#include "engine/button.h"

using namespace engine;

namespace {

class UIAlertCurrencyBuy final : public ViewBase {
    Member<Node> ndDrop{*this, "ndDrop"}, ndCost{*this, "ndCost"};
    Member<Text> lbBuyTime{*this, "lbBuyTime"};
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // parent, drops, costs, how often it may be bought, function
        ShowDropRow(*ndDrop, ReadDrops(args[1].AsTable()));
        ShowCostRow(*ndCost, ReadCosts(args[2].AsTable()));
        lbBuyTime->SetVisible(!args[3].IsNil());
        if (!args[3].IsNil()) SetLocalString(*lbBuyTime, args[3]);
        btSure->OnClick([this, ok = args[4].AsFunction()] {
            CloseSecondaryView(*this);
            if (ok) ok();
        });
        OpenSecondaryView(args[0].Need<Node>(), *this);
    }
};

const ViewClass view{"base.view.uialertdropbuy", {.layout = "ui/base/alert_instant_buy.csb"}, Make<UIAlertCurrencyBuy>};

}  // namespace
