// Shows a hero's talents, attributes with their growth, and skills in the nodes of a layout.
#pragma once
#include "app/views/hero/herotalent.h"
#include "app/views/hero/uiherohead.h"
#include "config/names/heroes.h"
#include "record/names/army.h"
#include "rules/records/records.h"

class HeroDetails {
  public:
    explicit HeroDetails(Scope& layout) : layout_(layout) {}
    // Whether the layout has nodes for the details.
    explicit operator bool() const { return static_cast<bool>(heroIcon); }
    void Show(const PtrTo<record::hero>& hero);

  private:
    struct Attribute : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"}, attrGrow{*this, "attrGrow"};
    };
    struct SkillSlot : Scope {
        Member<engine::Node> skIcon{*this, "skIcon"}, skQuality{*this, "skQuality"},
            skSchool{*this, "skSchool"}, skState{*this, "skState"};
        Member<engine::Text> skName{*this, "skName"}, skLevel{*this, "skLevel"};
    };
    void ShowTalents(const PtrTo<record::hero>& hero, const config::hero& tmpl);
    void ShowAttributes(const PtrTo<record::hero>& hero, const config::hero& tmpl);
    void ShowSkills(const PtrTo<record::hero>& hero, const config::hero& tmpl);
    void ShowSkill(SkillSlot& slot, const PtrTo<record::hero>& hero, int64_t skill, int64_t level);
    static void ShowNoSkill(SkillSlot& slot, bool isLocked);

    Scope& layout_;
    Maybe<engine::Node> heroIcon{layout_, "heroIcon"};
    Members<HeroTalent> talent{layout_, "talent"};
    Members<Attribute> heroAttr{layout_, "heroAttr"};
    Members<SkillSlot> heroSkill{layout_, "heroSkill"}, heroExSkill{layout_, "heroExSkill"};
};

class HeroDetailsView final : public ViewBase {
  public:
    HeroDetails parts{*this};
};
