#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/sliderbar.h"
#include "app/models/askforpayment.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "record/goods.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Dialog for using several units of an owned item.
class UIConfirmItem final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<RichText> lbDesc{*this, "lbDesc"};
    Member<Text> lbAmount{*this, "lbAmount"};
    Member<Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    Member<Button> btOk{*this, "btOk"}, btClose{*this, "btClose"};
    // The backgrounds, which grow with the text, and the part above the text. Layouts that stack their parts
    // don't have these.
    Maybe<Node> bgDesc{*this, "bgDesc"}, bgImg{*this, "bgImg"}, ndTop{*this, "ndTop"};
    struct OriginalSizes {
        float text, desc, whole, top;
    };
    std::optional<OriginalSizes> original;
    std::optional<UISliderBar> slider;
    int limit = 0, chosen = 0;

    void ShowDescription(const std::string& text) {
        if (!original)
            original = {lbDesc->GetSize().height, bgDesc->GetSize().height, bgImg->GetSize().height,
                        ndTop->Position().y};
        lbDesc->SetText(text);
        const float more = lbDesc->GetSize().height - original->text;
        bgDesc->SetSize({bgDesc->GetSize().width, original->desc + more});
        bgImg->SetSize({bgImg->GetSize().width, original->whole + more});
        ndTop->SetPosition(ndTop->Position().x, original->top + more);
    }

    void AddItemHint(int64_t tmplId) {
        if (ndIcon->Children().empty()) return;  // the picture is missing
        const Size size = ndIcon->Children().back()->GetSize();
        const auto area = New<Widget>();
        area->SetSize(size);
        area->OnClick([icon = &*ndIcon, tmplId, size] {
            ShowHint("hint.hintcost", {Cost(DROP_TYPE::Item, tmplId, 0)}, icon->ToWorld({}), false, size);
        });
        ndIcon->AddChild(area);
    }

    // Arguments: the item's template id, a function that returns the text for an amount, a function that
    // returns the initial amount, callback.
    void onCreate(CallArgs args) override {
        int64_t tmplId = args[0].Int();
        const config::item item = Items().GetItemTemplate(tmplId);
        if (!item) {
            CloseSecondaryView(*this);  // cancels the opening of this popup
            return printMismatch("item tmpl %d not exist", tmplId);
        }
        SetIcon(*ndIcon, "item/" + item.icon(), {.async = false});
        AddItemHint(tmplId);

        script::Function describe = args[1].AsFunction();
        int atFirst = std::max(1, static_cast<int>(args[2].AsFunction()().Int()));
        auto owned = OneRecord<record::item>({.tmplId = tmplId});
        limit = std::min(owned ? static_cast<int>(owned->stack()) : 0, atFirst);
        slider.emplace(*this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, nullptr, &*btnMax}, limit,
                       [this, describe](int amount) {
                           amount = std::min(std::max(amount, 1), limit);
                           script::Value text = describe(amount);
                           if (text.IsNil()) return;
                           chosen = amount;
                           ShowDescription(text.Text());
                           SetLocalString(*lbAmount, amount, limit);
                       });
        slider->setCurAmount(atFirst);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btOk->OnClick([this, tmplId, ok = args[3].AsFunction()] {
            if (chosen <= 0) return FloatMsg("物品不存在", false);
            if (!AskForPayment({DROP_TYPE::Item, tmplId, static_cast<double>(chosen)})) return;
            CloseSecondaryView(*this);
            ok(chosen);
        });
    }
};

const ViewClass confirmItemView{"base.view.uiconfirmitem",
                                {.layout = "ui/troops/troops_fatigue.csb", .popup = true},
                                Make<UIConfirmItem>};

}  // namespace
