// One place for a skill: hero page, training, skill choice. Its layout is ui/hero/skill_slot.xml or one like it.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"

struct SkillSlot : Scope {
    void Show(const script::Table& skill, int64_t level, double extraLevels);
    void ShowEmpty(const std::string& name);  // open: asks for a skill
    void ShowNothing() { Clear(""); }
    void ShowLocked() { Clear("common/lock.png"); }
    void ShowClosed(bool closed);  // its other look, which says when it opens
    void ShowDot(bool shown);
    Maybe<engine::Text> lbOpenDesc{*this, "lbOpenDesc"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};

  private:
    void Clear(const std::string& state);

    Maybe<engine::Node> skBg{*this, "skBg"}, closedSlot{*this, "closedSlot"}, closeSlot{*this, "closeSlot"},
        nodeState{*this, "nodeState"}, skDot{*this, "skDot"};
    Member<engine::Node> skQuality{*this, "skQuality"}, schoolNode{*this, "schoolNode"};
    Member<engine::Text> skName{*this, "skName"}, skLevel{*this, "skLevel"};
};

// A level with what talents and equipment add, green when they do.
void ShowSkillLevel(engine::Text& text, int64_t level, double extraLevels);
void ShowSkillIcons(engine::Node& icon, engine::Node& school, const script::Table& skill);
// What the skill does at that level, as markup.
std::string SkillDescription(const script::Table& skill, double level);
