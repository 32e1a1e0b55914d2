#include "app/views/soldier/uiteamsoldier.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"

using namespace engine;

std::shared_ptr<UITeamSoldier> AddTeamSoldier(Node& parent, float scale) {
    auto card = std::dynamic_pointer_cast<UITeamSoldier>(AppStatic->createView("soldier.uiteamsoldier"));
    card->SetScale(CardScale(*card->getResourceNode(), scale, 1));
    PutInto(parent, card);
    return card;
}

bool UITeamSoldier::CheckNotFullAnimation() {
    const bool lacks = card_.Lacks();
    if (lacks)
        PlayAnimation();
    else
        StopAnimation();
    return lacks;
}

void UITeamSoldier::PlayAnimation() { Timeline::Of(*getResourceNode()).PlayFrames(1, 61, true); }

void UITeamSoldier::StopAnimation() { Timeline::Of(*getResourceNode()).GoTo(0); }

namespace {
const ViewClass teamSoldierView{
    "soldier.uiteamsoldier", {.layout = "ui/troops/troops_list_node.csb"}, Make<UITeamSoldier>};
}
