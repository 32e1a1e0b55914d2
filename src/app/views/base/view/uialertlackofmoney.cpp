#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/models/screens.h"
#include "engine/button.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Shown when a currency is missing. Tells how to get it; for diamonds, offers the store.
class UIAlertLackOfMoney final : public ViewBase {
    Member<Text> textTitle{*this, "textTitle"}, textGo{*this, "textGo"};
    Member<Button> btnGo{*this, "btnGo"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // currency
        int64_t type = args[0].Int();
        textTitle->SetText(GetDesc("{1}不足", Currencies().GetCurrencyName(type)));
        int64_t each = 0;
        for (const char* icon : {"icongold", "iconcoin", "iconwood", "iconstone", "iconiron", "iconcrystal"})
            Part(icon).SetVisible(++each == type);
        bool canBuy = type == CURRENCY_TYPE::RMB;
        btnGo->SetVisible(canBuy);
        btnGo->SetTitle(GetDesc("立即获取钻石"));
        btnGo->OnClick([] { PopUp("activity.uipurchase"); });  // opens above this alert, which stays open
        textGo->SetVisible(!canBuy);
        EnsureWrapWidth(*textGo);
        textGo->SetText(Currencies().GetCurrencyGotoDesc(type));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass alertLackOfMoneyView{"base.view.uialertlackofmoney",
                                     {.layout = "ui/base/alert_lackofmoney.csb", .popup = true},
                                     Make<UIAlertLackOfMoney>};

}  // namespace
