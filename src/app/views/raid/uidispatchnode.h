// A slot of a raid: the selected team, or a button that selects one.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/team/teampower.h"
#include "engine/button.h"
#include "record/names/army.h"

class UIDispatchNode final : public ViewBase {
  public:
    void onUpdate(const PtrTo<record::team>& team, std::function<void()> choose, std::function<void()> clear);

  private:
    struct Option : Scope {
        Member<engine::Text> btnTitle{*this, "btnTitle"};
    };
    void onCreate(CallArgs) override { head = AddHeroHead(*nodeHero, 0.74f); }

    Member<engine::Node> nodeHero{*this, "nodeHero"};
    Members<engine::Node> nodeSoldier{*this, "nodeSoldier"};
    TeamPower power{*this};
    Members<Option> btnOpt{*this, "btnOpt"};
    std::shared_ptr<UIHeroHead> head;
    SoldierSlots soldiers{nodeSoldier, 0.84f};
};
