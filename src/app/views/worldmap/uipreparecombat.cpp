#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/occupying.h"
#include "engine/button.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/economy/amounttext.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

struct HeadSoldier : Scope {
    Member<engine::Text> labelCount{*this, "labelCount"};
    Member<Node> panelSprite{*this, "panelSprite"};

    void Show(const script::Table& soldier, double count) {
        panelSprite->SetVisible(static_cast<bool>(soldier));
        if (soldier) SetIcon(*panelSprite, "head/" + soldier.Text("resid"));
        labelCount->SetVisible(count > 0);
        labelCount->SetText(SoldierAmount(count));
    }
};

// A building's guards beside the player's first team.
class UIPrepareCombat final : public ViewBase {
    Member<Button> buttonCombat{*this, "buttonCombat"}, buttonClose{*this, "buttonClose"};
    Members<HeadSoldier> own{*this, "headLeft"}, enemies{*this, "headRight"};
    Member<Node> panelBuildingImage{*this, "panelBuildingImage"};
    script::Table building;

    void onCreate(CallArgs args) override {  // the building's template, its picture, parent or nil
        building = args[0].AsTable();
        if (!args[1].IsNil()) SetIcon(*panelBuildingImage, args[1].Text(), {.ext = "", .anchor = {0.5f, 0}});
        buttonCombat->OnClick([this] { OccupyBuilding(building.Int("id")); });
        buttonClose->OnClick([this] { CloseSecondaryView(*this); });
        UpdatePlayerTeamInfo();
        UpdateMonsterTeamInfo();
        if (!args[2].IsNil()) OpenSecondaryView(*args.Need<Node>(2, "a node"), *this);
    }

    void UpdatePlayerTeamInfo() {
        const RecordList teams = Teams().GetAllTeams();
        const RecordList soldiers =
            teams.empty() ? RecordList() : AllRecords("teamsoldier", {{"teamId", teams.front()->dataId()}});
        size_t index = 0;
        for (HeadSoldier& slot : own) {
            const RecordPtr soldier = index < soldiers.size() ? soldiers[index] : nullptr;
            slot.Show(soldier ? Soldiers().GetSoldierTemplate(soldier->Int("tmplId")) : nullptr,
                      soldier ? soldier->Number("amount") : 0);
            ++index;
        }
    }

    void UpdateMonsterTeamInfo() {
        const script::Table team = CombatTeams().GetTeamTemplate(building.Int("monsterId")),
                            soldiers = team ? team.Sub("soldiers") : nullptr;
        int number = 0;
        for (HeadSoldier& slot : enemies) {
            const script::Table soldier = soldiers ? soldiers.Sub(++number) : nullptr;
            slot.Show(soldier ? Soldiers().GetSoldierTemplate(soldier.Int("tmplId")) : nullptr,
                      soldier ? soldier.Number("count") : 0);
        }
    }
};

const ViewClass prepareCombatView{
    "worldmap.uipreparecombat", {.layout = "ui/uipreparecombat.csb"}, Make<UIPrepareCombat>};

}  // namespace
