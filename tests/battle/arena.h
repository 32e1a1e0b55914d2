// A fixture with two small teams on an empty board, and with templates that the test writes. Time passes only
// when the test advances it.
#pragma once
#include <gtest/gtest.h>

#include <map>

#include "battle/army.h"
#include "battle/buff/effect.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"
#include "battle/team.h"
#include "config/fights.h"
#include "config/skills.h"
#include "script/script.h"

namespace battle {

class TestBuffs : public BuffGetter {
  public:
    std::map<int, std::string> effects, triggers;  // Lua tables as texts, by id

    EffectTmplPtr GetEffectTmpl(int id) override { return Get<BuffEffectTmpl>(effects, keptEffects_, id); }
    TriggerTmplPtr GetTriggerTmpl(int id) override {
        return Get<BuffTriggerTmpl>(triggers, keptTriggers_, id);
    }

  private:
    template <class Tmpl>
    static std::shared_ptr<const Tmpl> Get(const std::map<int, std::string>& texts,
                                           std::map<int, std::shared_ptr<const Tmpl>>& kept, int id) {
        if (!texts.contains(id)) return nullptr;
        std::shared_ptr<const Tmpl>& tmpl = kept[id];
        if (!tmpl) tmpl = std::make_shared<Tmpl>(script::Evaluate(texts.at(id), "template").AsTable(), id);
        return tmpl;
    }
    std::map<int, EffectTmplPtr> keptEffects_;
    std::map<int, TriggerTmplPtr> keptTriggers_;
};

struct FewTables : CombatTables {
    std::map<int, SkillTmplPtr> skills;
    ProjectileTmplPtr projectile;
    SkillTmplPtr GetSoldierSkillTmpl(int id) override { return skills.contains(id) ? skills[id] : nullptr; }
    ProjectileTmplPtr GetProjectileTmpl(int) override { return projectile; }
    script::Table GetSoldierTemplate(int) override { return {}; }
    script::Table GetHeroTemplate(int) override { return {}; }
    std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) override {
        SoldierInfo info;
        info.tmplid = tmplid;
        info.star = star;
        info.level = level;
        info.attributes.Set(ATTR_TYPE::HP, 100);
        return info;
    }
};

class BuffTest : public testing::Test {
  protected:
    // Uses the test's own templates by default.
    explicit BuffTest(std::shared_ptr<BuffGetter> otherBuffs = nullptr,
                      std::shared_ptr<CombatTables> otherTables = nullptr)
        : field({.map = std::make_shared<CombatMapTmpl>(
                     script::Evaluate(
                         "{id=1, cols=13, rows=7, hexsize={x=50,y=50}, centeroffset={x=0,y=0}, obstacles={}}",
                         "map")
                         .AsTable()),
                 .seed = 7,
                 .attack = {Team(2)},
                 .defence = {Team(2)},
                 .gathersLog = true,
                 .buffs = otherBuffs ? otherBuffs : tmpl,
                 .tables = otherTables ? otherTables : tables}) {
        field.PrepareCombat();
        a = &Stack(false, 0);
        b = &Stack(false, 1);
        x = &Stack(true, 0);
        y = &Stack(true, 1);
        hero = field.GetTeamHero(false);
        enemyHero = field.GetTeamHero(true);
        ClearLog();
    }

    CombatSoldier& Stack(bool isDefend, size_t index) { return *field.GetTeam(isDefend)->m_tSoldiers[index]; }
    int lastId = 0;
    void MoveTo(CombatSoldier& soldier, int col, int row) {
        soldier.field->m_tMap->Tile(roffset_to_cube(EVEN, {col, row}))->SetSoldier(&soldier);
    }
    void LogicTime(double ms) {
        field.m_nCombatLogicTime = ms;
        field.m_logicTimers.RunDueTimers(ms);
    }
    void Apply() { field.m_combatTimers.RunDueTimers(field.m_nCombatTime += 1); }  // applies queued damage

    std::vector<std::string>& Lines() { return field.GetLog()->m_gatherInfo; }
    void ClearLog() { Lines().clear(); }
    long Logged(const std::string& part) {
        return std::count_if(Lines().begin(), Lines().end(),
                             [&](const std::string& line) { return line.find(part) != std::string::npos; });
    }
    long CountRandomDraws() { return Logged("random "); }

    std::shared_ptr<TestBuffs> tmpl = std::make_shared<TestBuffs>();
    std::shared_ptr<FewTables> tables = std::make_shared<FewTables>();
    CombatField field;
    CombatSoldier *a, *b, *x, *y;  // a and b attack, x and y defend; 10 soldiers each
    CombatHero *hero, *enemyHero;

  private:
    static TeamInfoPtr Team(int stacks) {
        auto info = std::make_shared<TeamInfo>();
        info->heroInfo.emplace();
        info->heroInfo->level = 1;
        for (const auto& [attribute, value] :
             {std::pair(ATTR_TYPE::ATK, 0.0), std::pair(ATTR_TYPE::DEF, 0.0), std::pair(ATTR_TYPE::MAG, 50.0),
              std::pair(ATTR_TYPE::MAGICGROW, 1000.0), std::pair(ATTR_TYPE::SOLDIERS, 10.0)})
            info->heroInfo->attributes.Set(attribute, value);
        for (int i = 0; i < stacks; ++i) {
            StackInfo stack;
            stack.count = 10;
            stack.sort = i;
            stack.initpos = i + 1;
            stack.info.tmplid = 100 + i;
            stack.info.race = i + 1;
            for (const auto& [attribute, value] :
                 {std::pair(ATTR_TYPE::HP, 100.0), std::pair(ATTR_TYPE::ATK, 50.0),
                  std::pair(ATTR_TYPE::DEF, 50.0), std::pair(ATTR_TYPE::DMGMIN, 20.0),
                  std::pair(ATTR_TYPE::DMGMAX, 20.0), std::pair(ATTR_TYPE::SPEED, 5.0)})
                stack.info.attributes.Set(attribute, value);
            info->soldiers.push_back(stack);
        }
        return info;
    }
};

}  // namespace battle
