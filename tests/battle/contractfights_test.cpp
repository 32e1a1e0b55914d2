// A short fight for each effect kind, trigger condition and way to use a skill. The game server repeats every
// battle and compares the logs, so the logs of these fights must stay the same.
#include <cstdlib>

#include "base/files.h"
#include "config/fights.h"
#include "config/skills.h"
#include "tests/battle/skirmish.h"

namespace battle {
namespace {

struct ContractFight : Skirmish {
    // The first ids of ranges. A template's id decides what uses it.
    enum Use {
        HIT = 20,  // effects of normal attacks on their target, besides the damage
        SPELL = 30,  // effects of the heroes' spell on two enemies
        SKILL = 50,  // skills that every stack has besides its normal attack
        WEAPON = 60,  // skills of siege weapons
        OTHER = 70,  // templates that only other templates refer to
        START = 100,  // effects and triggers that every hero and stack has from the beginning
        END = 200
    };
    struct Effect {
        int id;
        BUFFDEFINES kind;
        std::string params;
        int group = 0;
    };
    struct Trigger {
        int id;
        TRIG_TIMING timing;
        std::string fields;  // more fields; by default, the trigger always fires and creates effect 70
    };
    struct Skill {
        int id;
        std::string fields;  // more fields; by default, the skill hits the nearest enemy
    };
    struct Setup {
        std::string name;
        std::vector<Effect> effects;
        std::vector<Trigger> triggers;
        std::vector<Skill> skills;
    };
    static std::vector<Setup> Setups();

    void TestBody() override {}

    // Returns the log of a fight and of its repetition with the next seed. The teams stand next to each other
    // and can't walk, since paths and the duration of steps may change.
    std::vector<std::string> Log(const Setup& setup) {
        CreateTemplates(setup);
        heroSkills = {CAST, STARTS};
        std::vector<int> added{STARTS};
        for (const Skill& skill : setup.skills) {
            if (skill.id >= SKILL && skill.id < WEAPON) added.push_back(skill.id);
            if (skill.id >= WEAPON && skill.id < OTHER) weaponSkills.push_back(skill.id);
        }
        std::vector<TestStack> team{{.count = 47, .initpos = 12, .type = 1, .hp = 97, .damage = 13.7},
                                    {.count = 31, .initpos = 10, .type = 2, .hp = 61, .damage = 17.3},
                                    {.count = 23, .initpos = 11, .type = 3, .hp = 113, .damage = 29.1}};
        for (TestStack& stack : team) {
            stack.speed = 0;
            stack.skills = added;
            stack.skills.push_back(stack.type);  // the id of its normal attack
        }
        columns = 5;
        settings.maxTime = 15;
        settings.source = FIELD_SOURCE::War;  // long rounds escalate
        const auto field = Field({team}, {team});
        std::vector<std::string> log;
        auto keepLines = [&] {
            const std::vector<std::string>& lines = field->GetLog()->m_gatherInfo;
            log.insert(log.end(), lines.begin(), lines.end());
        };
        for (bool again : {false, true}) {
            if (again) field->ReStart(false);
            field->ResetLog(true);
            field->PrepareCombat();
            keepLines();
            CombatHero& hero = *field->GetTeamHero(false);
            hero.level = 12;
            hero.attributes.Set(ATTR_TYPE::MAG, 29);
            hero.attributes.Set(ATTR_TYPE::MAGICGROW, 1700);
            field->StartCombat(false);  // empties the field's log first
            keepLines();
        }
        for (std::string& line : log) line.erase(0, line.find(']') + 1);  // the module, which isn't compared
        return log;
    }

  private:
    enum { CAST = 4, STARTS = 5 };  // skills; 1 to 3 are the normal attacks of the soldier types

