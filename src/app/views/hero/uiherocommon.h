// The part of the hero detail screen for upgrades: experience, stars, attributes, skills and equipment.
#pragma once
#include "app/views/hero/heroequipment.h"
#include "app/views/hero/skillslot.h"
#include "app/views/hero/starrows.h"
#include "engine/loadingbar.h"
#include "packages/mvc/viewbase.h"

class UIHeroCommonNode;

class UIHeroCommon final : public ViewBase {
  public:
    void onUpdate(const HeroInfo& hero);

    // Nodes on which the screen plays its effects.
    engine::Node* StarNode(int star) const;
    const Members<SkillSlot>& SkillSlots() const { return heroSkill; }

  private:
    struct AttributeRow : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"}, attrGrow{*this, "attrGrow"};
        int64_t value = 0;
    };

    void onCreate(CallArgs args) override;  // args: function that shows a level on the screen
    void Refresh();
    void ShowExperience(int64_t quality, int64_t level, int64_t exp);
    void ShowAttributes();
    void ShowSkills();
    void ShowExclusiveSkill();
    void ShowEquipment();

    void ToggleExpItems();
    void OpenSkill(int pos);
    void OpenExclusiveSkill();
    void OpenEquipment(int type);

    Member<engine::Text> heroName{*this, "heroName"}, heroLevel{*this, "heroLevel"},
        heroExp{*this, "heroExp"};
    Member<engine::LoadingBar> heroExpBar{*this, "heroExpBar"};
    Member<engine::Widget> btnOpenView{*this, "btnOpenView"}, btUpgradeStar{*this, "btUpgradeStar"};
    Member<engine::Node> popView{*this, "popView"}, sprDotUpStar{*this, "sprDotUpStar"};
    Member<engine::Node> heroStar{*this, "heroStar"};
    Members<AttributeRow> heroAttr{*this, "heroAttr"};
    Members<SkillSlot> heroSkill{*this, "heroSkill"}, heroExSkill{*this, "heroExSkill"};
    Members<EquipSlot> equips{*this, "equips"};

    HeroInfo hero_;
    int64_t attributesOf_ = 0;  // id of the hero whose attributes are shown
    HeroStar stars_;
    script::Function previewLevel_;
    std::shared_ptr<UIHeroCommonNode> newPopView_;
};
