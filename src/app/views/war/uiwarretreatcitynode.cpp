#include "app/views/war/uiwarretreatcitynode.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"

void UIWarRetreatCityNode::onUpdate(int64_t city, bool isGivenUp) {
    city_.Show(city);
    SetLocalString(*lbArmyAmt, ResidentCount(city));
    SetLocalString(*lbForce, ForceOf(city));
    GrayNode(*ndRoot, isGivenUp);
    ndSelect->SetVisible(isGivenUp);
}

namespace {
const ViewClass warRetreatCityNodeView{"war.uiwarretreatcitynode",
                                       {.layout = "ui/campaign_battle/campaign_giveupcity_node.csb"},
                                       Make<UIWarRetreatCityNode>};
}
