#include "app/views/raid/uidispatchnode.h"

#include "app/views/team/defenderrow.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIDispatchNode::onUpdate(const PtrTo<record::team>& team, std::function<void()> choose,
                              std::function<void()> clear) {
    head->Update(team ? script::Value(GetRecord<record::hero>(team->heroId())) : script::Value());
    soldiers.ShowTeam(team);
    power.Show(team ? std::floor(Soldiers().GetTeamFightPower(team->dataId())) : 0);
    btnOpt[1].btnTitle->SetText(GetDesc(team ? "更换部队" : "选择部队"));
    btnOpt[1].RootAs<Button>().OnClick(std::move(choose));
    btnOpt[2].Root().SetVisible(team != nullptr);
    btnOpt[2].btnTitle->SetText(GetDesc("停止作战"));
    btnOpt[2].RootAs<Button>().OnClick(std::move(clear));
}

namespace {
const ViewClass dispatchNodeView{
    "raid.uidispatchnode", {.layout = "ui/campaign_battle/battle_expedition_node.csb"}, Make<UIDispatchNode>};
}
