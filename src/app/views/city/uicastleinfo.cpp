#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "rules/city/buildingtexts.h"

using namespace engine;

namespace {

class UICastleInfoNode final : public ViewBase {
    Member<Node> buildIcon{*this, "buildIcon"};

  public:
    void onUpdate(const BuildingState& building) { SetIcon(*buildIcon, building.IconForLists()); }
};

// Lists the buildings that the hall's next level unlocks.
class UICastleInfo final : public ViewBase {
    Member<Node> buildingListNode{*this, "buildingListNode"};

    void onCreate(CallArgs args) override {  // the hall's template
        const BuildingState hall(args[0].AsTable());
        EnsureSize(*buildingListNode, {390, 92});
        const auto opened = BuildingsOpenedBy(hall.tmpl.id(), hall.level + 1);
        auto list = AddList(
            *buildingListNode,
            {.viewName = "city.building.uicastleinfonode",
             .cellSize = {92, 92},
             .update = [](UICastleInfoNode& cell,
                          const config::building& building) { cell.onUpdate(BuildingState(building)); },
             .touched = [](const config::building& building, int,
                           Node& cell) { HintString(building.desc(), cell, HintSide::Down); },
             .horizontal = true});
        list->UpdateData({opened.begin(), opened.end()});
    }
};

const ViewClass castleInfoView{
    "city.building.uicastleinfo", {.layout = "ui/city/city_building_castle.csb"}, Make<UICastleInfo>};
const ViewClass castleInfoNodeView{"city.building.uicastleinfonode",
                                   {.layout = "ui/city/city_building_castlenode.csb"},
                                   Make<UICastleInfoNode>};

}  // namespace
