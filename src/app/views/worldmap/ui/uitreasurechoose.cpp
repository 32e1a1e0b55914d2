#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/bag/equipstars.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

class UITreasureChooseNode final : public ViewBase {
  public:
    Member<Button> btnChoose{*this, "btnChoose"};

    void onUpdate(const script::Table& cell) {  // {index, drop}; a blank cell has no drop
        const script::Table row = cell.Sub("drop");
        nodeDrop->SetVisible(static_cast<bool>(row));
        if (!row) return;
        const Drop drop(row);
        SetDrop(drop,
                {.icon = &*nodeIcon, .amount = &*labelAmount, .name = &*labelName, .quality = &*bgquality});
        const config::equipment equipment =
            GetRootDropType(drop.type) == DROP_TYPE::Item && !Items().GetItemTemplate(drop.param)
                ? Items().GetEquipTemplate(drop.param)
                : nullptr;
        stars.Show(equipment.star(), equipment.star());
        hintPanel->OnClick([this, equipment, drop] {
            if (equipment)
                OpenHint(*hintPanel, HintSide::Auto, "bag.hintequiptmpl", equipment);
            else
                OpenHint(*hintPanel, HintSide::Auto, "hint.hintcost", drop);
        });
    }

  private:
    Member<Node> nodeDrop{*this, "nodeDrop"}, nodeIcon{*this, "nodeIcon"}, bgquality{*this, "bgquality"};
    Member<Text> labelAmount{*this, "labelAmount"}, labelName{*this, "labelName"};
    Member<Widget> hintPanel{*this, "hintPanel"};
    EquipStars stars{*this};
};

// Lets the player choose one of several rewards.
class UITreasureChoose final : public ViewBase {
    Member<Node> tableView{*this, "tableView"};
    // Background of the list, in layouts where the window doesn't contain it.
    Maybe<Node> bgccontent{*this, "bgccontent"};
    Member<Text> labelDesc{*this, "labelDesc"};
    Member<Button> btnClose{*this, "btnClose"};

    // args: rewards, callback that gets the chosen place, description.
    void onCreate(CallArgs args) override {
        const script::Table rewards = args[0].AsTable();
        if (!args[2].IsNil()) labelDesc->SetText(args[2].Text());
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        constexpr int columns = 4;
        ListRows rows;
        for (int place = 1; place <= rewards.Length() || rows.size() % columns; ++place)
            rows.push_back(
                script::Table::New({{"index", rewards.Has(place) ? place : 0}, {"drop", rewards[place]}}));
        if (rows.size() <= columns) {  // one row
            const auto shorten = [](Node& node) {
                node.SetSize({node.GetSize().width, node.GetSize().height - 150});
            };
            shorten(bgccontent ? *bgccontent : *getResourceNode());
            if (bgccontent) shorten(*tableView);
        }
        AddGrid(*tableView, {.viewName = "worldmap.ui.uitreasurechoosenode",
                             .cellSize = ChooseCellSize(*tableView, {150, 180}, {202, 240}),
                             .update = [this, choose = args[1].AsFunction()](
                                           UITreasureChooseNode& cell,
                                           const script::Table& row) { Fill(cell, row, choose); }})
            ->UpdateData(rows);
    }

    void Fill(UITreasureChooseNode& cell, const script::Table& row, const script::Function& choose) {
        cell.onUpdate(row);
        const int64_t place = row.Int("index");
        cell.btnChoose->SetVisible(place > 0);
        cell.btnChoose->OnClick([this, place, choose] {
            Confirm({.text = "是否确认选择该奖励",
                     .ok = WeakCallback([this, place, choose] {
                         choose(place);
                         CloseSecondaryView(*this);
                     }),
                     .okTitle = "确定",
                     .cancelTitle = "取消"});
        });
    }
};

const ViewClass treasureChooseNodeView{"worldmap.ui.uitreasurechoosenode",
                                       {.layout = "ui/worldmap/map_choose_node.csb"},
                                       Make<UITreasureChooseNode>};
const ViewClass treasureChooseView{"worldmap.ui.uitreasurechoose",
                                   {.layout = "ui/worldmap/map_choose.csb", .popup = true},
                                   Make<UITreasureChoose>};

}  // namespace
