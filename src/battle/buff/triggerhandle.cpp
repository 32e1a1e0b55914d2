#include "battle/buff/triggerhandle.h"

#include <algorithm>

#include "battle/buff/formula.h"
#include "battle/buff/ids.h"
#include "battle/buff/owner.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/skill.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

struct Default final : TriggerCondition {
    bool IsMet(BuffOwner&) const override { return true; }
};

// Requires a number of effects and triggers of certain groups, on the owner or on its opponent in the strike.
struct GroupCount final : TriggerCondition {
    std::vector<int> groups;
    double least;
    bool ofEnemy;
    GroupCount(const script::Table& params, bool ofEnemy)
        : groups(ReadIds(params.Sub("grouplist"))), least(params.Number("buffnum")), ofEnemy(ofEnemy) {}
    bool IsMet(BuffOwner& owner) const override {
        const BuffOwner* unit = ofEnemy ? owner.enemy : &owner;
        return unit && unit->CountBuffsInGroups(groups) >= least;
    }
};

struct SkillTest final : TriggerCondition {
    enum { NORMAL = 1, SKILL = 2, MAGIC = 3, COUNTER = 4 };
    int skilltype;
    std::optional<int> subtype;
    bool ofEnemy;
    SkillTest(const script::Table& params, bool ofEnemy)
        : skilltype(static_cast<int>(params.Int("skilltype"))), ofEnemy(ofEnemy) {
        if (params.Has("subtype")) subtype = static_cast<int>(params.Int("subtype"));
    }
    bool IsMet(BuffOwner& owner) const override {
        const BuffOwner* unit = ofEnemy ? owner.enemy : &owner;
        if (!unit) return false;
        const CombatSkill* skill = unit->m_curSkill;
        if (skilltype == MAGIC)
            return unit->m_nType == BUFF_OWNER::HERO && skill &&
                   (!subtype || skill->m_tTmpl->school == *subtype);
        if (unit->m_nType != BUFF_OWNER::SOLDIER) return false;
        if (skilltype == COUNTER) return !skill;
        return skill && (skilltype == NORMAL ? skill->isNormal : skilltype == SKILL && !skill->isNormal);
    }
};

struct HeroFunc final : TriggerCondition {
    Formula compareFunc;
    HeroFunc(const script::Table& params, int tmplid)
        : compareFunc(params, "compareFunc", base::Format("trigger %d compareFunc", tmplid)) {}
    bool IsMet(BuffOwner& owner) const override {
        BuffOwner* own = owner.field->GetTeamHero(owner.isDefend);
        BuffOwner* other = owner.field->GetTeamHero(!owner.isDefend);
        return own && other && compareFunc.TryCall(own, other).IsTrue();
    }
};

struct EnemyHeroHasMagic final : TriggerCondition {
    bool IsMet(BuffOwner& owner) const override {
        const BuffOwner* hero = owner.field->GetTeamHero(!owner.isDefend);
        return hero && hero->attributes[ATTR_TYPE::MAG] >= 1;
    }
};

struct TeamHasSoldier final : TriggerCondition {
    std::vector<int> races;
    explicit TeamHasSoldier(const script::Table& params) : races(ReadIds(params.Sub("racelist"))) {}
    bool IsMet(BuffOwner& owner) const override {
        const auto& soldiers = owner.field->GetTeam(owner.isDefend)->m_tSoldiers;
        return std::any_of(soldiers.begin(), soldiers.end(),
                           [&](const auto& soldier) { return Contains(races, soldier->race); });
    }
};

}  // namespace

std::unique_ptr<const TriggerCondition> MakeCondition(TRIG_DEFINES type, const script::Table& params,
                                                      int tmplid) {
    switch (type) {
        case TRIG_DEFINES::DEFAULT: return std::make_unique<Default>();
        case TRIG_DEFINES::OWNER_BUFF: return std::make_unique<GroupCount>(params, false);
        case TRIG_DEFINES::OWNER_SKILL: return std::make_unique<SkillTest>(params, false);
        case TRIG_DEFINES::ENEMY_SKILL: return std::make_unique<SkillTest>(params, true);
        case TRIG_DEFINES::ENEMY_BUFF: return std::make_unique<GroupCount>(params, true);
        case TRIG_DEFINES::HERO_FUNC: return std::make_unique<HeroFunc>(params, tmplid);
        case TRIG_DEFINES::ENERMAY_HERO_HASMAGIC: return std::make_unique<EnemyHeroHasMagic>();
        case TRIG_DEFINES::TEAM_HAS_SOLDIER: return std::make_unique<TeamHasSoldier>(params);
    }
    return nullptr;
}

}  // namespace battle
