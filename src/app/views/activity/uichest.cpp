#include "app/controls/colorutil.h"
#include "app/controls/popup.h"
#include "app/views/bag/rewardcells.h"
#include "engine/button.h"

using namespace engine;

namespace {

// Shows the contents of a chest. The caller decides whether it can be opened and what opening does.
class UIChest final : public ViewBase {
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"};
    Member<Node> lbFree{*this, "lbFree"}, openCostType{*this, "openCostType"},
        openCostValue{*this, "openCostValue"};
    Member<Button> btOpen{*this, "btOpen"}, btClose{*this, "btClose"};
    RewardCells cells;

    // Arguments: a table with "dropList", whether the chest can be opened, callback for opening.
    void onCreate(CallArgs args) override {
        cells.Show(*ndItem, *ndItemSpace, ReadRewards(args[0].AsTable()["dropList"]),
                   {.look = {.missingStars = true}, .layout = "ui/worldmap/map_treasurenode.csb"});
        for (Node* price : {&*lbFree, &*openCostType, &*openCostValue}) price->SetVisible(false);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        GrayNode(*btOpen, !args[1].IsTrue());
        btOpen->OnClick([this, open = args[2].AsFunction()] {
            if (open) open();
            CloseSecondaryView(*this);
        });
    }
};

// One reward of a chest, for views that scripts in the game data create.
class UIChestNode final : public ViewBase {
    void onCreate(CallArgs args) override {
        ShowDropCell(*this, Drop(args[0].AsTable()), {.missingStars = true});
    }
};

const ViewClass chestNodeView{
    "activity.uichestnode", {.layout = "ui/worldmap/map_treasurenode.csb"}, Make<UIChestNode>};
const ViewClass chestView{
    "activity.uichest", {.layout = "ui/worldmap/map_treasure.csb", .popup = true}, Make<UIChest>};

}  // namespace
