#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "engine/button.h"
#include "rules/army/soldiermanager.h"

using namespace engine;

namespace {

// A team to choose: its hero, soldiers and fight power.
class UITeamSelectNode final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"};
    Members<Node> ndSoldier{*this, "ndSoldier"};
    Member<Text> labelFightPower{*this, "labelFightPower"};
    SoldierSlots soldiers{ndSoldier, 0.39f};

    void onCreate(CallArgs args) override {  // the team's record or its id
        const auto given = args[0].As<Record>();
        const RecordPtr team = given ? given : GetRecord("team", args[0].Int());
        const RecordPtr hero = team ? GetRecord("hero", team->Int("heroId")) : nullptr;
        soldiers.ShowTeam(team);
        SetLocalString(*labelFightPower, team ? std::floor(Soldiers().GetTeamFightPower(team->dataId())) : 0);
        if (hero) AddHeroHead(*nodeIcon)->Update(hero);
    }

  public:
    Member<Widget> panelBG{*this, "panelBG"};
};

class UITeamSelect final : public ViewBase {
    Member<Node> nodeSelect{*this, "nodeSelect"}, ndNone{*this, "ndNone"};
    Member<Button> btnCancel{*this, "btnCancel"};

    void onCreate(CallArgs args) override {  // teams by ids or records, what gets the chosen one
        constexpr float gap = 10, edges = 70;
        const script::Table teams = args[0].AsTable();
        ndNone->SetVisible(teams.Length() == 0);
        const script::Function pick = args[1].AsFunction();
        for (int i = 1; i <= teams.Length(); ++i) {
            const auto card = AppStatic->createViewAs<UITeamSelectNode>("combat.uiteamselectnode", teams[i]);
            const float step = card->panelBG->GetSize().width + gap;
            card->SetPosition(step * (static_cast<float>(i) - static_cast<float>(teams.Length() + 1) / 2), 0);
            card->panelBG->OnClick([this, pick, team = teams[i]] {
                pick(team);
                CloseSecondaryView(*this);
            });
            nodeSelect->AddChild(card);
            Node& window = *getResourceNode();
            window.SetSize({std::max(window.GetSize().width, step * static_cast<float>(i) + edges),
                            window.GetSize().height});
        }
        btnCancel->OnClick([this] { CloseSecondaryView(*this); });
    }
};

// Fights, raids and the wall choose teams the same way.
const ViewClass teamSelectView{
    "combat.uiteamselect", {.layout = "ui/combat/team_select.csb", .popup = true}, Make<UITeamSelect>},
    card{"combat.uiteamselectnode", {.layout = "ui/combat/team_select_node.csb"}, Make<UITeamSelectNode>},
    raidView{"raid.uiteamselect", {.layout = "ui/combat/team_select.csb", .popup = true}, Make<UITeamSelect>},
    raidCard{"raid.uiteamselectnode", {.layout = "ui/combat/team_select_node.csb"}, Make<UITeamSelectNode>};

}  // namespace
