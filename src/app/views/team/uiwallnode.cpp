#include "app/views/team/uiwallnode.h"

#include "app/controls/common/localization.h"
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/viewutil.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/hero/heromanager.h"
#include "app/models/soldier/soldiermanager.h"
#include "app/views/base/features.h"

using namespace engine;

void UIWallNode::onCreate(CallArgs) {
    nodeTeamHero = AddHeroHead(*nodeHero, 0.74f);
    nodeTeamHero->Update(nullptr);
    for (Node& cell : nodeSoldier) {
        cards_.push_back(AddTeamSoldier(cell, 0.84f));
        cards_.back()->SetPosition(cell.GetSize().width / 2, cell.GetSize().height / 2);
    }
    btnOpt[1].RootAs<Widget>().OnClick([this] { Choose(); });
    btnOpt[2].RootAs<Widget>().OnClick([this] { Post(0); });
    btnOpt[1].btnTitle->SetText(GetDesc("选择部队"));
    btnOpt[2].btnTitle->SetText(GetDesc("停止防守"));
}

void UIWallNode::Show(int64_t place) {
    place_ = place;
    RecordPtr raid = OneRecord("raid"),
              army = raid ? GetRecord("dsArmy", raid->Int("defenceArmyId")) : nullptr;
    RecordPtr posted = army ? OneRecord("dsArmyteam", {{"armyId", army->dataId()}, {"pos", place}}) : nullptr;
    labelStatus->SetVisible(posted != nullptr);
    btnOpt[1].Root().SetVisible(!posted);
    btnOpt[2].Root().SetVisible(posted != nullptr);
    if (posted)
        ShowPosted(posted);
    else
        ShowFree();
}

void UIWallNode::ShowPosted(const RecordPtr& posted) {
    int64_t tmplId = posted->Int("heroTmplId"), level = posted->Int("heroLevel"),
            star = posted->Int("heroStar");
    nodeTeamHero->Update(script::Table::New({{"tmplId", tmplId}, {"level", level}, {"star", star}}));
    double capacity =
        Heroes().GetHeroAttrs(0, tmplId, static_cast<int>(star), static_cast<int>(level), false)["soldiers"] +
        posted->Number("soldiers");
    for (size_t i = 0; i < cards_.size(); ++i) {
        RecordPtr troop = OneRecord("dsArmyteamsoldier",
                                    {{"teamId", posted->dataId()}, {"pos", static_cast<int64_t>(i) + 1}});
        cards_[i]->SetVisible(troop != nullptr);
        if (troop) cards_[i]->Update(troop, capacity);
    }
    ShowPower(Soldiers().GetTeamFightPower(posted->Int("teamId")));
    labelStatus->SetText(GetDesc("部队防守中"));
}

void UIWallNode::ShowFree() {
    nodeTeamHero->Update(nullptr);
    for (const auto& card : cards_) card->SetVisible(false);
    ShowPower(0);
    GrayNode(btnOpt[1].Root(), !OneRecord("team", {{"status", TEAM_STATUS_IDLE}}));
}

void UIWallNode::ShowPower(double power) {
    SetLocalString(*lbTeamFightPower, power, power > 0 ? "" : "(" + GetDesc("尚未配置士兵") + ")", "");
}

void UIWallNode::Choose() {
    std::vector<script::Value> idle;
    for (const RecordPtr& team : AllRecords("team", {{"status", TEAM_STATUS_IDLE}}))
        idle.emplace_back(team->dataId());
    if (idle.empty()) return FloatMsg("没有空闲的队伍", false);
    OpenFeature("combat.uiteamselect", script::Table::List(idle), [this, life = Life()](CallArgs args) {
        if (!life.expired()) Post(args[0].Int());
    });
}

void UIWallNode::Post(int64_t teamId) {
    MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Raid_SetDefenceTeam, {PlayerId(), place_, teamId}, true,
                                     SafeAckFunc(*this, [](const TqrNetMsg& reply) {
                                         if (std::string refusal = reply.ReadString(); !refusal.empty())
                                             FloatMsg(refusal, false);
                                     }));
}

namespace {
const ViewClass view{"team.uiwallnode", {.layout = "ui/troops/troops_wall_node.csb"}, Make<UIWallNode>};
}
