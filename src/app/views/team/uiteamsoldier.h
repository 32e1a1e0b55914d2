// A troop's card on the team page. The page handles its touches.
#pragma once
#include "app/views/soldier/uiteamsoldier.h"
#include "record/names/army.h"
#include "rules/army/formation.h"

class UITeamPageSoldier final : public UITeamSoldier {
  public:
    void Show(const Formation::Troop& troop, double capacity, const PtrTo<record::hero>& hero);
    bool IsVeteran() const;  // its soldiers are below the current level of their type
    const script::Methods* ScriptMethods() const override { return ViewBase::ScriptMethods(); }

  private:
    void onCreate(CallArgs) override;
    void reCreate() override;

    std::optional<Formation::Troop> troop_;
    double maxSoldier_ = 0;
    PtrTo<record::hero> hero_;
};

// Converts a troop or a stack of the reserve to the table that cards and tooltips read.
script::Value AsValue(const Formation::Troop& troop);
