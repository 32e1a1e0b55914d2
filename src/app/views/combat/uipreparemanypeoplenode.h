// "combat.uipreparemanypeoplenode": a team in a fight over a city, with the hero in front of the soldiers.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "record/names/army.h"

class UIPrepareManyPeopleNode final : public ViewBase {
  public:
    // A team of the player, null for an empty card.
    void ShowTeam(const PtrTo<record::team>& team);
    // Shows the stacks without gaps, or at their positions with `keepsPlaces`.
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

// Adds a card to the middle of a slot.
std::shared_ptr<UIPrepareManyPeopleNode> AddTeamCard(engine::Node& slot);
