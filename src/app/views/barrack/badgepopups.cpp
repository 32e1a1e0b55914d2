// Popups for buying a barrack item with soldierium and for decomposing one.
#include "app/controls/askserver.h"
#include "app/controls/hastytap.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/sliderbar.h"
#include "app/models/askforpayment.h"
#include "app/views/barrack/decomposing.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/base/modelinits.h"
#include "base/mismatch.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/camp.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;
using script::Table;

namespace {

class BarrackDecompose final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"}, iconPrice{*this, "iconPrice"};
    Maybe<Node> imgQuality{*this, "imgQuality"};
    Member<Text> labelAmount{*this, "labelAmount"}, labelName{*this, "labelName"},
        labelSellAmount{*this, "labelSellAmount"}, labelPrice{*this, "labelPrice"};
    Member<Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"},
        btnDecompose{*this, "btnDecompose"}, btnClose{*this, "btnClose"};
    Member<Slider> sliderAmount{*this, "sliderAmount"};
    std::optional<UISliderBar> slider;

    void onCreate(CallArgs args) override {  // "item" record
        int64_t item = args[0]["tmplId"].Int(), owned = args[0]["stack"].Int();
        auto row = Barracks().m_tBarrackItem.find(item);
        if (row == Barracks().m_tBarrackItem.end())
            throw base::Mismatch("barrack/barrackitem has no item %d", item);
        SetItemInfo(item, std::to_string(owned), {&*nodeIcon, &*labelAmount, &*labelName, &*imgQuality});
        slider.emplace(*this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderAmount, &*labelSellAmount},
                       static_cast<int>(owned), [this, tmpl = row->second](int amount) {
                           SetCurrency(tmpl.decomposeType(CURRENCY_TYPE::SkillExp), tmpl.decompose() * amount,
                                       {&*iconPrice, &*labelPrice});
                       });
        slider->setCurAmount(static_cast<int>(owned));
        btnDecompose->OnClick([this, item] {
            if (IsHastyTap()) return;
            DecomposeItems({.badges = {{item, slider->Amount()}}});
            CloseSecondaryView(*this);
        });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(*this, {.dim = 229});
    }
};

class BarrackExchange final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"}, iconPrice{*this, "iconPrice"};
    Maybe<Node> imgQuality{*this, "imgQuality"};
    Members<Node> nodeCost{*this, "nodeCost"};
    Member<Text> labelHaveAmt{*this, "labelHaveAmt"}, labelName{*this, "labelName"},
        labelBuyAmt{*this, "labelBuyAmt"}, labelPrice{*this, "labelPrice"};
    Member<Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btnBuy{*this, "btnBuy"},
        btnClose{*this, "btnClose"};
    std::optional<UISliderBar> slider;

    void onCreate(CallArgs args) override {  // row of the barrack item table
        const config::badge row = args[0].AsTable();
        const int64_t item = row.id();
        auto owned = OneRecord<record::item>({.tmplId = item});
        labelHaveAmt->SetText(std::to_string(owned ? owned->stack() : 0));
        SetItemInfo(item, {}, {&*nodeIcon, nullptr, &*labelName, &*imgQuality});
        SetCurrency(CURRENCY_TYPE::Soldierium, row.price(), {&*iconPrice, &*labelPrice});
        auto total = [price = row.price()](int amount) {
            return CostList{{DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, price * amount}};
        };
        slider.emplace(
            *this, UISliderBar::Parts{*btnMinus, *btnPlus, nullptr, &*labelBuyAmt}, 99,
            [this, total](int amount) { ShowCostRow(nodeCost[1], total(amount), {.noHint = true}); });
        slider->setCurAmount(1);
        btnBuy->OnClick([this, item, total] {
            int amount = slider->Amount();
            if (amount <= 0 || !AskForPayment(total(amount))) return;
            TellServer(request::Home_BarrackExchange{.item = item, .amount = amount});
            CloseSecondaryView(*this);
        });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(*this, {.dim = 229});
    }
};

const ViewClass decompose{"barrack.barrackdecompose",
                          {.layout = "ui/barrack/barrack_decompose_solo.csb", .popup = true},
                          Make<BarrackDecompose>};
const ViewClass badgeExchange{"barrack.barrackexchange",
                              {.layout = "ui/barrack/barrack_exchange.csb", .popup = true},
                              Make<BarrackExchange>};

}  // namespace
