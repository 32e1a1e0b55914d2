#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/usedup.h"
#include "app/views/base/currencywidgets.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"

using namespace engine;

namespace {

class UIAlertBuy final : public ViewBase {
    Member<RichText> alertDesc{*this, "alertDesc"};
    Member<Node> costType{*this, "costType"};
    Member<Text> costValue{*this, "costValue"};
    Member<Button> btSure{*this, "btSure"}, btCancel{*this, "btCancel"};

    void onCreate(CallArgs args) override {  // text, currency, cost, callback
        alertDesc->SetText(args[0].Text());
        SetCurrency(args[1].Int(), args[2].Number(), {&*costType, &*costValue});
        const Cost price(DROP_TYPE::Currency, args[1].Int(), args[2].Number());
        btSure->OnClick([this, price, ok = args[3].AsFunction()] {
            if (IsHastyTap()) return;
            CloseSecondaryView(*this);
            ExpectPayment(price);  // blocks input until the new balance has arrived
            if (ok) ok();
        });
        btCancel->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(*this);
    }
};

const ViewClass alertBuyView{
    "base.view.uialertbuy", {.layout = "ui/base/alert_instant.csb", .popup = true}, Make<UIAlertBuy>};

}  // namespace
