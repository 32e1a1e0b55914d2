#include "app/controls/hintbase.h"
#include "app/views/base/dropwidgets.h"
#include "config/lands.h"
#include "rules/economy/dropmanager.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// Shows what a building of the map gives.
class UIExploreHint final : public HintBase {
    Member<Node> nodeDrop{*this, "nodeDrop"};

    void onCreate(CallArgs args) override {  // args: building id
        // GetBuildingTmpl() logs an error if there is no such building.
        const config::landplace building = Buildings().GetBuildingTmpl(args[0].Int());
        if (!building) return;
        constexpr float row = 42;
        float y = 0;
        for (const Drop& drop : ReadDrops(building.dropList())) {
            auto line = New<Node>();
            line->SetPosition(0, y);
            nodeDrop->AddChild(line);
            SetNodeDrop(drop, *line);
            y -= row;
        }
    }
};

const ViewClass exploreHintView{"worldmap.uiexplorehint",
                                {.layout = "ui/campaign_battle/nation/hint_holycity_minimap.csb"},
                                Make<UIExploreHint>};

}  // namespace
