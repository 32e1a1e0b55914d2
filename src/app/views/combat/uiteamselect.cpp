#include "app/models/guide/guideplaces.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/combat/teamselect.h"
#include "record/army.h"
#include "rules/army/teammgr.h"

using namespace engine;

namespace {

// The card of a selectable team. A tap on its soldiers shows their tooltip.
class UITeamSelectNode final : public TeamChoice {
    Members<Node> ndSoldier{*this, "ndSoldier"};
    SoldierSlots soldiers{ndSoldier, 0.39f};

    void onCreate(CallArgs args) override {  // "team" record or its id
        const auto team = RecordArgument<record::team>(args, 0);
        ShowLeader(team);
        soldiers.ShowTeam(team);
        RegisterGuidePlace(*this, "strongest", [this, id = team->dataId()](int64_t) {
            const auto best = TeamManager::StrongestIdleTeam();
            return best && best->dataId() == id ? GuidePlace{panelBG->Self()} : GuidePlace{};
        });
    }
};

class UITeamSelect final : public TeamSelect {
    void onCreate(CallArgs args) override {  // team ids, callback for the selected one
        ListTeams(args[0].AsTable(), args[1].AsFunction(), "combat.uiteamselectnode");
    }
};

const ViewClass teamSelectView{
    "combat.uiteamselect", {.layout = "ui/combat/team_select.csb", .popup = true}, Make<UITeamSelect>},
    teamSelectCard{
        "combat.uiteamselectnode", {.layout = "ui/combat/team_select_node.csb"}, Make<UITeamSelectNode>};

}  // namespace
