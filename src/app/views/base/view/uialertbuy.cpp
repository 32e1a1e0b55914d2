#include "app/controls/component/secondaryview.h"
#include "app/models/currency/currencywidgets.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/currencymanager.h"

using namespace engine;

namespace {

class UIAlertBuy final : public ViewBase {
    Member<RichText> alertDesc{*this, "alertDesc"};
    Member<Node> costType{*this, "costType"};
    Member<Text> costValue{*this, "costValue"};
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // parent, text, currency, cost, function
        alertDesc->SetText(args[1].Text());
        SetCurrency(args[2].Int(), args[3].Number(), {&*costType, &*costValue});
        btSure->OnClick([this, ok = args[4].AsFunction()] {
            CloseSecondaryView(*this);
            if (ok) ok();
        });
        OpenSecondaryView(args[0].Need<Node>(), *this);
    }
};

const ViewClass view{"base.view.uialertbuy", {.layout = "ui/base/alert_instant.csb"}, Make<UIAlertBuy>};

}  // namespace
