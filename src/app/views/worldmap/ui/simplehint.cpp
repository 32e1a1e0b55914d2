#include "app/views/worldmap/ui/simplehint.h"

#include "app/models/plotmgr.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "base/log.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

bool SimpleHint::Show(CallArgs args, const char* action) {  // args: building id, `go` for ReplaceActions()
    id = args[0].Int();
    building = Buildings().GetBuildingTmpl(id);
    const bool onlyGoes = ReplaceActions(*this, *btnGo, args[1]);
    btnOccupy->SetVisible(building && action && !onlyGoes);
    nodeAction->SetVisible(btnOccupy->IsVisible() || onlyGoes);
    if (!building) return false;
    labelTitle->SetText(building.name());
    labelInfo->SetText(building.enemyDesc());
    if (action) SetActionTitle(*btnOccupy, GetDesc(action));
    return !onlyGoes;
}

void SimpleHint::RepeatStory() const {
    printInfo("building:%d is occupied, force play client plot", id);
    Plots().ForceOpenPlot(building.param());
}
