// A skill that a soldier type unlocks with a star, and its further conditions. The
// row is as high as its texts.
#pragma once
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"

class UITinySoldierSkill final : public ViewBase {
  public:
    // The `star` of `soldier` decides whether the skill is unlocked. `row`: {star,
    // skInfo = {skId, condition}}.
    void Show(const script::Value& soldier, const script::Table& row, bool isLast);
    static engine::Size CaculateSize(const script::Value& soldier, const script::Table& row);
    engine::Node& Icon() const { return *skIcon; }

  private:
    void PlaceBelowTexts();

    Member<engine::Node> skIcon{*this, "skIcon"}, imgLine{*this, "imgLine"}, ndBg{*this, "ndBg"};
    Member<engine::RichText> skDesc{*this, "skDesc"}, activeDesc{*this, "activeDesc"};
};
