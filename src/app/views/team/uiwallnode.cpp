#include "app/views/team/uiwallnode.h"

#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/views/base/features.h"
#include "message/raids.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamstate.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIWallNode::onCreate(CallArgs) {
    row.Build();
    if (btSpeedUp) btSpeedUp->SetVisible(false);
    btnOpt[1].RootAs<Widget>().OnClick([this] { Choose(); });
    btnOpt[2].RootAs<Widget>().OnClick([this] { SetDefenceTeam(0); });
    btnOpt[1].btnTitle->SetText(GetDesc("选择部队"));
    btnOpt[2].btnTitle->SetText(GetDesc("停止防守"));
}

static PtrsTo<record::team> TeamsForWall() {
    auto teams = AllRecords<record::team>();
    std::erase_if(teams, [](const auto& team) { return !TeamState::Of(*team).IsFree(); });
    return teams;
}

void UIWallNode::Show(int64_t place) {
    place_ = place;
    const auto raid = PlayerRaidRecord();
    const auto posted =
        raid ? OneRecord<record::dsArmyteam>({.pos = place, .armyId = raid->defenceArmyId()}) : nullptr;
    labelStatus->SetVisible(posted != nullptr);
    labelStatus->SetText(GetDesc("部队防守中"));
    btnOpt[1].Root().SetVisible(!posted);
    btnOpt[2].Root().SetVisible(posted != nullptr);
    row.Show(posted ? DefenderOf(*posted) : Defender(), false);
    power.Show(posted ? Soldiers().GetTeamFightPower(posted->teamId()) : 0);
    if (!posted) GrayNode(btnOpt[1].Root(), TeamsForWall().empty());
}

void UIWallNode::Choose() {
    const PtrsTo<record::team> idle = TeamsForWall();
    if (idle.empty()) return FloatMsg("没有空闲的队伍", false);
    OpenFeature("raid.uiteamselect", script::ToScript(idle).first, WeakCallback([this](CallArgs args) {
                    SetDefenceTeam(args[0].GetOrThrow<Record>().dataId());
                }));
}

void UIWallNode::SetDefenceTeam(int64_t teamId) {
    AskServer(*this, request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = place_, .teamId = teamId});
}

namespace {
const ViewClass wallNodeView{
    "team.uiwallnode", {.layout = "ui/troops/troops_wall_node.csb"}, Make<UIWallNode>};
}
