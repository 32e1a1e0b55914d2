// Complete small battles with skills of their own, independent of the game's data.
#pragma once
#include "battle/fight.h"
#include "config/fights.h"
#include "config/skills.h"
#include "tests/battle/arena.h"

namespace battle {

enum TestSkill { SWORD = 1, BOW = 2, BOLT = 3, WARCRY = 4, CLEAVE = 5, FURY = 6, THORNS = 7, SLOW_SWORD = 8 };

struct TestTables : FewTables {
    std::map<int, std::string> texts{
        {SWORD,
         "prereq={type=1}, target={type=1}, usage={type=1}, bufflist={1}, range=1, atkcold=1000, "
         "anilength=1000, "
         "hitdelay=500, priority=1"},
        {BOW,
         "prereq={type=1}, target={type=1}, usage={type=1}, bufflist={2}, range=4, atkcold=1500, "
         "anilength=1000, "
         "hitdelay=400, priority=1, projectile={resid=1}"},
        {BOLT,
         "name='Bolt', prereq={type=0}, target={type=3, params={enemynum=2}}, usage={type=4}, bufflist={3}, "
         "atkcold=4000, anilength=800, hitdelay=300, useprob=8000"},
        {WARCRY,
         "type=5, name='Warcry', prereq={type=0}, target={type=0}, usage={type=2}, bufflist={4}, "
         "anilength=600, "
         "hitdelay=100"},
        {CLEAVE,
         "name='Cleave', prereq={type=1}, target={type=2, params={enemynum=3, range=1}}, "
         "usage={type=5, params={dmgtimes={10000, 5000}}}, bufflist={1}, range=1, atkcold=5000, "
         "anilength=900, "
         "hitdelay=400, priority=2, useprob=5000"},
        {FURY, "type=1, bufflist={10, 11, 12}"},  // extra strikes, counterattacks, critical hits
        {THORNS, "type=1, bufflist={13}"},        // a trigger that heals after each hit taken
        {SLOW_SWORD,
         "prereq={type=1}, target={type=1}, usage={type=1}, bufflist={1}, range=1, atkcold=1, "
         "anilength=3000, "
         "hitdelay=1500"}};

    SkillTmplPtr GetSoldierSkillTmpl(int id) override {
        SkillTmplPtr& tmpl = skills[id];
        if (!tmpl && texts.contains(id))
            tmpl = std::make_shared<SkillTmpl>(
                script::Evaluate(base::Format("{id=%d, %s}", id, texts[id]), "skill").AsTable());
        return tmpl;
    }
};

inline std::shared_ptr<TestBuffs> TestEffects() {
    auto arena = std::make_shared<TestBuffs>();
    arena->effects = {{1, "{type=0, tmplid=1, params={type=1}}"},
                      {2, "{type=0, tmplid=2, params={type=2}}"},
                      {3,
                       "{type=16, tmplid=3, params={type=1, attrtype='magic', value=function(level, magic) "
                       "return 40 * magic end}}"},
                      {4,
                       "{type=1, tmplid=4, params={attrtype='attack', operate='percent', lifebase=9000, "
                       "value=function(level) return 2000 end}}"},
                      {10, "{type=4, tmplid=10, params={prob=3000, times=10000, lifebase=-1}}"},
                      {11, "{type=6, tmplid=11, params={prob=5000, times=2000, lifebase=-1}}"},
                      {12, "{type=5, tmplid=12, params={prob=2000, times=1000, lifebase=-1}}"},
                      {13, "{type=2, tmplid=13, params={type=0, triggerid=1, lifebase=-1}}"},
                      {14,
                       "{type=13, tmplid=14, params={value=function(level, damage, count, owner) "
                       "return -0.1 * (owner.damageTaken or 0) end}}"}};
    arena->triggers = {
        {1,
         "{tmplid=1, timing=13, type=0, maxtimes=-1, inverval=500, delay=0, effectlist={14}, params={}, "
         "trigprobfunc=function(level) return 6000 end}"}};
    return arena;
}

struct TestStack {
    std::vector<int> skills;
    double count = 50;
    int initpos = 0;
    int type = 1;  // 2 shoots, 3 flies
    double speed = 5, hp = 100, damage = 12;
    int normalAttack = 0;  // the skill that the soldier type's template names
};

class Skirmish : public testing::Test {
  protected:
    std::shared_ptr<TestTables> tables = std::make_shared<TestTables>();
    std::shared_ptr<TestBuffs> effects = TestEffects();
    std::vector<int> heroSkills, weaponSkills;
    int columns = 11;
    std::string obstacles;
    FightSetup settings{.seed = 20240607, .maxTime = 120, .gathersLog = true};

