#include "app/views/war/battle/actingfigure.h"

#include "app/controls/rowplaces.h"

using namespace engine;

void ActingFigure::PlaceName() {
    constexpr float behindCountry = 40;
    if (!IsPlacedByParent(*lbHeroName)) lbHeroName->SetPosition(behindCountry, lbHeroName->Position().y);
}

void ActingFigure::pushTeamAction(Action action) {
    if (action) actions.push_back(std::move(action));
    BeforeActing();
    if (busy) return;
    if (actions.empty()) return turnToDefault();
    const Action next = std::move(actions.front());
    actions.pop_front();
    next();
}

void ActingFigure::RunAction(std::vector<ActionPtr> steps) {
    busy = true;
    steps.push_back(Call([this] {
        busy = false;
        pushTeamAction();
    }));
    Run(Sequence(std::move(steps)));
}

void ActingFigure::doTeamMove(double seconds, Vec2 place) {
    Play("walk");
    RunAction({MoveTo(seconds, place)});
}

void ActingFigure::doTeamWait(double seconds) { RunAction({Wait(seconds)}); }

void ActingFigure::doTeamDead(double seconds) {
    busy = true;
    Run(Sequence({FadeOut(seconds), RemoveSelf()}));
}

void ActingFigure::doTeamBack() {
    constexpr double seconds = 1.5;
    constexpr float way = 100;
    busy = true;
    Play("walk");
    const float side = soldierScaleX;
    Face(-side);
    Run(Sequence({Parallel({FadeOut(seconds), MoveBy(seconds, {-way * side, 0})}), RemoveSelf()}));
}
