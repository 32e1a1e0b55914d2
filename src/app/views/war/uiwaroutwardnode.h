// A team before a city's gate. Each action runs its callback once, at the end.
#pragma once
#include "app/views/war/battle/teamfigure.h"
#include "engine/action.h"

class UIWarOutWardNode final : public TeamFigure {
  public:
    using Ended = std::function<void()>;
    void doTeamShow(Ended ended = nullptr);
    void doTeamDead(Ended ended = nullptr);  // the team leaves the scene
    void doTeamTrans(engine::Vec2 target, Ended ended = nullptr);  // vanishes here and appears at `target`
    void doTeamMove(engine::Vec2 target);
    void doTeamVictory(Ended ended);
    void ShowCrossbow(int64_t level);
    void onUpdateAssasin();  // updates the mark of a team that an assassin has chosen

    int64_t BattleTeamId() const { return team.dataId; }
    engine::NodePtr assNode;  // mark of a team that an assassin has chosen; null while there is none

  private:
    void onCreate(CallArgs args) override;
    Maybe<engine::Node> ndNuCar{*this, "ndNuCar"};  // only in the defenders' layout
    Maybe<engine::Text> nuCarLv{*this, "nuCarLv"};
    void RunSteps(std::vector<engine::ActionPtr> steps, Ended ended);
};
