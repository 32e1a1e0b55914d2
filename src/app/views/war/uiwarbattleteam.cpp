#include "app/views/war/uiwarbattleteam.h"

#include "app/controls/component/portraitutil.h"
#include "app/views/war/battle/appear.h"

using namespace engine;

void UIWarBattleTeam::onCreate(CallArgs args) {  // "warbattleteam" record, whether a wall stands
    const auto record = args[0].As<Record>();
    StandInLine(record, args[1].Truth() && record->Int("warChariot") > 0);
}

void UIWarBattleTeam::pushTeamAction(Action action) {
    if (action) actions.push_back(std::move(action));
    updateCost();
    if (busy) return;
    if (actions.empty()) return turnToDefault();
    const Action next = std::move(actions.front());
    actions.pop_front();
    next();
}

void UIWarBattleTeam::Finish(std::vector<ActionPtr> steps) {
    busy = true;
    steps.push_back(Call([this] {
        busy = false;
        pushTeamAction();
    }));
    Run(Sequence(std::move(steps)));
}

void UIWarBattleTeam::doTeamMove(double seconds, Vec2 place) {
    Play("walk");
    Finish({MoveTo(seconds, place)});
}

void UIWarBattleTeam::doTeamTrans(double seconds, Vec2 place) {
    ShowAppearing(Appearance());
    Finish({FadeOut(seconds / 2), Call([this, place] {
                SetPosition(place);
                ShowAppearing(Appearance());
            }),
            FadeIn(seconds / 2)});
}

void UIWarBattleTeam::doTeamWait(double seconds) { Finish({Wait(seconds)}); }

void UIWarBattleTeam::doTeamCar() {
    if (!ndCar->IsVisible()) return pushTeamAction();
    busy = true;
    SetSkeletonAnima(*ndCar, "skeleton/war/stonethrow", HasFire() ? "attack_fire" : "attack_stone", [this] {
        ndCar->Run(Sequence({FadeOut(0.3), Hide()}));
        busy = false;
        pushTeamAction();
    });
}

void UIWarBattleTeam::doTeamDead(double seconds) { Run(Sequence({FadeOut(seconds), RemoveSelf()})); }

void UIWarBattleTeam::doTeamBack() {
    constexpr double seconds = 1.5;
    constexpr float way = 100;
    Play("walk");
    const float side = soldierScaleX;
    Face(-side);
    Run(Sequence({Parallel({FadeOut(seconds), MoveBy(seconds, {-way * side, 0})}), RemoveSelf()}));
}

namespace {
const ViewClass view{"war.uiwarbattleteam", {}, Make<UIWarBattleTeam>};
}
