#include "rules/army/forcescores.h"

#include <algorithm>

#include "rules/army/battlefields.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/logicglobaldef.h"

namespace {

// A skill's place tells where the hero has it from.
enum SkillSource { LEARNED = 0, TALENT = 1, EXCLUSIVE = 3 };
constexpr int sourceUnit = 256;

double RatioOf(const char* list, int64_t quality) {
    return LogicGlobalDef.List(list).Number(static_cast<int>(quality));
}

double MagicScore(const script::Table& skill) {
    return RatioOf("FightPower_SkillRatio", skill.Sub("template").Int("quality")) *
           (1 + skill.Number("level") / 20);
}

// The soldiers that a talent counts, up to its limit.
double TalentScore(const script::Table& talent, const script::Table& soldiers, double ratio) {
    const script::Table tmpl = talent.Sub("template");
    const script::Function match = tmpl.Func("soldierMatch");
    if (!match || tmpl["soldierMatchMax"].IsNil()) return 0;
    double count = 0;
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table info = soldiers.Sub(i).Sub("info");
        const script::Value answer = match(info.Sub("template"), info["level"], info["star"]);
        count += answer.type() == script::Type::Number ? answer.Number() : answer.Truth();
    }
    const script::Function most = tmpl.Func("soldierMatchMax");
    return std::min(count, most ? most(talent.Number("level")).Number() : tmpl.Number("soldierMatchMax")) *
           ratio;
}

}  // namespace

ForceScores GetForceScores(const script::Table& teamInfo) {
    ForceScores scores{};
    const auto score = [&scores](FORCE force) -> double& { return scores[static_cast<size_t>(force)]; };
    const script::Table soldiers = teamInfo.Sub("soldiers"), hero = teamInfo.Sub("heroInfo");
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table stack = soldiers.Sub(i), info = stack.Sub("info");
        score(FORCE::SOLDIER_LEVEL) += Soldiers().GetSoldierFightPower(info.Int("level"), 0);
        score(FORCE::SOLDIER_STAR) += Soldiers().GetSoldierStarPower(info.Int("star"));
        score(FORCE::SOLDIER_COUNT) += stack.Number("count");
    }
    if (hero) {
        const script::Table attributes = hero.Sub("attributes");
        score(FORCE::HERO_ATTRIBUTES) =
            (attributes.Number("attack") + attributes.Number("defence") + attributes.Number("magic")) / 3;
        const script::Table tmpl = Heroes().GetHeroTemplate(hero.Sub("template").Int("tmplid"));
        const double ratio = tmpl["talentRatio"].IsNil()
                                 ? RatioOf("FightPower_TalentRatio", tmpl.Int("quality"))
                                 : tmpl.Number("talentRatio");
        const script::Table skills = hero.Sub("skills");
        for (int i = 1; i <= skills.Length(); ++i) {
            const script::Table skill = skills.Sub(i);
            const int64_t source = skill.Int("pos") / sourceUnit;
            if (source == LEARNED || source == EXCLUSIVE) score(FORCE::HERO_MAGIC) += MagicScore(skill);
            if (source == TALENT) score(FORCE::HERO_TALENT) += TalentScore(skill, soldiers, ratio);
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
