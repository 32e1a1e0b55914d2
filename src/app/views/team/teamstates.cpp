// The team page's status area: what the team is doing, and the buttons for it.
#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/qualityutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/team/tiredness.h"
#include "app/views/team/uiteampage.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/lands.h"
#include "message/raids.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/city.h"
#include "record/warmap.h"
#include "record/world.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marches.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/raidreport.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {

std::string RemainingText(int64_t seconds, bool withSeconds = false) {
    if (seconds >= 3600) return GetDesc("{1}小时", seconds / 3600);
    int64_t minutes = seconds / 60;
    if (minutes > 0)
        return withSeconds ? GetDesc("{1}分{2}秒", minutes, seconds % 60) : GetDesc("{1}分钟", minutes);
    return GetDesc("{1}秒", seconds);
}

PtrTo<record::wararmy> ArmyOf(const PtrTo<record::team>& team) {
    return team ? OneRecord<record::wararmy>({.teamId = team->dataId(), .armyPlayerId = PlayerId()})
                : nullptr;
}

}  // namespace

void UITeamPage::ShowOption(int number, const std::string& title, std::function<void()> tapped) {
    Option& option = btnOpt[number];
    option.Root().SetVisible(true);
    option.btnTitle->SetText(GetDesc(title));
    option.Self().OnClick(std::move(tapped));
    if (option.dotAcitiviy) option.dotAcitiviy->SetVisible(team && Teams().CanTeamAddSoldier(team));
}

void UITeamPage::ShowState() {
    const KeepCurrent kept(*this, [this] { ShowState(); });
    const TeamState state = team ? TeamState::Of(*team) : TeamState();
    for (Node* part : {static_cast<Node*>(&*labelTimes), static_cast<Node*>(&*labelStatus),
                       static_cast<Node*>(&*btSpeedUp)})
        part->SetVisible(false);
    for (Option& option : btnOpt) option.Root().SetVisible(false);
    ShowTiredness();
    auto army = ArmyOf(team);
    if (state.IsAway() && army && IsInFuture(army->deadTime())) return ShowDeadState(army);
    if (state.IsIdle() && !state.IsAway()) return ShowIdleState();
    if (state.doing == TEAM_STATUS_GATHER) return ShowGatheringState();
    if (state.doing == TeamState::atWar) return ShowWarState(army);
    if (state.doing == TEAM_STATUS_RAID) return ShowRaidState();
    if (state.doing == TEAM_STATUS_PATHBREAK) {
        auto breaking = OneRecord<record::warpathbreakarmy>({.teamId = team->dataId()});
        return ShowStatusText(
            breaking ? GetDesc("行军中剩余{1}", RemainingText(SecondsUntil(breaking->moveEndTime())))
                     : GetDesc("队伍正在忙碌中"));
    }
    const bool isStationed = army && army->status() == 0;
    ShowStatusText(GetDesc(isStationed                         ? "部队驻扎中"
                           : state.doing == TEAM_STATUS_COMBAT ? "队伍战斗中"
                           : state.doing == TEAM_STATUS_DEAD   ? "队伍复活中"
                                                               : "部队驻扎中"));
    if (isStationed) ShowOption(2, "快速补兵", [this] { AutoRecover(); });
}

void UITeamPage::ShowStatusText(const std::string& text) {
    labelStatus->SetVisible(true);
    labelStatus->SetText(text);
}

void UITeamPage::ShowTiredness() {
    const double points = team ? static_cast<double>(TiredPoints(team->tiredTime())) : 0;
    lyTired->SetVisible(points > 0);
    if (points == 0) return;
    tiredBar->SetPercent(static_cast<float>(points));
    SetLocalString(*lbTired, points, 100);
    SetTiredColor(*tiredBar, points);
    SetTiredColor(*lbTired, points);
    btTiredHint->OnClick([this] {
        AppStatic->createViewAs<HintBase>("team.hintteamtired", team)
            ->ShowBeside(*btTiredHint, HintSide::Down);
    });
}

