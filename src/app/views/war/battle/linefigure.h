// A team of a battle inside a city: with its chariots, the reward for beating it, its losses and its number
// of consecutive wins.
#pragma once
#include "app/views/war/battle/actingfigure.h"
#include "engine/loadingbar.h"
#include "record/names/battles.h"

class LineFigure : public ActingFigure {
  public:
    void updateKeepWin(int64_t wins);
    const PtrTo<record::warbattleteam>& BattleTeamRecord() const { return team.record; }
    engine::Node& AppearEffectNode() const { return *ndAppear; }

  protected:
    void ShowTeamInLine(const PtrTo<record::warbattleteam>& battleTeam, bool hasThrower);
    void updateCost();
    void HideLabels();  // call after its figures have left
    bool HasFireShot() const;  // the chariot's burning shot hasn't been used yet

    Maybe<engine::Node> ndCar{*this, "ndCar"}, ndNuCar{*this, "ndNuCar"};
    Member<engine::Node> ndAppear{*this, "ndAppear"};

  private:
    void ShowReward();

    Maybe<engine::Text> carLv{*this, "carLv"}, nuCarLv{*this, "nuCarLv"};
    Member<engine::Text> lbRwdVal{*this, "lbRwdVal"}, lbWinAmt{*this, "lbWinAmt"};
    Member<engine::Node> lyRwd{*this, "lyRwd"}, ndRwdIcon{*this, "ndRwdIcon"};
    Member<engine::LoadingBar> hpBar{*this, "hpBar"};
    int64_t keepWin = 0;
};
