// A stack of the reserve: soldiers of one type and level that aren't in a team.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/army.h"
#include "rules/army/formation.h"

class UIHomeSoldier final : public ViewBase {
  public:
    void Update(const std::optional<Formation::Troop>& stack, const PtrTo<record::hero>& hero);
    engine::Widget& GetTouchNode() const { return *bgContainer; }

    std::optional<Formation::Troop> homeSoldierData;
    PtrTo<record::hero> heroData;
    bool isVeteran = false;  // below the current level of its type

  private:
    Member<engine::Widget> bgContainer{*this, "bgContainer"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, nodeLvUp{*this, "nodeLvUp"},
        imgSkillMatch{*this, "imgSkillMatch"}, ndSkillIcon{*this, "ndSkillIcon"};
    Members<engine::Node> cardBg{*this, "cardBg"};
    Member<engine::Text> labelLv{*this, "labelLv"}, lbSubLevel{*this, "lbSubLevel"},
        labelStar{*this, "labelStar"}, labelAmount{*this, "labelAmount"};
};
