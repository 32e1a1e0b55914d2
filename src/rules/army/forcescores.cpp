#include "rules/army/forcescores.h"

#include <algorithm>

#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/battlefields.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/army/teamstrength.h"
#include "rules/hero/heromanager.h"

ForceScores GetForceScores(const script::Table& teamInfo) {
    ForceScores scores{};
    const auto score = [&scores](FORCE force) -> double& { return scores[static_cast<size_t>(force)]; };
    const script::Table soldiers = teamInfo.Sub("soldiers"), hero = teamInfo.Sub("heroInfo");
    std::vector<CountedStack> stacks;
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table stack = soldiers.Sub(i), info = stack.Sub("info");
        stacks.push_back({info.Sub("template"), info.Int("level"), info.Int("star")});
        score(FORCE::SOLDIER_LEVEL) += Soldiers().GetSoldierFightPower(info.Int("level"), 0);
        score(FORCE::SOLDIER_STAR) += Soldiers().GetSoldierStarPower(info.Int("star"));
        score(FORCE::SOLDIER_COUNT) += stack.Number("count");
    }
    if (hero) {
        const script::Table attributes = hero.Sub("attributes");
        score(FORCE::HERO_ATTRIBUTES) =
            (attributes.Number("attack") + attributes.Number("defence") + attributes.Number("magic")) / 3;
        const config::hero tmpl = Heroes().GetHeroTemplate(config::hero(hero.Sub("template")).tmplid());
        const script::Table skills = hero.Sub("skills");
        for (int i = 1; i <= skills.Length(); ++i) {
            const script::Table skill = skills.Sub(i), skillTmpl = skill.Sub("template");
            const double level = skill.Number("level");
            const int64_t source = SKILL_POS::SourceOf(skill.Int("pos"));
            if (source == SKILL_POS::LEARNED || source == SKILL_POS::EXCLUSIVE)
                score(FORCE::HERO_MAGIC) += SkillPowerBonus(skillTmpl, level);
            if (source == SKILL_POS::TALENT)
                score(FORCE::HERO_TALENT) +=
                    TalentPowerBonus(skillTmpl, level, stacks, TalentBonusPerStack(tmpl));
        }
    }
    score(FORCE::PRIVATE_BUILDING) = Battles().GetPrivatebuildingSkillLevelSum(teamInfo);
    score(FORCE::INSPIRE) = Battles().GetInspireSkillCountSum(teamInfo);
    score(FORCE::DEFENCE) = 1 - Battles().GetSiegeBuffExist(teamInfo);
    return scores;
}

ForceShares CompareForce(double own, double enemy) {
    const double best = std::max(own, enemy);
    return best > 0 ? ForceShares{own / best, enemy / best} : ForceShares{0, 0};
}
