#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/views/hero/skillupgrade.h"
#include "config/heroes.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/hero/heromanager.h"

namespace {

// Upgrades a learned skill, or opens the dialog for forgetting it.
class UIHeroSkillUpgrade final : public SkillUpgradeView {
    int64_t pos = 0;

    void onCreate(CallArgs args) override {  // args: hero, the slot, the learned skill
        pos = args[1].Int();
        btForget->OnClick([this, skill = args[2]] {
            AppStatic->createView("hero.uiheroskilldel", hero_.id(), pos, skill,
                                  WeakCallback([this] { CloseSecondaryView(*this); }));
        });
        SetSkill(args[0], Skills().GetSkillTmpl(args[2]["tmplId"].Int()));
    }

    int64_t Level() const override {
        auto learned = hero_.SkillAt(static_cast<int>(pos));
        return learned ? learned->level() : 1;
    }
    std::optional<Step> NextStep() const override {
        const config::skilllevel row = Heroes().GetSkillUpgradeTmpl(skill_.quality(), Level());
        if (!row) return {};
        return Step{Heroes().GetSkillUpgradeCost(skill_, Level()), row.heroLv()};
    }
    TqrNetMsg UpgradeRequest() const override {
        return request::Hero_LearnSkill{.heroId = hero_.id(), .pos = pos, .skillTmplId = skill_.id()};
    }
};

const ViewClass heroSkillUpgradeView{"hero.uiheroskillupgrade",
                                     {.layout = "ui/hero/hero_skill_lvup.csb", .popup = true},
                                     Make<UIHeroSkillUpgrade>};

}  // namespace
