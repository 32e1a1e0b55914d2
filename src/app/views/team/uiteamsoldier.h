// The card of a troop on the page where teams are edited. Its touches belong to the page.
#pragma once
#include "app/views/soldier/uiteamsoldier.h"
#include "rules/army/formation.h"

class UITeamPageSoldier final : public UITeamSoldier {
  public:
    void Show(const Formation::Troop& troop, double capacity, const RecordPtr& hero);
    bool IsVeteran() const;  // its soldiers are below their type's level
    const script::Methods* ScriptMethods() const override { return ViewBase::ScriptMethods(); }

  private:
    void onCreate(CallArgs) override;
    void reCreate() override;

    std::optional<Formation::Troop> troop_;
    double maxSoldier_ = 0;
    RecordPtr hero_;
};

// A troop or a stack of the reserve as cards and tooltips read it.
script::Value AsValue(const Formation::Troop& troop);
