#include "app/views/combat/teamselect.h"
#include "app/views/raid/troopicons.h"
#include "record/army.h"

namespace {

// A team for a raid or for the wall. A tap anywhere on the card selects it.
class UIRaidTeamNode final : public TeamChoice {
    Members<TroopIcon> ndSoldier{*this, "ndSoldier"};

    void onCreate(CallArgs args) override {  // args: the team's record
        const auto team = args[0].As<record::team>();
        ShowLeader(team);
        if (team) ShowTroops(ndSoldier, *team);
    }
};

class UIRaidTeamSelect final : public TeamSelect {
    void onCreate(CallArgs args) override {  // args: records, callback that gets the selected one
        ListTeams(args[0].AsTable(), args[1].AsFunction(), "raid.uiteamselectnode");
    }
};

const ViewClass raidTeamSelectView{"raid.uiteamselect",
                                   {.layout = "ui/campaign_battle/team_select.csb", .popup = true},
                                   Make<UIRaidTeamSelect>},
    raidTeamSelectCard{
        "raid.uiteamselectnode", {.layout = "ui/campaign_battle/team_select_node.csb"}, Make<UIRaidTeamNode>};

}  // namespace
