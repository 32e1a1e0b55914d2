// One of the player's armies that stands in a city: "campaignmap.uimywararmy".
#include "app/views/campaignmap/uimywararmy.h"

#include "app/views/campaignmap/uicampaigncity.h"
#include "app/views/campaignmap/uiwararmy.h"
#include "record/warmap.h"

namespace {
const ViewClass myWarArmyView{"campaignmap.uimywararmy",
                              {.layout = "ui/campaign_battle/nation/nation_army_node.csb"},
                              Make<UIMyWarArmy>};
}

void UIMyWarArmy::onCreate(CallArgs) {
    for (int i = 2; i <= ndArmy.Count(); ++i) ndArmy[i].SetVisible(false);
    for (Node* node : {&*lyHint, &*timeBg, &*lbTime, &*lbArmyAmt}) node->SetVisible(false);
    lyBg->SetTouchEnabled(false);  // taps go to the city below
}

void UIMyWarArmy::onUpdate(const record::wararmy& army, base::Vec2 place) {
    ShowWarFigure(ndArmy[1], &army, "Stand", {-1, 0});
    SetPosition(place);
}

void UIMyWarArmy::UpdateScale(float cameraScale) { SetScale(MarkerScale(cameraScale)); }
