// Soldiers of one team, or of the reserve, that can be raised to the current level of their type. The price
// is the difference between the training costs of the two levels.
#pragma once
#include "app/controls/sliderbar.h"
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"

class UITinyVeteranSoldier final : public ViewBase {
  public:
    void Show(const script::Table& group);  // {teamId, tmplId, level, soldierLv, amount}

  private:
    void ShowCosts(int amount);
    void Upgrade();

    Member<engine::Node> soldierIcon{*this, "soldierIcon"}, lyHomeSoldier{*this, "lyHomeSoldier"},
        homeSoldierCost{*this, "homeSoldierCost"}, lyTeamSoldier{*this, "lyTeamSoldier"},
        teamSoldierCost{*this, "teamSoldierCost"};
    Member<engine::Text> soldierName{*this, "soldierName"}, soldierLevel{*this, "soldierLevel"},
        soldierSubLv{*this, "soldierSubLv"}, soldierLevelNext{*this, "soldierLevelNext"},
        soldierSubLvNext{*this, "soldierSubLvNext"}, heroName{*this, "heroName"},
        soldierAmt{*this, "soldierAmt"};
    Member<engine::Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"},
        btUpgrade{*this, "btUpgrade"};
    Member<engine::Slider> sliderBuy{*this, "sliderBuy"};

    script::Table veteranSoldier;
    int count_ = 0;
    CostList needCosts;
    std::optional<UISliderBar> homeSoldierSlider;
};