    void CreateTemplates(const Setup& setup) {
        for (const Effect& effect : setup.effects)
            effects->effects[effect.id] =
                base::Format("{type=%d, group=%d, params={%s}}", effect.kind, effect.group, effect.params);
        for (const Trigger& trigger : setup.triggers)
            effects->triggers[trigger.id] = base::Format(
                "{timing=%d, type=0, maxtimes=-1, delay=0, params={}, effectlist={70}, "
                "trigprobfunc=function() return 10000 end, %s}",
                trigger.timing, trigger.fields);

        const std::string usual =
            "prereq={type=1}, target={type=1}, usage={type=2}, bufflist={1}, range=2, priority=2, "
            "anilength=400, hitdelay=170, useprob=6000, ";
        for (const Skill& skill : setup.skills) tables->texts[skill.id] = usual + skill.fields;
        const std::string hits = Join(setup.effects, HIT, SPELL, "%d");
        for (int type : {1, 2, 3}) {
            effects->effects[type] = "{type=0, params={type=1}}";
            tables->texts[type] = usual + "usage={type=1}, priority=1, atkcold=600, useprob=10000, " +
                                  base::Format("range=%d, bufflist={%d, %s}", type == 2 ? 4 : 2, type, hits);
        }
        tables->texts[CAST] =
            usual + "prereq={type=0}, target={type=3, params={enemynum=2}}, usage={type=4}, " +
            "school=4, atkcold=1000, bufflist={" + Join(setup.effects, SPELL, SKILL, "%d") + "}";
        tables->texts[STARTS] = "type=1, bufflist={" + Join(setup.effects, START, END, "%d") +
                                "}, exbufflist={{tmpl={" +
                                Join(setup.triggers, START, END, "{tag='trigger', id=%d}") + "}}}";
        tables->projectile = std::make_shared<ProjectileTmpl>(script::Evaluate("{}", "projectile").AsTable());
    }