void UITeamPage::ShowIdleState() {
    if (lyTired->IsVisible())
        ShowOption(1, "消除疲劳",
                   [this] { lyTired->IsVisible() ? ClearTiredness(*this, team) : SwitchHero(); });
    else
        ShowOption(1, team ? "切换英雄" : "添加英雄", [this] { SwitchHero(); });
    ShowOption(2, "自动补兵", [this] { AutoAddAndRefresh(); });
}

void UITeamPage::ShowDeadState(const PtrTo<record::wararmy>& army) {
    lyTired->SetVisible(false);
    labelTimes->SetVisible(true);
    btSpeedUp->SetVisible(true);
    const int64_t left = SecondsUntil(army->deadTime());
    labelTimes->SetText(GetDesc("{1}后复活", RemainingText(left, true)));
    const double price = CanReviveForFree() ? 0 : static_cast<double>(Teams().GetReliveCost(left));
    speedUpCost->SetVisible(price > 0);
    speedUpFree->SetVisible(price <= 0);
    if (price > 0) SetCost(*speedUpCost, {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price}, {.noHint = true});
    btSpeedUp->OnClick([this, army] { Revive(army); });
    ShowOption(2, "快速补兵", [this] { AutoAddAndRefresh(); });
}

void UITeamPage::Revive(const PtrTo<record::wararmy>& army) {
    int64_t price = CanReviveForFree() ? 0 : Teams().GetReliveCost(SecondsUntil(army->deadTime()));
    auto send = WeakCallback([this] {
        AskServer(*this, request::War_ReviveTeam{.playerId = PlayerId(), .teamId = team->dataId()});
    });
    if (price <= 0) return send();
    Confirm({.text = GetDesc("是否要花费{1}{2}，立即复活部队？", price, GetDesc("gold")), .ok = send});
}

void UITeamPage::ShowGatheringState() {
    auto field = OneRecord<record::respoint>({.teamId = team->dataId()});
    if (!field) return ShowStatusText(GetDesc("队伍正在忙碌中"));
    int64_t building = field->buildId();
    const config::landplace tmpl = GetManager<BuildingManager>().GetBuildingTmpl(building);
    if (!tmpl) return printMismatch("can't find building template %d", building);
    if (tmpl.buildingtype() != "respoint")
        return printMismatch("building template %d not respoint", building);
    const config::field kind = ResPoints().GetResPointTmpl(tmpl.param());
    if (!kind) return printMismatch("can't find respoint template %d", tmpl.param());
    const int64_t end = field->startTime() + kind.gatherTime();
    ShowOption(1, "加速采集", [building, end] {
        auto price = static_cast<double>((SecondsUntil(end) + 59) / 60 * 10);
        if (AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price}))
            AskServer(request::Building_ResPointAccel{.buildId = building});
    });
    ShowOption(2, "取消采集", [building] {
        if (!IsHastyTap()) TellServer(request::Building_ResPointCancel{.buildId = building});
    });
}

void UITeamPage::ShowWarState(const PtrTo<record::wararmy>& army) {
    if (!army || army->moveEndTime() == 0) return ShowStatusText(GetDesc("国战中"));
    const auto further = static_cast<int64_t>(NextCities(*army).size());
    const int64_t left =
        further ? LogicGlobalDef.Int("War_ArmyMoveTime") * further : SecondsUntil(army->moveEndTime());
    ShowStatusText(GetDesc("行军中剩余{1}", RemainingText(left)));
    ShowOption(2, "快速补兵", [this] { AutoAddAndRefresh(); });
}

void UITeamPage::ShowRaidState() {
    for (const auto& raid : AllRecords<record::raidarmy>({.raidPlayerType = 0, .raidPlayerId = PlayerId()}))
        if (OneRecord<record::dsArmyteam>({.armyId = raid->dsArmyId(), .teamId = team->dataId()}))
            return ShowStatusText(GetDesc("行军中剩余{1}", RemainingText(SecondsUntil(raid->endTime()))));
    const auto post = WallPostOf(*team);
    if (!post) return ShowStatusText(GetDesc("队伍正在忙碌中"));
    ShowStatusText(GetDesc("部队防守中"));
    ShowOption(2, "停止防守", [this, place = post->pos()] {
        AskServer(*this, request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = place, .teamId = 0});
    });
}
