#include "app/controls/binding.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/views/base/modelinits.h"
#include "engine/button.h"

using namespace engine;

namespace {

class UIAlertCurrencyBuy final : public ViewBase {
    Member<Node> ndDrop{*this, "ndDrop"}, ndCost{*this, "ndCost"};
    Member<Text> lbBuyTime{*this, "lbBuyTime"};
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // drops, costs, purchases made today or nil, callback
        ShowDropRow(*ndDrop, ReadDrops(args[0].AsTable()), {.keepsAmount = true});
        ShowCostRow(*ndCost, ReadCosts(args[1].AsTable()));
        lbBuyTime->SetVisible(!args[2].IsNil());
        if (!args[2].IsNil()) SetLocalString(*lbBuyTime, args[2]);
        btSure->OnClick([this, ok = args[3].AsFunction()] {
            if (IsHastyTap()) return;
            CloseSecondaryView(*this);
            if (ok) ok();
        });
    }
};

const ViewClass alertCurrencyBuyView{"base.view.uialertdropbuy",
                                     {.layout = "ui/base/alert_instant_buy.csb", .popup = true},
                                     Make<UIAlertCurrencyBuy>};

}  // namespace