    // Returns a list of the ids from `first` to `end`, as a script writes it.
    template <class Part>
    static std::string Join(const std::vector<Part>& parts, int first, int end, const char* format) {
        std::string list;
        for (const Part& part : parts)
            if (part.id >= first && part.id < end) list += base::Format(format, part.id) + ", ";
        return list;
    }
};

// clang-format off
std::vector<ContractFight::Setup> ContractFight::Setups() {
    using enum BUFFDEFINES;
    using On = TRIG_TIMING;
    std::vector<Setup> setups{
        {"normal damage"},
        {"normal damage of a skill",
         {{OTHER, NORMAL_DAMAGE, "type=4, criticalskilltype=1, extrafactor=function(level) return 12345 end"},
          {START, CRITICAL, "prob=6000, times=700, lifebase=-1"}},
         {}, {{SKILL, "bufflist={70}"}}},
        {"attributes",
         {{START, MODIFY_ATTR, "lifebase=-1, addattrtype=1, addattrlist={"
                               "{attrtype='dodge', operate='absolute', value=function() return 2500 end},"
                               "{attrtype='drain', operate='absolute', value=function() return 1111 end},"
                               "{attrtype='regen', operate='absolute', value=function() return 5777 end},"
                               "{attrtype='healamplify', operate='absolute', value=function() return 3333 end},"
                               "{attrtype='counterrisist', operate='absolute', value=function() return 2000 end},"
                               "{attrtype='criticalrisist', operate='absolute', value=function() return 1500 end}}"},
          {START + 1, CRITICAL, "prob=5000, lifebase=-1"},
          {START + 2, COUNTER, "prob=6000, lifebase=-1"}}},
        {"modify attribute",
         {{HIT, MODIFY_ATTR, "stack=1, lifebase=300, lifegrowth=400, attrtype='attack', operate='percent', "
                             "value=function(level, source, owner) return 333 * level + source.count end"},
          {HIT + 1, MODIFY_ATTR, "stack=3, lifebase=1200, addattrtype=1, addattrlist={"
                                 "{attrtype='hp', operate='percent', value=function() return 1234 end},"
                                 "{attrtype='dmgMin', operate='absolute', racelist={1, 2}, value=function() return -1 end, "
                                 "extravalue=function(own, other, amount) return amount * own.attributes.magic / other.attributes.magic end}}"},
          {HIT + 2, MODIFY_ATTR, "stack=1, lifebase=1100, valuestackmax=1, spparams='SKILL_RANGE', attrtype='defence', operate='absolute', "
                                 "value=function(level, range) return 7 * level * (range or 1) end"}}},
        {"trigger",
         {{HIT, TRIGGER, "type=0, triggerid=70, control=1, stack=1, lifebase=1500, sourceType=1, "
                         "saveParams={damage=function(owner) return owner.damageTaken end}"},
          {HIT + 1, TRIGGER, "type=1, triggerid=71, lifebase=500"},
          {HIT + 2, TRIGGER, "type=2, team=2, unittype=3, targetnum=2, triggerid=71, stack=3, lifebase=700"},
          {HIT + 3, TRIGGER, "type=2, team=1, unittype=1, race=2, range=1, revivable=1, triggerid=71"},
          {OTHER, DOT, "type=8, value=function(level, damage, count, owner, saved) return saved.damage * 0.123 end"},
          {OTHER + 1, BLESS, ""}},
         {{OTHER, On::BEFORE_HIT}, {OTHER + 1, On::IMMEDIATE, "effectlist={71}"}}},
        {"daze", {{HIT, DAZE, "lifebase=400"}}},
        {"streak",
         {{START, STREAK, "prob=3000, times=2000, lifebase=-1"},
          {START + 1, STREAK, "streakKey=2, prob=function(level) return 2000 * level end, times=3000, lifebase=5000"}}},
        {"critical", {{HIT, CRITICAL, "stack=1, prob=1000, times=function(level) return 700 * level end, lifebase=2500"}}},
        {"counter",
         {{START, COUNTER, "prob=1, probFunc=function(level, owner) return 5000 + owner.initCount end, times=1234, lifebase=2000"},
          {START + 1, DMG_CORRECT, "lifebase=-1, optype='add', role=1, dmgtype=2, value=function() return 1111 end"}}},
        {"jump", {{HIT, JUMP, "distance=2, number=1, triggerid=70"}, {OTHER, DAZE, "lifebase=200"}}, {{OTHER, On::IMMEDIATE}}},
        {"damage correction",
         {{HIT, DMG_CORRECT, "stack=1, lifebase=2500, optype='add', role=1, dmgtype=30, value=function(level, owner) return 77 * owner.count end"},
          {HIT + 1, DMG_CORRECT, "lifebase=1500, optype='multiply', role=2, dmgtype=2, value=function(level, owner) return -77 * owner.count end"},
          {START, DMG_CORRECT, "lifebase=-1, optype='multiply', role=1, dmgtype=4, value=function() return 1234 end"}}},
        {"damage by range",
         {{OTHER, DMG_BY_RANGE, "optype='add', role=1, dmgtype=30, value=function(level, range) return 1111 * range end"}},
         {{START, On::AFTER_ACCURACY}}},
        {"damage by effects",
         {{HIT, BLESS, "lifebase=2500", 5},
          {OTHER, DMG_BY_BUFF, "optype='multiply', role=1, dmgtype=30, owner=2, grouplist={5}, value=function(level, count) return 1111 * count end"}},
         {{START, On::AFTER_ACCURACY}}},
        {"damage by soldiers with effects",
         {{HIT, BLESS, "lifebase=2500", 5},
          {OTHER, DMG_BY_BUFFED_SOLDIER, "optype='add', role=1, dmgtype=30, team=2, grouplist={5}, value=function(level, count) return 1111 * count end"}},
         {{START, On::AFTER_ACCURACY}}},
        {"damage by target",
         {{OTHER, DMG_BY_TARGET_TEMPLATE, "optype='add', role=1, dmgtype=30, filter={race=1}, value=function(level) return 2345 end"}},
         {{START, On::AFTER_ACCURACY}}},
        {"dispel",
         {{START, BLESS, "lifebase=-1", 5}, {START + 1, STOP, "lifebase=-1", 5}, {START + 2, STOP, "lifebase=-1", 6},
          {HIT, DISPEL, "grouplist={5}, buffnum=1"}},
         {{START, On::BEFORE_HIT, "group=5, effectlist={}"}}},
        {"damage over time",
         {{HIT, DOT, "type=8, stack=1, lifebase=1500, value=function(level, damage, count) return 0.37 * damage * count end"},
          {START, DMG_CORRECT, "lifebase=-1, optype='dotadd', role=1, dmgtype=8, value=function() return 1111 end"},
          {START + 1, DMG_CORRECT, "lifebase=-1, optype='dotadd', role=1, dmgtype=24, value=function() return 4444 end"},
          {START + 2, DMG_CORRECT, "lifebase=-1, optype='add', role=2, dmgtype=16, value=function() return 2222 end"},
          {START + 3, DMG_CORRECT, "lifebase=-1, optype='multiply', role=1, dmgtype=16, value=function() return 333 end"}}},
        {"healing over time",
         {{HIT, HOT, "type=100, stack=3, lifebase=900, value=function(level, damage, count, owner) return -0.0123 * owner.count * owner.attributes.hp end"}}},
        {"kill", {{HIT, KILL, "value=function(level, count, initcount) return 0.0123 * initcount end"}}},
        {"immunity",
         {{START, BUFF_IMMUNE, "grouplist={5}, prob=9000, lifebase=3000"}, {START + 1, BUFF_IMMUNE, "grouplist={5}, prob=3000, lifebase=-1"},
          {HIT, DAZE, "lifebase=300", 5}}},
        {"magic damage",
         {{SPELL, MAGIC_DAMAGE, "type=1, attrtype='magic', racelist={1}, typelist={1, 2}, extraracefactor=901, "
                                "extrafactor=function(level) return 9876 end, value=function(level, magic, num, owner, defmagic, herolevel, grow, num2) "
                                "return num * magic / defmagic + num2 * grow + herolevel end"},
          {SPELL + 1, MAGIC_DAMAGE, "type=2, attrtype='magic', racelist={1, 2}, valuestackmax=1, extraracefactor=901, "
                                    "value=function(level, magic) return magic end"},
          {START, SP_PARAMS, "name='SKILL_CRITICALPROB', value=4000, lifebase=-1"},
          {START + 1, DMG_CORRECT, "lifebase=-1, optype='add', role=1, dmgtype=3, value=function() return 1234 end"},
          {START + 2, DMG_CORRECT, "lifebase=-1, optype='custom', opcustomtype='MagicNumber_Mul', role=1, dmgtype=3, value=function() return 555 end"},
          {START + 3, DMG_CORRECT, "lifebase=-1, optype='custom', opcustomtype='MagicNumber_Abs', role=2, dmgtype=31, value=function() return 9 end"}}},
        {"magic healing",
         {{SPELL, MAGIC_HEAL, "type=1, value=function(level, magic, num, owner, herolevel, grow, num2) return 2.3 * num + magic + herolevel + grow * num2 end"},
          {START, DMG_CORRECT, "lifebase=-1, optype='healadd', role=1, dmgtype=2, value=function() return 1234 end"}}},
        {"bless", {{HIT, BLESS, "lifebase=1500"}}},
        {"disable", {{START, DISABLE, "lifebase=3000"}, {SPELL, BLESS, ""}}, {}, {{WEAPON, "usage={type=6}"}}},
        {"parameters",
         {{START, SP_PARAMS, "name='SKILL_PROB', value=-4000, lifebase=-1"},
          {START + 1, SP_PARAMS, "name='BASE_SKILL_COLDTIME', value=function(level) return 300 * level end, lifebase=-1"},
          {START + 2, SP_PARAMS, "name='SKILL_COLDTIME', value=-500, lifebase=-1"},
          {START + 3, SP_PARAMS, "name='BASE_SKILL_CRITICALPROB', value=2000, lifebase=-1"},
          {START + 4, SP_PARAMS, "name='SKILL_RANGE', value=3, lifebase=-1"},
          {START + 5, SP_PARAMS, "name='SKILL_PROB_SCHOOL4', value=3000, lifebase=-1"}},
         {}, {{SKILL, "school=4, atkcold=2000"}}},
        {"raise the dead", {{OTHER, RAISE_DEAD, "percent=3333"}}, {{START, On::DEAD}}},
        {"add to a streak", {{START, STREAK, "prob=3000, times=2000, lifebase=-1"}, {OTHER, ADD_STREAK, "value=0.5"}}, {{START, On::STREAK}}},
        {"mark", {{OTHER, MARK, "soldierType={1, 2}, markRange=2, lifebase=1200", 5}}, {{START, On::AFTER_HIT_DEF, "inverval=2000"}}},
        {"reflection", {{OTHER, DMG_REFLECTION, "reflectType=1, range=2, number=1, percent=3000"}}, {{START, On::AFTER_DAMAGE_DEF}}},
        {"damage to healing", {{OTHER, DMG_TO_HEAL, "percent=3333"}}, {{START, On::AFTER_DAMAGE}}},
        {"confuse", {{HIT, CONFUSE, "lifebase=1200"}}},
        {"summon",
         {{HIT, SUMMON, "templatelist={0, 7}, initPos=1, starFunc=function() return 2 end, levelFunc=function() return 3 end, "
                        "countFunc=function(level, owner, num, source, sourceNum, herolevel, grow, num2) return owner.count / 3 + num end"}}},
        {"summon next to the target",
         {{HIT, SUMMON, "templatelist={7}, initPos=3, sumTimes=1, countFunc=function() return 3 end, "
                        "addattrlist={{attrtype='hp', operate='percent', value=function() return 3377 end}}"}}},
        {"summon next to an enemy", {{HIT, SUMMON, "templatelist={7}, initPos=2, countFunc=function() return 3 end"}}},
        {"flags",
         {{START, SP_PARAMS_REF, "refKey='NO_BASE_SKILL', lifebase=1000"}, {START + 1, SP_PARAMS_REF, "refKey='NO_SKILL', lifebase=2000"},
          {START + 2, SP_PARAMS_REF, "refKey='NO_PURSUIT', lifebase=3000"}, {START + 3, SP_PARAMS_REF, "refKey='NO_HEAL', lifebase=3000"},
          {START + 4, PURSUIT, "prob=5000, lifebase=-1"}, {SPELL, MAGIC_HEAL, "type=1, value=function() return 55 end"}},
         {}, {{SKILL, ""}}},
        {"collide", {{HIT, COLLIDE, "power=1, powermax=2"}, {START, COUNTER, "prob=8000, lifebase=-1"}}},
        {"lifetimes of effects",
         {{HIT, MODIFY_BUFF_TIME, "team=2, grouplist={5}, time=-300"}, {START, BLESS, "lifebase=4000", 5}},
         {{START, On::BEFORE_HIT, "group=5, effectlist={}, lasttimefunc=function() return 5000 end"}}},
        {"lifetimes of a group",
         {{START, BUFF_GROUP_TIME, "grouplist={5}, time=500, operate='absolute', lifebase=4000"},
          {START + 1, BUFF_GROUP_TIME, "grouplist={5}, time=2000, operate='percent', lifebase=3000"}, {HIT, DAZE, "lifebase=100", 5}}},
        {"move to a target", {{HIT, TRANS, "moveTarget=3"}}},
        {"revive",
         {{OTHER, REVIVE, "value=function(level, count, initCount) return initCount > 30 and 0.3 * initCount or 0.9 end"}},
         {{START, On::DYING, "maxtimes=1"}}},
        {"cooldowns",
         {{HIT, CHANGECOLD, "type=0, coldtime=300"}, {HIT + 1, CHANGECOLD, "type=1, skilltmplid=50, coldtime=700"}, {HIT + 2, CHANGECOLD, "type=2, coldtime=500"}},
         {}, {{SKILL, "atkcold=1000"}, {SKILL + 1, "atkcold=1000, bufflist={2}"}}},
        {"decay",
         {{HIT, DECAY, "lifebase=3000"}, {HIT + 1, HOT, "type=100, value=function() return -500 end"}, {OTHER, SOLDIER_REVIVE, "value=function() return 5 end"}},
         {{START, On::DEAD}}},
        {"shackles", {{HIT, SHACKLES, "lifebase=2000, probfunc=function() return 9999 end"}, {START, STREAK, "prob=5000, lifebase=-1"}}},
        {"refuse action", {{HIT, REFUSE_ACTION, "lifebase=1500"}, {START, COUNTER, "prob=5000, lifebase=-1"}}},
        {"plague",
         {{OTHER, PLAGUE_DIFFUSE, "lifebase=2000"}}, {}, {{SKILL, "target={type=6}, range=1, userbufflist={70}, atkcold=1000"}}},
        {"pursuit",
         {{START, PURSUIT, "prob=1, probFunc=function() return 5000 end, skillid=70, lifebase=-1"}, {START + 1, PURSUIT, "prob=2000, lifebase=3000"}},
         {}, {{OTHER, "bufflist={2}"}}},
        {"shield", {{OTHER, DEFENCESHIELD, "projectile=1, damagebuffid=71"}, {OTHER + 1, DAZE, "lifebase=300"}}, {{START, On::AFTER_DAMAGE_DEF}}},
        {"initial count",
         {{OTHER, INITCOUNTDMG, "value=function(level, owner) return owner.initCount < 30 and 99 or 4.9 end"}}, {{START, On::COMBAT_ACTION}}},
        {"soldier count",
         {{OTHER, SOLDIERCOUNT, "value=function(level, soldiers, survive, random) return random(0.5, 2.5) * soldiers / survive / 10 end"},
          {START, DMG_CORRECT, "lifebase=-1, optype='custom', opcustomtype='weapon_multi', role=2, dmgtype=30, value=function() return 1234 end"}},
         {}, {{WEAPON, "prereq={type=0}, usage={type=6}, bufflist={70}"}}},
        {"revive dead soldiers", {{OTHER, SOLDIER_REVIVE, "value=function() return 3 end"}}, {{START, On::DEAD, "maxtimes=1"}}},
        {"push and pull", {{OTHER, COLLIDE, "power=2"}, {OTHER + 1, MOVE2ATTACKER, ""}}, {}, {{SKILL, "range=1, bufflist={70, 71}, atkcold=1000"}}},
        {"use a skill", {{OTHER, SKILL_USE, "skillId=70"}}, {{START, On::AFTER_DAMAGE, "inverval=900"}}, {{OTHER, "bufflist={2}"}}},
        {"skills without critical hits",
         {{OTHER, NORMAL_DAMAGE, "criticalskilltype=0"}, {START, CRITICAL, "prob=6000, lifebase=-1"}}, {}, {{SKILL, "bufflist={70}"}}},
        {"pull", {{OTHER, COLLIDE, "power=-1, powermax=-3"}}, {}, {{SKILL, "range=3, bufflist={70}, atkcold=1000"}}},
        {"reflection to the attacker", {{OTHER, DMG_REFLECTION, "reflectType=2, range=1"}}, {{START, On::AFTER_DAMAGE_DEF}}},
        {"damage by the target's template",
         {{OTHER, DMG_BY_TARGET_TEMPLATE, "optype='add', role=1, dmgtype=30, filter={size=3}, value=function() return 2345 end"}},
         {{START, On::AFTER_ACCURACY}, {START + 1, On::COMBAT_ACTION}}},
        {"revive one soldier", {{OTHER, REVIVE, "value=function() return 1 end"}}, {{START, On::DYING, "maxtimes=1"}}},
        {"no revival during decay", {{START, DECAY, "lifebase=-1"}, {OTHER, REVIVE, "value=function() return 1 end"}}, {{START, On::DYING}}},
        {"counterattacks with a factor",
         {{START, COUNTER, "prob=5000, lifebase=-1"},
          {START + 1, DMG_CORRECT, "lifebase=-1, optype='multiply', role=1, dmgtype=2, value=function() return 1111 end"}}},
        {"triggers on heroes and siege weapons",
         {{SPELL, TRIGGER, "type=2, team=1, unittype=10, triggerid=70"},
          {SPELL + 1, TRIGGER, "type=2, team=1, unittype=1, grade=2, triggerid=70"},
          {SPELL + 2, MAGIC_DAMAGE, "type=1, attrtype='magic', value=function(level, magic) return magic end"},
          {OTHER, MODIFY_ATTR, "lifebase=-1, attrtype='magic', operate='absolute', value=function() return 7 end"}},
         {{OTHER, On::IMMEDIATE}}, {{WEAPON, "prereq={type=0}, usage={type=6}"}}},
        {"passive skills", {{OTHER, CRITICAL, "prob=5000, lifebase=-1"}, {OTHER + 1, COUNTER, "prob=5000, lifebase=-1"}},
         {}, {{SKILL, "type=3, bufflist={70}"}, {SKILL + 1, "type=6, bufflist={71}"}}},
        {"skills without a cooldown or a number of targets",
         {{HIT, CHANGECOLD, "type=2, coldtime=500"}}, {}, {{SKILL, "target={type=3}, useprob=2000"}}},
        {"regeneration after a spell",
         {{START, MODIFY_ATTR, "lifebase=-1, attrtype='regen', operate='absolute', value=function() return 4321 end"},
          {SPELL, MAGIC_DAMAGE, "type=1, value=function() return 345 end"}}},
        {"spells without a kind",
         {{START, DMG_CORRECT, "lifebase=-1, optype='custom', opcustomtype='MagicNumber_Mul', role=1, dmgtype=31, value=function() return 1234 end"},
          {SPELL, MAGIC_DAMAGE, "value=function(level, magic, num, owner, defmagic, herolevel, grow, num2) return num2 end"}}},
        {"two marks",
         {{START, MARK, "soldierType={3}, markRange=2, lifebase=-1", 5}, {OTHER, MARK, "soldierType={1}, markRange=2, lifebase=1200", 5}},
         {{START, On::AFTER_HIT_DEF, "inverval=2000"}}},
        {"long rounds", {{TIMEOUT_BUFF::TRIGGER_BUFF, SUMMON, "templatelist={7}, initPos=1, countFunc=function() return 5 end"}}},
        {"updates of triggers",
         {{OTHER, STOP, ""}, {OTHER + 1, SKILL_USE, "skillId=70"}},
         {{START, On::UPDATE},
          {START + 1, On::UPDATE, "effectlist={71}, inverval=700, trigprobfunc=function() return 3000 end"},
          {START + 2, On::UPDATE, "effectlist={71}, inverval=900, type=3, params={skilltype=1}"}},
         {{OTHER, ""}}},
        // A chance must be higher than the draw. Each of these nine chances equals one draw of the fight.
        {"draws that equal a chance",
         {{START, CRITICAL, "prob=3180, lifebase=-1"}, {START + 1, SP_PARAMS, "name='SKILL_CRITICALPROB', value=4884, lifebase=-1"},
          {START + 2, STREAK, "prob=2373, lifebase=-1"}, {START + 3, COUNTER, "prob=4620, lifebase=-1"},
          {START + 4, PURSUIT, "prob=6873, skillid=70, lifebase=-1"},
          {START + 5, MODIFY_ATTR, "lifebase=-1, attrtype='dodge', operate='absolute', value=function() return 2000 end"},
          {START + 6, BUFF_IMMUNE, "grouplist={5}, prob=6313, lifebase=-1"},
          {HIT, DAZE, "lifebase=100", 5}, {SPELL, MAGIC_DAMAGE, "type=1"}, {OTHER, STOP, ""}},
         {{START, On::BEFORE_HIT, "trigprobfunc=function() return 1298 end"}},
         {{SKILL, "useprob=40"}, {OTHER, "bufflist={2}"}}},

        {"condition: effects of the owner",
         {{HIT, BLESS, "lifebase=2500", 5}, {OTHER, STOP, ""}},
         {{START, On::BEFORE_HIT, "type=1, group=5, params={grouplist={5}, buffnum=2}"}}},
        {"condition: effects of the enemy",
         {{HIT, BLESS, "lifebase=2500", 5}, {OTHER, STOP, ""}},
         {{START, On::AFTER_ACCURACY, "type=4, group=5, params={grouplist={5}, buffnum=2}"}}},
        {"condition: skills",
         {{OTHER, STOP, ""}, {START, COUNTER, "prob=5000, lifebase=-1"}, {SPELL, MAGIC_DAMAGE, "type=1"}},
         {{START, On::AFTER_DAMAGE, "type=2, params={skilltype=1}"},
          {START + 1, On::AFTER_DAMAGE, "type=2, params={skilltype=2}"},
          {START + 2, On::AFTER_DAMAGE, "type=2, params={skilltype=3}"},
          {START + 3, On::AFTER_DAMAGE_DEF, "type=3, params={skilltype=1}"},
          {START + 4, On::AFTER_DAMAGE_DEF, "type=3, params={skilltype=3, subtype=1}"},
          {START + 5, On::AFTER_DAMAGE_DEF, "type=3, params={skilltype=3, subtype=4}"},
          {START + 6, On::DEAD, "type=2, params={skilltype=4}"}},
         {{SKILL, ""}}},
        {"condition: heroes and races",
         {{OTHER, STOP, ""}},
         {{START, On::BEFORE_HIT, "type=5, params={compareFunc=function(own, other) return own.attributes.magic > other.attributes.magic end}"},
          {START + 1, On::BEFORE_HIT, "type=6"},
          {START + 2, On::BEFORE_HIT, "type=7, params={racelist={3, 4}}"},
          {START + 3, On::BEFORE_HIT, "type=7, params={racelist={4}}"}}},
        {"limits of triggers",
         {{START, SP_PARAMS, "name='BUFF_GROUP_TIME_5', value=2, lifebase=-1"}, {OTHER, BLESS, "stack=2, lifebase=5000, lifegrowth=100"}},
         {{START, On::BEFORE_HIT, "delay=3000, inverval=700"},
          {START + 1, On::BEFORE_HIT, "group=5, maxtimes=1, rmeffect=true"},
          {START + 2, On::UPDATE, "update_interval=2000"},
          {START + 3, On::UPDATE, "inverval=1500, lasttimefunc=function(level) return 4000 * level end"},
          {START + 4, On::AFTER_HIT, "inverval=900, trigprobfunc=function(level) return 2500 * level end"}}},
        {"effect lists of skills",
         {{OTHER, BLESS, "lifebase=1000"}, {OTHER + 1, STOP, "stack=1, lifebase=500"}},
         {{OTHER, On::BEFORE_HIT, "effectlist={71}"}},
         {{SKILL, "spebufflist={70}, userbufflist={71}, speexbufflist={{tmpl={{tag='buff', id=71}}}}, "
                  "exbufflist={{target=3, filter=function(owner, unit) return unit.isDefend ~= owner.isDefend end, tmpl={{tag='buff', id=70}}}}, "
                  "userexbufflist={{target=function(owner) return owner.field:GetTeamHero(true) end, tmpl={{tag='trigger', id=70}}}}"}}}};
    // clang-format on

    Setup timings{"timings of triggers",
                  {{OTHER, STOP, ""},
                   {START, STREAK, "prob=3000, lifebase=-1"},
                   {START + 1, CRITICAL, "prob=3000, lifebase=-1"},
                   {START + 2, COUNTER, "prob=5000, lifebase=-1"},
                   {START + 3, PURSUIT, "prob=3000, lifebase=-1"},
                   {START + 4, MODIFY_ATTR,
                    "lifebase=-1, attrtype='dodge', operate='absolute', value=function() return 2000 end"},
                   {SPELL, MAGIC_DAMAGE, "type=1"}}};
    for (int timing = 1; timing <= TRIG_TIMING_COUNT; ++timing)
        timings.triggers.push_back({START + timing, static_cast<TRIG_TIMING>(timing), "inverval=300"});
    setups.push_back(timings);

    // Each kind of effect, caused by units on themselves and by heroes on enemies.
    for (int first = 0; first <= static_cast<int>(SKILL_USE); first += SKILL - SPELL) {
        Setup kinds{base::Format("effects of kind %d and more", first)};
        for (int i = 0; i < SKILL - SPELL && first + i <= static_cast<int>(SKILL_USE); ++i)
            for (int use : {START, SPELL})
                kinds.effects.push_back({use + i, static_cast<BUFFDEFINES>(first + i),
                                         "lifebase=-1, value=function() return 1 end"});
        setups.push_back(kinds);
    }

    for (int target = 0; target <= 11; ++target)
        setups.push_back(
            {base::Format("target %d of skills", target),
             {{OTHER, SUMMON, "templatelist={7}, initPos=1, countFunc=function() return 2 end"},
              {OTHER + 1, KILL, "value=function(level, count) return count < 30 and 9 or 12 end"}},
             {{START, On::COMBAT_ACTION, "effectlist={70, 71}"}},
             {{SKILL, base::Format("target={type=%d, params={enemynum=2, range=1}}, atkcold=700", target)}}});
    for (int requirement = 0; requirement <= 3; ++requirement)
        setups.push_back(
            {base::Format("requirement %d of skills", requirement),
             {{HIT, BLESS, "lifebase=2500", 5}},
             {},
             {{SKILL, base::Format("prereq={type=%d, params={grouplist={5}, buffnum=1}}, atkcold=700",
                                   requirement)}}});
    for (int usage : {1, 2, 3, 5, 8})
        setups.push_back(
            {base::Format("usage %d of skills", usage),
             {{START, STREAK, "prob=3000, times=2000, lifebase=-1"},
              {OTHER, KILL,
               "value=function(level, count, initcount, source) return source.attributes.damagetimes / 7000 end"}},
             {},
             {{SKILL, base::Format("usage={type=%d, params={dmgtimes={8000, 5000}}}, target={type=11}, "
                                   "bufflist={70}, atkcold=700",
                                   usage)}}});
    return setups;
}

}  // namespace

// docs/battle.md explains the variables STORE and PRINT.
TEST(ServerContract, KeepsTheLogsOfFights) {
    const char *store = std::getenv("STORE"), *print = std::getenv("PRINT");
    const std::string place = base::Files::SourcePath("tests/battle/contractfights.txt");
    const std::string stored = base::Files::ReadPath(place).value_or("");
    std::string now;
    for (const ContractFight::Setup& setup : ContractFight::Setups()) {
        const std::vector<std::string> log = ContractFight().Log(setup);
        if (print && setup.name == print)
            for (const std::string& line : log) std::puts(line.c_str());
        const std::string hash = base::Format("%016x %s\n", HashLines(log), setup.name);
        EXPECT_TRUE(store || stored.find(hash) != std::string::npos) << "the log has changed: " << setup.name;
        now += hash;
    }
    EXPECT_TRUE(!store || !base::Files::TryWrite(place, now));
}

}  // namespace battle