    TeamInfoPtr Team(const std::vector<TestStack>& stacks) {
        auto info = std::make_shared<TeamInfo>();
        HeroInfo& hero = info->heroInfo.emplace();
        for (const auto& [type, value] : {std::pair(ATTR_TYPE::ATK, 10.0), std::pair(ATTR_TYPE::DEF, 10.0),
                                          std::pair(ATTR_TYPE::MAG, 20.0)})
            hero.attributes.Set(type, value);
        for (int skill : heroSkills) hero.skills.push_back({.tmpl = tables->GetSoldierSkillTmpl(skill)});
        for (int skill : weaponSkills)
            info->weapons.push_back({.pos = 1, .skills = {{.tmpl = tables->GetSoldierSkillTmpl(skill)}}});
        for (const TestStack& stack : stacks) {
            StackInfo& entry = info->soldiers.emplace_back();
            entry.count = stack.count;
            entry.initpos = stack.initpos;
            entry.sort = static_cast<double>(info->soldiers.size());
            entry.info.tmplid = static_cast<int>(info->soldiers.size());
            entry.info.type = entry.info.race = stack.type;
            entry.info.isfly = stack.type == 3;
            entry.info.tmpl = script::Table::New(
                {{"skills", script::Table::New({{-1, script::Table::New({{"skId", stack.normalAttack}})}})}});
            for (int skill : stack.skills) {
                const SkillTmplPtr tmpl = tables->GetSoldierSkillTmpl(skill);
                entry.info.skills.push_back({.tmpl = tmpl});
                if (tmpl->usage.type == USAGE_TYPE::NORMAL) entry.info.baseRange = tmpl->range;
            }
            for (const auto& [type, value] :
                 {std::pair(ATTR_TYPE::HP, stack.hp), std::pair(ATTR_TYPE::ATK, 90.0),
                  std::pair(ATTR_TYPE::DEF, 90.0), std::pair(ATTR_TYPE::DMGMIN, stack.damage),
                  std::pair(ATTR_TYPE::DMGMAX, stack.damage * 1.5), std::pair(ATTR_TYPE::SPEED, stack.speed)})
                entry.info.attributes.Set(type, value);
        }
        return info;
    }

    std::unique_ptr<CombatField> Field(const std::vector<std::vector<TestStack>>& attack,
                                       const std::vector<std::vector<TestStack>>& defence) {
        settings.map = std::make_shared<CombatMapTmpl>(
            script::Evaluate(base::Format("{id=1, cols=%d, rows=7, hexsize={x=50,y=40}, obstacles={%s}}",
                                          columns, obstacles),
                             "map")
                .AsTable());
        const auto army = [&](const std::vector<std::vector<TestStack>>& stacks) {
            std::vector<TeamInfoPtr> teams;
            for (const std::vector<TestStack>& team : stacks) teams.push_back(Team(team));
            return teams;
        };
        settings.attack = army(attack);
        settings.defence = army(defence);
        settings.buffs = effects;
        settings.tables = tables;
        return std::make_unique<CombatField>(settings);
    }

    static CombatSoldier& Stack(const CombatField& field, bool isDefend, size_t index = 0) {
        return *field.GetTeam(isDefend)->m_tSoldiers.at(index);
    }
    static long Logged(const CombatField& field, const std::string& part) {
        const std::vector<std::string>& lines = field.GetLog()->m_gatherInfo;
        return std::count_if(lines.begin(), lines.end(),
                             [&](const std::string& line) { return line.find(part) != std::string::npos; });
    }

    static constexpr double introduction = 2.1;  // seconds until the fighting phase has begun
};

}  // namespace battle
