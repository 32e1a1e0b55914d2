#include "app/views/hero/skillslot.h"

#include "app/controls/colorutil.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/signalcolors.h"
#include "battle/buff/magicnumber.h"
#include "config/skills.h"

using namespace engine;

void ShowSkillLevel(Text& text, int64_t level, double extraLevels) {
    text.SetText(std::to_string(level + static_cast<int64_t>(extraLevels)));
    text.SetSignalColor(extraLevels > 0 ? raisedSkillColor : Color{255, 255, 255});
}

void ShowSkillIcons(Node& icon, Node& school, const config::skill& skill) {
    SetIcon(icon, "skill/" + skill.icon());
    SetIcon(school, "skill/school_" + std::to_string(skill.school()));
}

std::string SkillDescription(const config::skill& skill, double level) {
    return ApplyDesc(skill.desc(), {{"lv", level}, {"magicNum", battle::GetNum(static_cast<int>(level))}});
}

void SkillSlot::Show(const config::skill& skill, int64_t level, double extraLevels) {
    ShowOnlyIcon("");
    SetQuality(*skQuality, skill.quality());
    skName->SetText(skill.name());
    SetTextQuality(*skName, skill.quality());
    ShowSkillIcons(*nodeIcon, *schoolNode, skill);
    ShowSkillLevel(*skLevel, level, extraLevels);
}

void SkillSlot::ShowLearnable(const std::string& name) {
    ShowOnlyIcon("common/add.png");
    skName->SetText(name);
}

void SkillSlot::ShowOnlyIcon(const std::string& state) {
    ShowClosed(false);
    SetQuality(*skQuality, 1);
    if (nodeState) SetIcon(*nodeState, state.empty() ? "" : "#" + state);
    skName->SetText("");
    SetTextQuality(*skName, 0);
    skLevel->SetText("");
    SetIcon(*nodeIcon, "");
    SetIcon(*schoolNode, "");
    ShowDot(false);
}

void SkillSlot::ShowClosed(bool closed) {
    if (closed) ShowDot(false);
    for (Node* part : {&*skBg, &*nodeState, &*nodeIcon, &*skQuality, &*schoolNode,
                       static_cast<Node*>(&*skName), static_cast<Node*>(&*skLevel)})
        part->SetVisible(!closed);  // hiding only `skBg` isn't enough: the others can be its siblings
    if (lbOpenDesc) lbOpenDesc->SetVisible(closed);
    for (auto* look : {&closedSlot, &closeSlot})
        if (*look) (*look)->SetVisible(closed);
}

void SkillSlot::ShowDot(bool shown) {
    if (skDot) skDot->SetVisible(shown);
}
