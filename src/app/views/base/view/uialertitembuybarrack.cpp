#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/sliderbar.h"
#include "app/views/base/view/shopdialog.h"

using namespace engine;

namespace {

// Dialog for buying several units at once.
class UIAlertItemBuyBarrack final : public ShopDialog {
    Member<Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"};
    Member<Slider> sliderAmount{*this, "sliderAmount"};
    Member<Text> labelAmount{*this, "labelAmount"};
    std::optional<UISliderBar> slider;
    int maxAmount = 0, buyAmount = 0;

    void SetAmount(int amount) {
        if (amount == 0 && maxAmount > 0) return slider->setCurAmount(1);
        buyAmount = amount;
        GrayNode(*btnMinus, amount <= 1);
        GrayNode(*btnPlus, isMax());
        ShowPrices(amount);
        UpdateMaxButton();
    }
    void UpdateMaxButton() {
        const KeepCurrent kept(*this, [this] { UpdateMaxButton(); });
        GrayNode(*btnMax, isMax() || AffordableCount(maxAmount) < buyAmount);
    }
    bool isMax() const { return buyAmount >= maxAmount; }

    void onCreate(CallArgs args) override {  // shop item, callback, price factor
        priceFactor = args[2].Number(1);
        ShowGoods(args[0]);
        maxAmount = UnitsLeft();
        slider.emplace(
            *this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderAmount, &*labelAmount}, maxAmount,
            [this](int amount) { SetAmount(amount); }, std::min(1, maxAmount));
        slider->setCurAmount(1);
        btnMax->OnClick([this] { slider->setCurAmount(AffordableCount(maxAmount)); });
        btSure->OnClick([this, ok = args[1].AsFunction()] {
            if (buyAmount == 0 || !AskForPrice(buyAmount)) return;
            CloseSecondaryView(*this);
            if (ok) ok(buyAmount);
        });
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods({{"isMax", script::Method<&UIAlertItemBuyBarrack::isMax>}},
                                             ViewBase::ScriptMethods());
        return &methods;
    }
};

const ViewClass alertItemBuyBarrackView{"base.view.uialertitembuybarrack",
                                        {.layout = "ui/base/alert_confirm_barrack.csb", .popup = true},
                                        Make<UIAlertItemBuyBarrack>};

}  // namespace
