#include "app/views/war/uiwaroutwardnode.h"

#include "app/controls/portraitutil.h"
#include "app/views/war/battle/appear.h"
#include "record/battles.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {
constexpr double showSeconds = 0.5, deadSeconds = 0.6, hopSeconds = 0.5;
constexpr float walkSpeed = 240, markHeight = 150;
const ViewClass warOutWardNodeView{"war.uiwaroutwardnode", {}, Make<UIWarOutWardNode>};
}  // namespace

// args: facing, a battle team's record or the description of a team.
void UIWarOutWardNode::onCreate(CallArgs args) {
    const auto record = args[1].As<record::warbattleteam>();
    ShowTeam(record ? WarTeam::Of(record) : WarTeam::FromGarrison(args[1].AsTable()), args[0].Int() < 0);
    if (record) onUpdateAssasin();
}

void UIWarOutWardNode::ShowCrossbow(int64_t level) {
    ndNuCar->SetVisible(true);
    nuCarLv->SetVisible(true);
    Mirror(*ndNuCar, soldierScaleX);
    Mirror(*nuCarLv, soldierScaleX);
    SetSkeletonAnima(*ndNuCar, SkeletonOrDefault("skeleton/weapon/", "32"), "idle");
    nuCarLv->SetText(GetDesc("Lv.{1}", level));
}

void UIWarOutWardNode::RunSteps(std::vector<ActionPtr> steps, Ended ended) {
    steps.push_back(Call([this, ended = std::move(ended)] {
        turnToDefault();
        if (ended) ended();
    }));
    Run(Sequence(std::move(steps)));
}

void UIWarOutWardNode::doTeamShow(Ended ended) {
    SetOpacity(0);
    PlayAppearEffect(*this);
    RunSteps({FadeIn(showSeconds)}, std::move(ended));
}

void UIWarOutWardNode::doTeamDead(Ended ended) {
    lyBg->SetTouchEnabled(false);
    Run(Sequence({FadeOut(deadSeconds), Call([ended = std::move(ended)] {
                      if (ended) ended();
                  }),
                  RemoveSelf()}));
}

void UIWarOutWardNode::doTeamTrans(Vec2 target, Ended ended) {
    PlayAppearEffect(*this);
    RunSteps({FadeOut(showSeconds), Call([this, target] {
                  SetPosition(target);
                  PlayAppearEffect(*this);
              }),
              FadeIn(showSeconds)},
             std::move(ended));
}

void UIWarOutWardNode::doTeamMove(Vec2 target) {
    Play("walk");
    RunSteps({MoveTo(Position().Distance(target) / walkSpeed, target)}, nullptr);
}

void UIWarOutWardNode::doTeamVictory(Ended ended) {
    Play("idle");
    SetSkeletonAnima(*ndIcon, heroSkPath, "attack");
    ndIcon->Run(JumpBy(2 * hopSeconds, {}, 24, 2));
    RunSteps({Wait(2 * hopSeconds)}, std::move(ended));
}

void UIWarOutWardNode::onUpdateAssasin() {
    const bool marked = OneRecord<record::assasinpos>({.defDataId = team.dataId}) != nullptr;
    if (marked == (assNode != nullptr)) return;
    if (!marked) return std::exchange(assNode, nullptr)->RemoveFromParent();
    assNode = New<Node>();
    assNode->SetPosition(0, markHeight);
    assNode->SetScale(0.5f);
    SetIcon(*assNode, "other/attack1");
    assNode->Run(Forever(Sequence({MoveBy(0.4, {0, 8}), MoveBy(0.4, {0, -8})})));
    AddChild(assNode, 1);
}
