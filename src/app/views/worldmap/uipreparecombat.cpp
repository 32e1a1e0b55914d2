#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/occupying.h"
#include "config/fights.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/standin.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/economy/amounttext.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

constexpr int places = 5;  // on each side

void ShowSoldier(Node& side, int place, const config::soldiertype& soldier, double count) {
    Node &head = FindPart(side, "head_soldier_" + std::to_string(place)),
         &panel = FindPart(head, "panel_sprite");
    panel.SetVisible(static_cast<bool>(soldier));
    const NodePtr sprite = panel.Find("sprite_head");
    if (soldier) SetIcon(sprite ? *sprite : panel, "head/" + soldier.resid());
    auto& label = FindPart<engine::Text>(head, "label_count");
    label.SetVisible(count > 0);
    label.SetText(SoldierAmountText(count));
}

// Shows a building's guards beside the player's first team.
class UIPrepareCombat final : public ViewBase {
    config::landplace building;

    void onCreate(CallArgs args) override {  // args: building template, its picture, parent or nil
        building = args[0].AsTable();
        Node& layout = *getResourceNode();
        if (!args[1].IsNil())
            SetIcon(FindPart(layout, "panel_building_image"), args[1].Text(),
                    {.ext = "", .anchor = {0.5f, 0}});
        FindPart<Button>(layout, "button_combat").OnClick([this] { OccupyBuilding(building.id()); });
        FindPart<Button>(layout, "button_close").OnClick([this] { CloseSecondaryView(*this); });
        UpdatePlayerTeamInfo();
        UpdateMonsterTeamInfo();
        if (!args[2].IsNil()) OpenSecondaryView(*args.GetOrThrow<Node>(2, "a node"), *this);
    }

    void UpdatePlayerTeamInfo() {
        const KeepCurrent kept(*this, [this] { UpdatePlayerTeamInfo(); });
        const PtrsTo<record::team> teams = Teams().GetAllTeams();
        const auto soldiers = teams.empty()
                                  ? PtrsTo<record::teamsoldier>()
                                  : AllRecords<record::teamsoldier>({.teamId = teams.front()->dataId()});
        Node& side = FindPart(*getResourceNode(), "head_left");
        for (int place = 1; place <= places; ++place) {
            const PtrTo<record::teamsoldier> soldier =
                place <= std::ssize(soldiers) ? soldiers[static_cast<size_t>(place - 1)] : nullptr;
            ShowSoldier(side, place, soldier ? Soldiers().GetSoldierTemplate(soldier->tmplId()) : nullptr,
                        soldier ? soldier->amount() : 0);
        }
    }

    void UpdateMonsterTeamInfo() {
        const auto soldiers = CombatTeams().GetTeamTemplate(building.monsterId()).soldiers();
        Node& side = FindPart(*getResourceNode(), "head_right");
        for (int place = 1; place <= places; ++place) {
            const config::guardstack soldier = soldiers.Sub(place);
            const int64_t kind = soldier.tmplId();
            ShowSoldier(side, place, kind ? Soldiers().GetSoldierTemplate(kind) : nullptr, soldier.count());
        }
    }
};

const ViewClass prepareCombatView{
    "worldmap.uipreparecombat", {.layout = "ui/uipreparecombat.csb"}, Make<UIPrepareCombat>};

}  // namespace
