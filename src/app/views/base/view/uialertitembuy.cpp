#include "app/controls/component/secondaryview.h"
#include "app/views/base/view/shopdialog.h"

namespace {

// Buys one.
class UIAlertItemBuy final : public ShopDialog {
    void onCreate(CallArgs args) override {  // parent, shop item, function
        ShowGoods(args[1]);
        ShowPrices(1);
        btSure->OnClick([this, ok = args[2].AsFunction()] {
            if (!CanPay(1)) return;
            CloseSecondaryView(*this);
            if (ok) ok();
        });
        OpenSecondaryView(args[0].Need<engine::Node>(), *this);
    }
};

const ViewClass view{"base.view.uialertitembuy", {.layout = "ui/base/alert_confirm_purchase.csb"}, Make<UIAlertItemBuy>};

}  // namespace
