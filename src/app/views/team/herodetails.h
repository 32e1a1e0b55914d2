// What a hero brings to a team: talents, attributes with their growth, skills.
#pragma once
#include "app/views/hero/herotalent.h"
#include "app/views/hero/uiherohead.h"
#include "rules/records/records.h"

class HeroDetails final : public ViewBase {
  public:
    void Show(const RecordPtr& hero);

  private:
    struct Attribute : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"}, attrGrow{*this, "attrGrow"};
    };
    struct SkillSlot : Scope {
        Member<engine::Node> skIcon{*this, "skIcon"}, skQuality{*this, "skQuality"},
            skSchool{*this, "skSchool"}, skState{*this, "skState"};
        Member<engine::Text> skName{*this, "skName"}, skLevel{*this, "skLevel"};
    };
    void ShowTalents(const RecordPtr& hero, const script::Table& tmpl);
    void ShowAttributes(const RecordPtr& hero, const script::Table& tmpl);
    void ShowSkills(const RecordPtr& hero, const script::Table& tmpl);
    void ShowSkill(SkillSlot& slot, const RecordPtr& hero, int64_t skill, int64_t level);
    static void ShowNoSkill(SkillSlot& slot, bool isLocked);

    Member<engine::Node> heroIcon{*this, "heroIcon"};
    Members<HeroTalent> talent{*this, "talent"};
    Members<Attribute> heroAttr{*this, "heroAttr"};
    Members<SkillSlot> heroSkill{*this, "heroSkill"}, heroExSkill{*this, "heroExSkill"};
};
