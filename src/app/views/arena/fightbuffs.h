// The buffs on offer before an arena fight: the player's selection and its price.
#pragma once
#include <set>

#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class FightBuffs {
  public:
    explicit FightBuffs(Scope& view);

    void Reset(std::function<void()> onChange);  // clears the selection
    std::vector<int64_t> PickedBuffs() const;  // buff ids in display order
    double CrystalPrice() const;

  private:
    struct Offer : Scope {
        Maybe<engine::Node> ndIcon{*this, "ndIcon"};
        engine::NodePtr icon;  // `ndIcon`, or a node in the middle of the slot
    };
    void ToggleBuff(int place);
    void Refresh(int lastPicked);

    Members<Offer> fightBuff_;
    Member<engine::Text> lbBuffCost_;
    Member<engine::Node> lbBuffTitle_, lbBuffEmpty_;
    Member<engine::RichText> lbBuffEffect_;
    std::set<int> picked_;
    std::function<void()> onChange_;
};
