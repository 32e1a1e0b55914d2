// A team on a battle line that does one thing after another. What it is to do waits in a queue; in between it
// stands.
#pragma once
#include <deque>
#include <functional>

#include "app/views/war/battle/teamfigure.h"
#include "engine/action.h"

class ActingFigure : public TeamFigure {
  public:
    using Action = std::function<void()>;  // a call of one of those below
    void pushTeamAction(Action action = nullptr);

    void doTeamMove(double seconds, engine::Vec2 place);
    void doTeamWait(double seconds);
    void doTeamDead(double seconds);
    void doTeamBack();  // walks off

  protected:
    void PlaceName();
    virtual void BeforeActing() {}
    void Finish(std::vector<engine::ActionPtr> steps);  // then the next action

    bool busy = false;

  private:
    std::deque<Action> actions;
};
