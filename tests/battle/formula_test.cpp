// What formulas in data tables can read of units and their battle.
#include "battle/skill.h"
#include "battle/weapon.h"
#include "config/skills.h"
#include "tests/battle/arena.h"

using namespace battle;

namespace {

struct Formulas : BuffTest {
    std::string Read(BuffOwner& unit, const std::string& expression) {
        const script::Function formula =
            script::Evaluate("function(unit) return " + expression + " end", expression).AsFunction();
        return formula(Formula::Argument(unit)).Text();
    }
};

}  // namespace

TEST_F(Formulas, ReadEveryPropertyOfAUnit) {
    MoveTo(*a, 3, 2);
    a->initPos = 4;
    a->count = 2, a->hp = 10, a->attributes.Set(ATTR_TYPE::HP, 100);
    tmpl->effects[7] = "{type=1, tmplid=7, params={lifebase=-1}}";
    a->CreateBuff(*x, 7, 3);
    tmpl->effects[8] = "{type=3, tmplid=8, group=4, params={lifebase=-1}}";
    tmpl->effects[9] =
        "{type=8, tmplid=9, params={optype='add', role=2, dmgtype=30, value=function() return 70 end, lifebase=-1}}";
    tmpl->effects[10] = "{type=26, tmplid=10, group=4, params={soldierType={2}, markRange=3, lifebase=-1}}";
    for (int effect : {8, 9, 10}) a->CreateBuff(*x, effect);
    script::Table template_ =
        script::Evaluate("{id=21, type=0, usage={type=1}, target={type=1}, prereq={type=0}}", "skill")
            .AsTable();
    const auto skill = std::make_shared<CombatSkill>(std::make_shared<SkillTmpl>(template_), *a, 5);
    a->m_curSkill = skill.get();
    const std::pair<const char*, const char*> cases[] = {
        {"unit.m_nType", "1"},
        {"unit.initPos", "4"},
        {"#unit.info.skills", "0"},
        {"unit.info.attributes.attack", "50"},
        {"unit.tile.m_tCoord.r", "2"},
        {"unit.tile.m_tSoldier == unit", "true"},
        {"unit.deadTile", "nil"},
        {"unit.position.x > 0", "true"},
        {"unit:IsConfused()", "false"},
        {"unit:Revivable()", "true"},
        {"unit:CanBeKill(210)", "true"},
        {"unit:CanBeKill(209)", "false"},
        {"unit.m_tBuffs[7].m_nLevel", "3"},
        {"unit.m_tBuffs[7].m_tSource.isDefend", "true"},
        {"unit.m_tSPCondition[3]", "1"},
        {"unit.m_tSPCondition[16]", "nil"},
        {"unit.m_tSPCondition[5][2][9].value", "70"},
        {"unit.m_tSPCondition[18][4][2][3]", "1"},
        {"unit:FindMoveTarget().isDefend", "true"},
        {"unit.m_curSkill.m_tTmpl.id", "21"},
        {"unit.m_curSkill.m_nLevel", "5"},
        {"#unit.field:GetTeam(true).m_tSoldiers", "2"},
        {"unit.field.m_tAtkTeam.m_tSoldiers[1] == unit", "true"},
        {"unit.field.m_nCurRound", "1"},
        {"unit.field.m_nCombatTime", "0"},
        {"unit.field.PrepareCombat", "nil"},  // formulas can't call what changes the battle
    };
    for (const auto& [expression, value] : cases) EXPECT_EQ(Read(*a, expression), value) << expression;
    a->m_curSkill = nullptr;

    CombatLog log;
    const auto weapon = std::make_shared<CombatWeapon>(WeaponInfo{.level = 6, .resid = 31, .pos = 2}, log);
    for (const auto& [expression, value] : {std::pair{"unit.info.resid", "31"},
                                            {"unit.info.pos", "2"},
                                            {"unit.info.level", "6"},
                                            {"unit.m_nType", "8"}})
        EXPECT_EQ(Read(*weapon, expression), value) << expression;
}
