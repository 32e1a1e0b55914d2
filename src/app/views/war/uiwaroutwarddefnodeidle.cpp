#include "app/views/war/uiwaroutwarddefnodeidle.h"

#include "app/views/base/dropwidgets.h"
#include "record/battles.h"
#include "rules/economy/dropmanager.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"

// args: facing, {battleTeams, battlepos}, drawing order, unused, callback
void UIWaroutwardDefNodeIdle::onCreate(CallArgs args) {
    const script::Value &item = args[1], mark = item["battlepos"];
    const auto record = item["battleTeams"].As<record::warbattleteam>();
    if (!record || record->teamId() == 0) return;
    teamId = record->teamId();
    dataId = record->dataId();
    callback = args[4].AsFunction();
    ShowTeamAtGate(WarTeam::Of(record), args[0].Int() != 1);
    if (!mark.IsNil()) (mark["defDataId"].Int() > 0 ? watchImage : weaponImage)->SetVisible(true);
    if (const script::Table drop =
            team.dropkeyId > 0 ? War().GetWarCityNpcDropCofig(team.dropkeyId) : nullptr) {
        reward->SetVisible(true);
        SetDrop(Drop(drop), {.icon = &*asndIcon, .amount = &*asamount, .keepsAmount = true});
    }
    StartReporting(*lyBg);
}

void UIWaroutwardDefNodeIdle::IsVisibleView(bool visible) {
    SetVisible(visible);
    if (!teamId) return;
    lyBg->StopActions();
    if (visible) StartReporting(*lyBg);
}

const script::Methods* UIWaroutwardDefNodeIdle::ScriptMethods() const {
    static const script::Methods methods{
        {{"IsVisibleView", script::Method<&UIWaroutwardDefNodeIdle::IsVisibleView>}},
        GateFigure::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass waroutwardDefNodeIdleView{"war.uiwaroutwarddefnodeidle", {}, Make<UIWaroutwardDefNodeIdle>};
}
