// "combat.uipreparemanypeoplenode": a team among those that fight over a city, its hero before its soldiers.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"

class UIPrepareManyPeopleNode final : public ViewBase {
  public:
    void ShowTeam(const RecordPtr& team);  // of the player; null: nobody
    // Its stacks one after the other, or each in its place.
    void ShowTeamInfo(const script::Table& team, bool hidesHints = true, bool keepsPlaces = false);
    engine::Node& GetTouchNode() const { return *bgContainer; }
    SoldierSlots& Soldiers() { return soldiers_; }

  private:
    void ShowHero(const script::Value& hero);

    Member<engine::Node> node{*this, "node"}, heroHead{*this, "heroHead"}, bgContainer{*this, "bgContainer"};
    Members<engine::Node> nodeSoldier{*this, "nodeSoldier"};
    SoldierSlots soldiers_{nodeSoldier, 0.47f};
    std::shared_ptr<UIHeroHead> hero_;
};

// In the middle of a slot.
std::shared_ptr<UIPrepareManyPeopleNode> AddTeamCard(engine::Node& slot);
