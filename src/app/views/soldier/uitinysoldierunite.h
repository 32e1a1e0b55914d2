// An effect that a soldier type shares with other types. It is unlocked when the other types have enough
// stars, and can be upgraded when they have more.
#pragma once
#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"

class UITinySoldierUnite final : public ViewBase {
  public:
    // `row`: {istmpl, conditions = the effect's levels, id = its skill, level = the current
    // level (0: none), pos, tmplId}
    void Show(const script::Table& row);

  private:
    void ShowPartner(int64_t tmplId, int64_t stars);
    void UpgradeSkill(const script::Table& row);

    Member<engine::Node> ndIcon{*this, "ndIcon"}, ndStars{*this, "ndStars"}, ndPartner{*this, "ndPartner"},
        bgActive{*this, "bgActive"}, bgInactive{*this, "bgInactive"};
    Member<engine::Image> imgFrame{*this, "imgFrame"};
    Members<engine::Node> imgStar{*this, "imgStar"};
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"}, lbCondition{*this, "lbCondition"};
    Member<engine::Button> btLvup{*this, "btLvup"};
};
