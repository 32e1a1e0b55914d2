#include "app/views/hero/skillslot.h"

#include <regex>

#include "app/controls/colorutil.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/saycolors.h"
#include "battle/buff/magicnumber.h"

using namespace engine;

void ShowSkillLevel(Text& text, int64_t level, double extraLevels) {
    text.SetText(std::to_string(level + static_cast<int64_t>(extraLevels)));
    text.SetSignalColor(extraLevels > 0 ? raisedSkillColor : Color{255, 255, 255});
}

void ShowSkillIcons(Node& icon, Node& school, const script::Table& skill) {
    SetIcon(icon, "skill/" + skill.Text("icon"));
    SetIcon(school, "skill/school_" + skill.Text("school"));
}

std::string SkillDescription(const script::Table& skill, double level) {
    return ApplyDesc(skill.Text("desc"),
                     {{"lv", level}, {"magicNum", battle::GetNum(static_cast<int>(level))}});
}

std::string RisingDescription(const script::Table& skill, double level, double next) {
    // Tags, numbers and what lies between them.
    static const std::regex piece("<[^>]*>|[0-9]+(\\.[0-9]+)?|[^<0-9]+");
    const std::string now = SkillDescription(skill, level), then = SkillDescription(skill, next);
    const std::sregex_iterator end;
    std::sregex_iterator a(now.begin(), now.end(), piece), b(then.begin(), then.end(), piece);
    std::string text;
    bool isColoured = false;
    for (; a != end && b != end; ++a, ++b) {
        const std::string was = a->str(), becomes = b->str();
        if (was[0] == '<') isColoured = was[1] != '/';
        text += was;
        if (was == becomes) continue;
        text += isColoured ? " → " + becomes : "<font color='#00ff3c'> → " + becomes + "</font>";
    }
    return a == end && b == end ? text : then;
}

void SkillSlot::Show(const script::Table& skill, int64_t level, double extraLevels) {
    int quality = static_cast<int>(skill.Int("quality"));
    Clear("");
    SetQuality(*skQuality, quality);
    skName->SetText(skill.Text("name"));
    SetTextQuality(*skName, quality);
    ShowSkillIcons(*nodeIcon, *schoolNode, skill);
    ShowSkillLevel(*skLevel, level, extraLevels);
}

void SkillSlot::ShowEmpty(const std::string& name) {
    Clear("common/add.png");
    skName->SetText(name);
}

void SkillSlot::Clear(const std::string& state) {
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
    if (skBg) skBg->SetVisible(!closed);
    for (auto* look : {&closedSlot, &closeSlot})
        if (*look) (*look)->SetVisible(closed);
}

void SkillSlot::ShowDot(bool shown) {
    if (skDot) skDot->SetVisible(shown);
}
