#include "app/views/worldmap/ui/hintcommonbuilding.h"

#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/occupying.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "engine/layout.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"

using namespace engine;

void HintCommonBuilding::onCreate(CallArgs args) {
    if (lines_) {
        createResourceNode("ui/worldmap/hint_common_building.csb");
        const bool isOwn = Buildings().IsBuildingOccupied(args[0].Int());
        if (const NodePtr place = getResourceNode()->Find(isOwn ? "nodeDesc" : "nodeDescNotOccupy"))
            PutInto(*place, LoadLayout(lines_));
        BindLayout();
    }
    id = args[0].Int();
    tmpl = Buildings().GetBuildingTmpl(id);
    if (!tmpl) return;
    labelTitle->SetText(tmpl.name());
    labelDesc->SetText(tmpl.enemyDesc());
    labelDesc->SetVisible(tmpl.Has("enemyDesc"));

    const bool isHeld = IsHeld(), onlyGoes = ReplaceActions(*this, *btnGo, args[1]);
    nodeOccupy->SetVisible(isHeld);
    AvoidOverlap(*nodeOccupy, *labelTitle);
    const bool isGuarded = ShowGuards(tmpl, *labelEnemyLv, *labelEnemyNum);
    nodeEnemyInfo->SetVisible(!isHeld && isGuarded);
    if (!isGuarded) SetActionTitle(*btnCombat, GetDesc("占领"));
    nodeAction->SetVisible(true);
    btnCombat->SetVisible(!isHeld && !onlyGoes);
    btnVisit->SetVisible(isHeld && !onlyGoes);

    btnCombat->OnClick([this] { Occupy(); });
    RegisterGuidePlace(*this, "conquest", [this, isGuarded](int64_t place) {
        const bool mayGo = place == id && btnCombat->IsVisible() && !(isGuarded && NeedsSoldiersFor(id));
        return mayGo ? GuidePlace{btnCombat->Self()} : GuidePlace();
    });
    btnVisit->OnClick([this] { EnterBuilding(); });
    nodeDesc->SetVisible(isHeld);
    nodeDescNotOccupy->SetVisible(!isHeld);
    if (!isHeld)
        for (const NodePtr& lines : std::vector(nodeDesc->Children())) lines->Reparent(*nodeDescNotOccupy, 0);
    ShowDesc(isHeld);
}

bool HintCommonBuilding::IsHeld() const { return Buildings().IsBuildingOccupied(id); }

// Takes the building. If a request was sent, the hint stays until the reply arrives.
void HintCommonBuilding::Occupy() {
    const auto asked = OccupyBuilding(id, WeakCallback([this] { HideHint(); }));
    if (asked != OccupyResult::Requested) HideHint();
}

void HintCommonBuilding::EnterBuilding() {
    if (!IsHeld()) return;
    HideHint();
    OpenFeature(panel_, id);
}
