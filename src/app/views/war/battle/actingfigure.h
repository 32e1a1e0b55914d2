// A team on a battle line that performs one action after the other. Pending actions wait in a queue. Between
// actions the team stands.
#pragma once
#include <deque>
#include <functional>

#include "app/views/war/battle/teamfigure.h"
#include "engine/action.h"

class ActingFigure : public TeamFigure {
  public:
    using Action = std::function<void()>;  // a call of one of the functions below
    void pushTeamAction(Action action = nullptr);

    void doTeamMove(double seconds, engine::Vec2 place);
    void doTeamWait(double seconds);
    void doTeamDead(double seconds);
    void doTeamBack();  // walks off and disappears

  protected:
    void PlaceName();
    virtual void BeforeActing() {}
    void RunAction(std::vector<engine::ActionPtr> steps);  // runs the steps, then the next action

    bool busy = false;

  private:
    std::deque<Action> actions;
};
