// A team that defends or attacks the capital in the war's tutorial.
#pragma once
#include "app/views/war/battle/actingfigure.h"

class UIWarBattleTeamGuide final : public ActingFigure {
    void onCreate(CallArgs args) override;
};
