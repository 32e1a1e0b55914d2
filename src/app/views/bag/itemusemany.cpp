#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/sliderbar.h"
#include "app/views/bag/itemuse.h"
#include "app/views/base/itemwidgets.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Asks how many boxes to open at once.
class ItemUseMany final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"}, lbChosen{*this, "lbChosen"};
    Member<Widget> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btUse{*this, "btUse"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    std::optional<UISliderBar> slider;

    void onCreate(CallArgs args) override {  // "item" record, maximum amount or nil
        const auto item = RecordArgument<record::item>(args, 0);
        int64_t most = item->stack(), cap = args[1].Int();
        if (cap > 0) most = std::min(most, cap);
        SetItemInfo(item->tmplId(), std::to_string(item->stack()),
                    {.icon = &*ndIcon, .amount = &*lbAmt, .name = &*lbName, .quality = &*imgQuality});
        slider.emplace(*this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, &*lbChosen},
                       static_cast<int>(most));
        slider->setCurAmount(static_cast<int>(most));
        btUse->OnClick([this, item] {
            if (IsHastyTap()) return;
            UseItems(item, slider->Amount());
            CloseSecondaryView(*this);
        });
        OpenSecondaryView(*this, {.dim = 229});
    }
};

const ViewClass itemUseManyView{
    "bag.itemusemany", {.layout = "ui/bag/bag_item_many.csb", .popup = true}, Make<ItemUseMany>};

}  // namespace
