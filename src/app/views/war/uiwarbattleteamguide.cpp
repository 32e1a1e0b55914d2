#include "app/views/war/uiwarbattleteamguide.h"

void UIWarBattleTeamGuide::onCreate(CallArgs args) {  // args: facing, description of the team
    hintName = "campaignmap.hintplayerteam";
    ShowTeam(WarTeam::FromGarrison(args[1].AsTable()), args[0].Int() < 0);
    PlaceName();
}

namespace {
const ViewClass warBattleTeamGuideView{"war.uiwarbattleteamguide", {}, Make<UIWarBattleTeamGuide>};
}
