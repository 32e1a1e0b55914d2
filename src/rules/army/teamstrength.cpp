#include "rules/army/teamstrength.h"

#include <algorithm>

#include "config/heroes.h"
#include "config/skills.h"
#include "rules/tables/logicglobaldef.h"

double SkillPowerBonus(const config::skill& skill, double level) {
    return LogicGlobalDef.List("FightPower_SkillRatio").Number(skill.quality()) * (1 + level / 20);
}

double TalentBonusPerStack(const config::hero& hero) {
    return hero.Has("talentRatio") ? hero.talentRatio()
                                   : LogicGlobalDef.List("FightPower_TalentRatio").Number(hero.quality());
}

double TalentPowerBonus(const config::skill& talent, double level, const std::vector<CountedStack>& stacks,
                        double ratio) {
    const script::Function match = talent.soldierMatch(), most = talent.soldierMatchMax().AsFunction();
    if (!match || talent.soldierMatchMax().IsNil()) return 0;
    double count = 0;
    for (const CountedStack& stack : stacks) {
        const script::Value counted = match.TryCall(stack.tmpl, stack.level, stack.star);
        count += counted.type() == script::Type::Number ? counted.Number() : counted.IsTrue();
    }
    return std::min(count, most ? most.TryCall(level).Number() : talent.soldierMatchMax().Number()) * ratio;
}
