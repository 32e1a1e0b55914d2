// A slot for a skill on the hero page, in the training or in the skill choice. Its layout is
// ui/hero/skill_slot.xml or a similar one.
#pragma once
#include "config/names/skills.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

struct SkillSlot : Scope {
    void Show(const config::skill& skill, int64_t level, double extraLevels);
    void ShowLearnable(const std::string& name);  // shows an empty slot with a plus sign and this text
    void ShowNothing() { ShowOnlyIcon(""); }
    void ShowLocked() { ShowOnlyIcon("common/lock.png"); }
    void ShowClosed(bool closed);  // true: shows a locked slot, with the condition for unlocking it
    void ShowDot(bool shown);
    Maybe<engine::Text> lbOpenDesc{*this, "lbOpenDesc"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};

  private:
    void ShowOnlyIcon(const std::string& state);

    Maybe<engine::Node> skBg{*this, "skBg"}, closedSlot{*this, "closedSlot"}, closeSlot{*this, "closeSlot"},
        nodeState{*this, "nodeState"}, skDot{*this, "skDot"};
    Member<engine::Node> skQuality{*this, "skQuality"}, schoolNode{*this, "schoolNode"};
    Member<engine::Text> skName{*this, "skName"}, skLevel{*this, "skLevel"};
};

// Shows the level including the bonus from talents and equipment, in green if there is a bonus.
void ShowSkillLevel(engine::Text& text, int64_t level, double extraLevels);
void ShowSkillIcons(engine::Node& icon, engine::Node& school, const config::skill& skill);
// Returns the description of the skill at that level, as markup.
std::string SkillDescription(const config::skill& skill, double level);
