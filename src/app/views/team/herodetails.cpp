#include "app/views/team/herodetails.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/fillwords.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/usedplaces.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/heroparts.h"
#include "base/format.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/hero/heromanager.h"

using namespace engine;

void HeroDetails::Show(const PtrTo<record::hero>& hero) {
    const config::hero tmpl = Heroes().GetHeroTemplate(hero->tmplId());
    ShowHero(layout_, *heroIcon, hero);
    Text* level = FindText(layout_, "heroLevel");
    // A text without a placeholder for the level is only a sample in the layout.
    if (level && level->Template().find("{1}") == std::string::npos) level->SetTemplate("");
    ShowHeroDetails(layout_, HeroFactsOf(hero));
    ShowTalents(hero, tmpl);
    ShowAttributes(hero, tmpl);
    ShowSkills(hero, tmpl);
}

void HeroDetails::ShowTalents(const PtrTo<record::hero>& hero, const config::hero& tmpl) {
    int level = Heroes().GetTalentLv(tmpl.quality(), static_cast<int>(hero->star()));
    for (int i = 1; i <= talent.Count(); ++i) {
        const int64_t fixed = tmpl.talent().Sub(i).skill();
        auto rolled = OneRecord<record::herotalent>({.heroId = hero->dataId(), .pos = i});
        std::optional<int64_t> skill;
        if (fixed)
            skill = fixed;
        else if (rolled)
            skill = rolled->tmplId();
        talent[i].setTalent(skill, level);
    }
}

void HeroDetails::ShowAttributes(const PtrTo<record::hero>& hero, const config::hero& tmpl) {
    auto star = static_cast<int>(hero->star());
    AttributeMap values =
        Heroes().GetHeroAttrs(hero->dataId(), hero->tmplId(), star, static_cast<int>(hero->level()));
    for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, heroGrowth.size()); ++i) {
        SetLocalString(*heroAttr[i].attrVal, values[heroGrowth.at(static_cast<size_t>(i - 1)).attribute]);
        SetLocalString(*heroAttr[i].attrGrow, GrowthText(tmpl, star, i));
    }
}

void HeroDetails::ShowSkills(const PtrTo<record::hero>& hero, const config::hero& tmpl) {
    for (int i = 1; i <= heroSkill.Count(); ++i) {
        const config::skillplace open = Heroes().GetSkillPosOpenTmpl(tmpl.quality(), i);
        heroSkill[i].Root().SetVisible(static_cast<bool>(open));
        if (!open) continue;
        auto learned = OneRecord<record::heroskill>({.heroId = hero->dataId(), .pos = i});
        bool isLocked = hero->star() < open.star();
        if (isLocked || !learned)
            ShowNoSkill(heroSkill[i], isLocked);
        else
            ShowSkill(heroSkill[i], hero, learned->tmplId(), learned->level());
    }
    int64_t own = hero->exSkillTmplId();
    heroExSkill[1].Root().SetVisible(own > 0);
    if (own > 0) ShowSkill(heroExSkill[1], hero, own, hero->exSkillLv());
}

void HeroDetails::ShowNoSkill(SkillSlot& slot, bool isLocked) {
    SetQuality(*slot.skQuality, 1);
    SetIcon(*slot.skIcon, "");
    SetIcon(*slot.skSchool, "");
    SetIcon(*slot.skState, isLocked ? "#common/lock.png" : "");
    slot.skName->SetText("");
    slot.skLevel->SetText("");
    GrayNode(slot.Root(), true);
    slot.RootAs<Widget>().OnClick(nullptr);
}

void HeroDetails::ShowSkill(SkillSlot& slot, const PtrTo<record::hero>& hero, int64_t id, int64_t level) {
    constexpr Color white{255, 255, 255};
    const config::skill skill = Skills().GetSkillTmpl(id);
    if (!skill) return ShowNoSkill(slot, false);
    auto extra = static_cast<int64_t>(
        Heroes().GetHeroSkillExLevel(id, hero->tmplId(), static_cast<int>(hero->star()), hero->dataId()));
    GrayNode(slot.Root(), false);
    SetQuality(*slot.skQuality, skill.quality());
    SetQuality(*slot.skName, skill.quality());
    SetIcon(*slot.skIcon, "skill/" + skill.icon());
    SetIcon(*slot.skSchool, "skill/school_" + std::to_string(skill.school()));
    SetIcon(*slot.skState, "");
    slot.skName->SetText(skill.name());
    slot.skLevel->SetText(std::to_string(level + extra));
    slot.skLevel->SetSignalColor(extra > 0 ? raisedSkillColor : white);
    Node& node = slot.Root();
    const bool isOwn = id == hero->exSkillTmplId();
    slot.RootAs<Widget>().OnClick([&node, skill, explained = isOwn ? level + extra : level] {
        HintAutoShow(*AppStatic->createViewAs<HintBase>("hint.hintskill", skill, explained), node);
    });
}

namespace {
const ViewClass heroDetailsView{
    "team.herodetails", {.layout = "ui/troops/hero_details.csb"}, Make<HeroDetailsView>};
}
