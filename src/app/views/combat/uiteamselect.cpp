#include "app/controls/app.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/component/viewutil.h"
#include "app/models/soldier/soldiermanager.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "engine/button.h"

using namespace engine;

namespace {

// A team to choose: its hero, soldiers and fight power.
class UITeamSelectNode final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"};
    Members<Node> ndSoldier{*this, "ndSoldier"};
    Member<Text> labelFightPower{*this, "labelFightPower"};
    SoldierSlots soldiers{ndSoldier, 0.5f};

    void onCreate(CallArgs args) override {  // the team's record id
        const RecordPtr team = GetRecord("team", args[0].Int());
        const RecordPtr hero = team ? GetRecord("hero", team->Int("heroId")) : nullptr;
        soldiers.ShowTeam(team);
        if (!hero) return;
        AddHeroHead(*nodeIcon)->Update(hero);
        SetLocalString(*labelFightPower, std::floor(Soldiers().GetTeamFightPower(team->dataId())));
    }

  public:
    Member<Widget> panelBG{*this, "panelBG"};
};

class UITeamSelect final : public ViewBase {
    Member<Node> nodeSelect{*this, "nodeSelect"};
    Member<Button> btnCancel{*this, "btnCancel"};

    void onCreate(CallArgs args) override {  // parent, ids of teams, what gets the chosen one
        constexpr float gap = 10;
        const script::Table ids = args[1].AsTable();
        const script::Function pick = args[2].AsFunction();
        for (int i = 1; i <= ids.Length(); ++i) {
            const auto card = AppStatic->createViewAs<UITeamSelectNode>("combat.uiteamselectnode", ids[i]);
            const float step = card->panelBG->GetSize().width + gap;
            card->SetPosition(step * (static_cast<float>(i) - static_cast<float>(ids.Length() + 1) / 2), 0);
            card->panelBG->OnClick([this, pick, id = ids[i]] {
                pick(id);
                CloseSecondaryView(*this);
            });
            nodeSelect->AddChild(card);
        }
        btnCancel->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(args[0].Need<Node>(), *this);
    }
};

const ViewClass view{"combat.uiteamselect", {.layout = "ui/combat/team_select.csb"}, Make<UITeamSelect>},
    card{"combat.uiteamselectnode", {.layout = "ui/combat/team_select_node.csb"}, Make<UITeamSelectNode>};

}  // namespace
