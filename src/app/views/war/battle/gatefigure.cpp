#include "app/views/war/battle/gatefigure.h"

#include "base/chance.h"
#include "engine/action.h"

using namespace engine;

void GateFigure::ShowTeamAtGate(const WarTeam& shown, bool defends) {
    ShowTeam(shown, defends, "ui/campaign_battle/campaign_main_node_w.csb",
             "ui/campaign_battle/campaign_main_nodedef_w.csb");
    for (const auto* mark :
         {&tiredImage, &beingAttackedImage, &sneakAttack, &watchImage, &weaponImage, &reward})
        (*mark)->SetVisible(false);
}

void GateFigure::StartReporting(Node& on) {
    if (!callback) return;
    const double delay = base::RandomBetween(55, 70) / 60.0;
    on.Run(Forever(Sequence({Wait(delay), Call([this] {
                                 const Vec2 place = ToWorld({});
                                 callback(place.x, place.y);
                             })})));
}
