#include "rules/army/teamstrength.h"

#include <algorithm>

#include "rules/tables/logicglobaldef.h"

double SkillPowerBonus(const script::Table& skill, double level) {
    return LogicGlobalDef.List("FightPower_SkillRatio").Number(skill.Int("quality")) * (1 + level / 20);
}

double TalentBonusPerStack(const script::Table& hero) {
    return hero["talentRatio"].IsNil()
               ? LogicGlobalDef.List("FightPower_TalentRatio").Number(hero.Int("quality"))
               : hero.Number("talentRatio");
}

double TalentPowerBonus(const script::Table& talent, double level, const std::vector<CountedStack>& stacks,
                        double ratio) {
    const script::Function match = talent.Func("soldierMatch"), most = talent.Func("soldierMatchMax");
    if (!match || talent["soldierMatchMax"].IsNil()) return 0;
    double count = 0;
    for (const CountedStack& stack : stacks) {
        const script::Value counted = match.TryCall(stack.tmpl, stack.level, stack.star);
        count += counted.type() == script::Type::Number ? counted.Number() : counted.IsTrue();
    }
    return std::min(count, most ? most.TryCall(level).Number() : talent.Number("soldierMatchMax")) * ratio;
}
