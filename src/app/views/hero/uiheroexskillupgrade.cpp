#include "app/views/hero/skillupgrade.h"
#include "config/heroes.h"
#include "message/heroes.h"
#include "rules/hero/heromanager.h"

namespace {

// Upgrades the exclusive skill of a hero.
class UIHeroExSkillUpgrade final : public SkillUpgradeView {
    void onCreate(CallArgs args) override {  // args: hero, the skill's template
        btForget->SetVisible(false);
        SetSkill(args[0], args[1].AsTable());
    }
    int64_t Level() const override { return hero_.ExSkillLv(); }
    std::optional<Step> NextStep() const override {
        const config::exclusiveskilllevel row = Heroes().GetExSkillUpgradeTmpl(skill_.quality(), Level());
        if (!row) return {};
        return Step{ReadCosts(row.cost()), 0};
    }
    TqrNetMsg UpgradeRequest() const override { return request::Hero_ExSkillUpgradeLv{.heroId = hero_.id()}; }
};

const ViewClass heroExSkillUpgradeView{"hero.uiheroexskillupgrade",
                                       {.layout = "ui/hero/hero_skill_lvup.csb", .popup = true},
                                       Make<UIHeroExSkillUpgrade>};

}  // namespace
