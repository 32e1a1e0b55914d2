// Effects that add buff triggers to units.
#include <algorithm>

#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"
#include "battle/team.h"
#include "battle/weapon.h"

namespace battle {
namespace {

// Draws up to `most` random candidates.
std::vector<BuffOwner*> PickRandomUnits(CombatField& field, std::vector<BuffOwner*> candidates, double most) {
    std::vector<BuffOwner*> drawn;
    while (static_cast<double>(drawn.size()) < most && !candidates.empty())
        drawn.push_back(field.TakeRandomElement(candidates));
    return drawn;
}

struct Trigger final : EffectKind {
    enum { OWNER = 0, ENEMY = 1, PICKED = 2 };
    int type, team, unittype;
    std::optional<int> subtype, race, grade;
    std::optional<double> targetnum;
    Formula unitlv;
    bool hasUnitlv, revivable;
    double range;
    int triggerid;
    bool control, fromSource;
    std::vector<std::pair<std::string, Formula>> saveParams;

    explicit Trigger(const KindParams& params)
        : type(params.Int("type", -1)),
          team(params.Int("team")),
          unittype(params.Int("unittype")),
          subtype(params.MaybeInt("subtype")),
          race(params.MaybeInt("race")),
          grade(params.MaybeInt("grade")),
          unitlv(params.Value("unitlv")),
          hasUnitlv(params.Has("unitlv")),
          revivable(params.Has("revivable")),
          range(params.Number("range")),
          triggerid(params.Int("triggerid")),
          control(params.Number("control") > 0),
          fromSource(params.Number("sourceType") != 0) {
        if (params.Has("targetnum")) targetnum = params.Number("targetnum");
        const KindParams saved = params.Nested(params.params.Sub("saveParams"));
        for (const script::Entry& entry : saved.params.Entries())
            saveParams.emplace_back(entry.key.Text(), saved.Value(entry.key.Text().c_str()));
    }

    // Targets and values are computed at every call, even when the effect ends. Computing them can draw
    // random numbers, and a missing draw would change the rest of the fight.
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        const std::vector<BuffOwner*> targets = FindTargets(*effect.m_tOwner, effect.m_nLevel);
        if (triggerid == 0) return false;
        BuffOwner& source = fromSource ? *effect.m_tSource : *effect.m_tOwner;
        const script::Table saved = EvaluateParams(*effect.m_tOwner, source);
        effect.Log("buffhandle type Trig buff %d nTrigType:%d", effect.m_tTmpl->tmplid, when);

        if (control)
            for (const TriggerPtr& trigger : std::exchange(effect.tTriggers, {}))
                trigger->m_tOwner->RemoveTrigger(*trigger);
        if (when == TRIG_TYPE::EXIT) return true;
        for (BuffOwner* target : targets) {
            const TriggerPtr trigger = target->CreateBuffTrigger(source, triggerid, effect.m_nLevel, saved);
            if (when == TRIG_TYPE::EFFECT)
                effect.Log("buffhandle CreateBuffTrigger %d level:%d", triggerid, effect.m_nLevel);
            if (control && trigger) effect.tTriggers.push_back(trigger);
        }
        return true;
    }

  private:
    std::vector<BuffOwner*> FindTargets(BuffOwner& owner, double level) const {
        if (type == OWNER) return {&owner};
        if (type == ENEMY && owner.enemy) return {owner.enemy};
        std::vector<BuffOwner*> picked;
        if (type != PICKED) return picked;
        auto consider = [&](BuffOwner* unit) {
            if (unit && IsTarget(*unit, owner, level)) picked.push_back(unit);
        };
        for (bool isDefend : {false, true})
            if (unittype & static_cast<int>(BUFF_OWNER::SOLDIER) && IncludesSide(owner, isDefend))
                for (const auto& soldier : owner.field->GetTeam(isDefend)->m_tSoldiers)
                    consider(soldier.get());
        for (bool isDefend : {false, true})
            if (unittype & static_cast<int>(BUFF_OWNER::HERO) && IncludesSide(owner, isDefend))
                consider(owner.field->GetTeamHero(isDefend));
        for (bool isDefend : {false, true})
            if (unittype & static_cast<int>(BUFF_OWNER::WEAPON) && IncludesSide(owner, isDefend))
                for (const auto& weapon : owner.field->GetTeam(isDefend)->m_tWeapons) consider(weapon.get());
        return targetnum ? PickRandomUnits(*owner.field, std::move(picked), *targetnum) : picked;
    }

    bool IncludesSide(const BuffOwner& owner, bool isDefend) const {
        if (team == static_cast<int>(TEAM_TYPE::SAME)) return isDefend == owner.isDefend;
        if (team == static_cast<int>(TEAM_TYPE::DIFFERENT)) return isDefend != owner.isDefend;
        return true;
    }

    bool IsTarget(BuffOwner& unit, BuffOwner& owner, double level) const {
        if (race && unit.race != *race) return false;
        if (grade && unit.grade != *grade) return false;
        if (subtype && unit.type != *subtype) return false;
        if (hasUnitlv) {
            const bool fits = unitlv.IsFunction() ? unitlv.TryCall(unit.level, level).IsTrue()
                                                  : unit.level == unitlv.Number();
            if (!fits) return false;
        }
        CombatSoldier* soldier = unit.AsSoldier();
        if (soldier && revivable && !soldier->Revivable()) return false;
        if (soldier && range > 0 && owner.AsSoldier()) {
            const std::optional<int> distance = Distance(*soldier, *owner.AsSoldier());
            return distance && *distance <= range;  // a stack without a tile is out of range
        }
        return true;
    }

    script::Table EvaluateParams(BuffOwner& owner, BuffOwner& source) const {
        if (saveParams.empty()) return {};
        script::Table saved = script::Table::New();
        for (const auto& [name, formula] : saveParams) saved.Set(name, formula.TryCall(owner, source));
        return saved;
    }
};

struct Jump final : EffectKind {
    double distance, number;
    int triggerid;
    explicit Jump(const KindParams& params)
        : distance(params.Number("distance")),
          number(params.Number("number", 1)),
          triggerid(params.Int("triggerid")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Trig Buff Jump! trigType:%.1f", when);
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType == BUFF_OWNER::GRID || when != TRIG_TYPE::EFFECT) return false;
        std::vector<BuffOwner*> near;
        if (CombatSoldier* from = owner.AsSoldier())
            for (const auto& soldier : owner.field->GetTeam(owner.isDefend)->m_tSoldiers) {
                const std::optional<int> apart = Distance(*from, *soldier);
                if (soldier.get() != from && soldier->Alive() && apart && *apart <= distance)
                    near.push_back(soldier.get());
            }
        for (double armed = 0; armed < number && !near.empty(); ++armed)
            owner.field->TakeRandomElement(near)->CreateBuffTrigger(*effect.m_tSource, triggerid,
                                                                    effect.m_nLevel);
        return true;
    }
};

}  // namespace

KindPtr MakeTrigger(const KindParams& params) { return std::make_unique<Trigger>(params); }
KindPtr MakeJump(const KindParams& params) { return std::make_unique<Jump>(params); }

}  // namespace battle
