// A team on the battle line of a city. What it is to do waits in a queue: one action after another, and in
// between it stands.
#pragma once
#include <deque>

#include "app/views/war/battle/linefigure.h"
#include "engine/action.h"

class UIWarBattleTeam final : public LineFigure {
  public:
    using Action = std::function<void()>;  // a call of one of those below
    void pushTeamAction(Action action = nullptr);

    void doTeamMove(double seconds, engine::Vec2 place);
    void doTeamTrans(double seconds, engine::Vec2 place);  // vanishes here, appears there
    void doTeamWait(double seconds);
    void doTeamCar();  // its war chariot throws a stone, if it has one
    void doTeamDead(double seconds);
    void doTeamBack();  // walks off

  private:
    void onCreate(CallArgs args) override;
    void Finish(std::vector<engine::ActionPtr> steps);

    std::deque<Action> actions;
    bool busy = false;
};
