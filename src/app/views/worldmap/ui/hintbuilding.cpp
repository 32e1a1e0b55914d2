#include "app/controls/app.h"
#include "app/controls/component/hintbase.h"
#include "app/controls/component/viewutil.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/drop/dropwidgets.h"
#include "app/models/worldmap/occupying.h"
#include "engine/button.h"
#include "native/msgtag.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// What any building of the world map is, who guards it, and what can be done there: for kinds without a hint
// of their own.
class HintBuilding final : public HintBase {
    Member<engine::Text> lbTitle{*this, "lbTitle"}, lbDesc{*this, "lbDesc"}, lbEnemy{*this, "lbEnemy"};
    Member<Node> ndRewards{*this, "ndRewards"}, ndReward{*this, "ndReward"};
    Member<Button> btGo{*this, "btGo"};
    script::Table tmpl;
    std::string type;

    void onCreate(CallArgs args) override {  // the building's template id
        tmpl = Buildings().GetBuildingTmpl(args[0].Int());
        type = tmpl.Text("buildingtype");
        const bool isHeld = Buildings().IsBuildingOccupied(tmpl.Int("id"));
        lbTitle->SetText(tmpl.Text("name"));
        lbDesc->SetText(tmpl.Text("enemyDesc"));
        lbDesc->SetVisible(!isHeld && tmpl.Has("enemyDesc"));
        ShowGuards(isHeld);
        const DropList rewards = ReadDrops(tmpl.Sub("dropList"));
        ndRewards->SetVisible(!rewards.empty());
        SetNodeDropAry(rewards, *ndReward, true);
        const char* action = ActionText(isHeld);
        btGo->SetVisible(action != nullptr);
        if (action) btGo->SetTitle(GetDesc(action));
        btGo->OnClick([this] { Go(); });
    }

    void ShowGuards(bool isHeld) {
        const int64_t id = tmpl.Int("monsterId");
        const script::Table row =
            isHeld || id == 0 ? script::Table() : GetManager<CombatTeamMgr>().GetMonsterTemplate(id);
        lbEnemy->SetVisible(bool(row));
        if (!row) return;
        int teams = 0;
        for (const char* team : {"team1", "team2", "team3"}) teams += row.Int(team) > 0;
        SetLocalString(*lbEnemy, row.Int("level"), teams);
    }

    const char* ActionText(bool isHeld) const {
        if (type == "playerfort") return "进入主城";
        if (type == "monster") return "战斗";
        if (isHeld) return nullptr;
        if (type == "transfer") return "激活";
        return tmpl.Int("monsterId") > 0 ? "战斗" : "占领";
    }

    void Go() {
        const int64_t id = tmpl.Int("id");
        if (type == "playerfort") {
            AppStatic->enterScene("city.uicity");
            return;
        }
        HideHint();
        if (type == "monster")
            Combats().DoStartCombat(MSG_TAG::Map_Monster, {id});
        else
            OccupyBuilding(id);
    }
};

const ViewClass view{
    "worldmap.ui.hintbuilding", {.layout = "ui/worldmap/hint_building.csb"}, Make<HintBuilding>};

}  // namespace
