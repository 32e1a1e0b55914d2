#include "app/controls/popup.h"
#include "app/views/base/view/shopdialog.h"

namespace {

// Dialog for buying one unit.
class UIAlertItemBuy final : public ShopDialog {
    void onCreate(CallArgs args) override {  // shop item, callback
        ShowGoods(args[0]);
        ShowPrices(1);
        btSure->OnClick([this, ok = args[1].AsFunction()] {
            if (!AskForPrice(1)) return;
            CloseSecondaryView(*this);
            if (ok) ok();
        });
    }
};

const ViewClass alertItemBuyView{"base.view.uialertitembuy",
                                 {.layout = "ui/base/alert_confirm_purchase.csb", .popup = true},
                                 Make<UIAlertItemBuy>};

}  // namespace
