#include "app/views/worldmap/ui/hintcommonbuilding.h"

#include "app/controls/common/localization.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/viewutil.h"
#include "app/models/combatteam/combatteammgr.h"
#include "app/models/worldmap/buildingmanager.h"
#include "app/views/base/features.h"
#include "base/log.h"

using namespace engine;

void HintCommonBuilding::onCreate(CallArgs args) {
    id = args[0].Int();
    tmpl = Buildings().GetBuildingTmpl(id);
    if (!tmpl) return;
    labelTitle->SetText(tmpl.Text("name"));
    labelDesc->SetText(tmpl.Text("enemyDesc"));
    labelDesc->SetVisible(tmpl.Has("enemyDesc"));

    const bool isHeld = IsHeld(), onlyGoes = args[1].type() == script::Type::Function;
    nodeOccupy->SetVisible(isHeld);
    nodeEnemyInfo->SetVisible(false);
    btnCombat->SetVisible(!isHeld && !onlyGoes);
    btnVisit->SetVisible(isHeld && !onlyGoes && HasFeature(panel_));
    btnGo->SetVisible(onlyGoes);
    if (!isHeld) ShowGuards();

    btnCombat->OnClick([this] { Occupy(); });
    btnVisit->OnClick([this] { EnterBuilding(); });
    if (onlyGoes)
        btnGo->OnClick([this, go = args[1].AsFunction()] {
            HideHint();
            go();
        });
    ShowDesc(isHeld);
}

bool HintCommonBuilding::IsHeld() const { return Buildings().IsBuildingOccupied(id); }

void HintCommonBuilding::ShowGuards() {
    const int64_t monster = tmpl.Int("monsterId");
    if (monster <= 0) return btnCombat->SetTitle(GetDesc("占领"));
    const script::Table guards = GetManager<CombatTeamMgr>().GetMonsterTemplate(monster);
    if (!guards) return printError("can't find monster template %d", monster);
    int teams = 0;
    for (const char* team : {"team1", "team2", "team3"}) teams += guards.Int(team) > 0;
    SetLocalString(*labelEnemyLv, guards.Int("level"));
    SetLocalString(*labelEnemyNum, teams);
    nodeEnemyInfo->SetVisible(true);
}

// Where the server is asked, the hint stays until it has answered.
void HintCommonBuilding::Occupy() {
    const auto asked = Buildings().OccupyBuilding(id, SafeAckFunc(*this, [this] { HideHint(); }));
    if (asked != BuildingManager::Occupying::Asked) HideHint();
}

void HintCommonBuilding::EnterBuilding() {
    if (!IsHeld()) return;
    HideHint();
    OpenFeature(panel_, id);
}

const script::Methods* HintCommonBuilding::ScriptMethods() const {
    static const script::Methods methods{
        {{"EnterBuilding", script::Method<&HintCommonBuilding::EnterBuilding>}}, HintBase::ScriptMethods()};
    return &methods;
}
