#include "app/views/worldmap/ui/uimapresourcenode.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/portraitutil.h"
#include "app/models/combat/combatmanager.h"
#include "config/lands.h"
#include "message/lands.h"
#include "rules/economy/currencymanager.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"
#include "rules/world/respoint.h"

void UIMapResourceNode::onUpdate(const config::landplace& building, int currency) {
    constexpr int64_t mapUnit = 1000000;
    id_ = building.id();
    SetIcon(*currencyIcon, CurrencyIcon(currency));
    SetLocalString(*name, building.name());
    SetLocalString(*lbYield, HourlyYield(building));
    const config::circle map = Maps().getTransferMap(id_ / mapUnit);
    SetLocalString(*mapname, map ? map.name() : "");
    const bool isHeld = Buildings().IsBuildingOccupied(id_);
    get->SetVisible(isHeld);
    btnGiveup->SetVisible(isHeld);
    notGet->SetVisible(!isHeld);
    btnGet->SetVisible(!isHeld);
    btnGet->OnClick([this] { Occupy(); });
    btnGiveup->OnClick([this] { GiveUp(); });
}

void UIMapResourceNode::Occupy() {
    if (IsHastyTap()) return;
    if (Buildings().GetResLvOccypyNum().first <= Buildings().GetOccupiedResNum())
        return FloatMsg("你的矿场已满，请先放弃已占领的矿场", false);
    Combats().DoStartCombat(id_, request::Building_Occupy{.buildId = id_});
}

void UIMapResourceNode::GiveUp() {
    if (IsHastyTap()) return;
    if (!ResPoints().MayGiveUp()) return FloatMsg("今日放弃次数用完了", false);
    AskServerInBackground(request::Building_GiveUpOccupy{.buildId = id_});
}

namespace {
const ViewClass mapResourceNodeView{
    "worldmap.ui.uimapresourcenode", {.layout = "ui/worldmap/map_Mine_node.csb"}, Make<UIMapResourceNode>};
}
