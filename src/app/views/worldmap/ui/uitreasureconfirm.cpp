#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/treasurerow.h"
#include "config/lands.h"
#include "engine/button.h"

using namespace engine;

void ShowTreasureRow(Node& row, const Node& next, const DropList& drops) {
    const Vec2 step = OffsetBetween(row, next);
    for (size_t i = 0; i < drops.size(); ++i) {
        const Drop& drop = drops[i];
        ViewPtr item = AppStatic->createView(
            "worldmap.ui.uitreasureconfirmnode",
            script::Table::New(
                {{"droptype", drop.type}, {"dropparam", drop.param}, {"dropamount", drop.amount}}));
        item->SetPosition(step * (static_cast<float>(i) - static_cast<float>(drops.size() - 1) / 2));
        FindOrAddCenterNode(row).AddChild(item);
    }
}

namespace {

class UITreasureConfirmNode final : public ViewBase {
    void onCreate(CallArgs args) override {  // args: {droptype, dropparam, dropamount}
        ShowDropCell(*this, ReadFlatDrop(args[0].AsTable()), {.missingStars = true});
    }
};

// Shows what a treasure holds and what opening it costs.
class UITreasureConfirm final : public ViewBase {
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"},
        openCostType{*this, "openCostType"}, lbFree{*this, "lbFree"};
    Member<Text> openCostValue{*this, "openCostValue"};
    Member<Button> btOpen{*this, "btOpen"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: {costType, costValue}, rewards, callback
        const config::chest price = args[0].AsTable();
        DropList drops;
        for (const script::Entry& row : args[1].AsTable().Entries())
            drops.push_back(ReadFlatDrop(row.value.AsTable()));
        ShowTreasureRow(*ndItem, *ndItemSpace, drops);
        const int64_t currency = price.costType();
        const double value = price.costValue();
        openCostType->SetVisible(currency > 0);
        openCostValue->SetVisible(currency > 0);
        lbFree->SetVisible(currency <= 0);
        if (currency > 0)
            SetCostComp({.icon = &*openCostType, .amount = &*openCostValue},
                        {DROP_TYPE::Currency, currency, value});
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btOpen->OnClick([this, currency, value, open = args[2].AsFunction()] {
            if (currency > 0 && !AskForPayment({DROP_TYPE::Currency, currency, value})) return;
            open();
            CloseSecondaryView(*this);
        });
    }
};

const ViewClass treasureConfirmNodeView{"worldmap.ui.uitreasureconfirmnode",
                                        {.layout = "ui/worldmap/map_treasurenode.csb"},
                                        Make<UITreasureConfirmNode>};
const ViewClass treasureConfirmView{"worldmap.ui.uitreasureconfirm",
                                    {.layout = "ui/worldmap/map_treasure.csb", .popup = true},
                                    Make<UITreasureConfirm>};

}  // namespace
