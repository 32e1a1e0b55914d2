// A team on the battle line of a city.
#pragma once
#include "app/views/war/battle/linefigure.h"

class UIWarBattleTeam final : public LineFigure {
  public:
    void doTeamTrans(double seconds, engine::Vec2 place);  // vanishes here and appears at `place`
    void doTeamCar();                                      // its war chariot throws a stone, if it has one

  private:
    void onCreate(CallArgs args) override;
    void BeforeActing() override { updateCost(); }
};
