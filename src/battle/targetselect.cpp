#include "battle/targetselect.h"

#include <algorithm>
#include <cmath>

#include "battle/field.h"

namespace battle {
namespace {

// Stacks that a skill can choose from, with their distances from its owner. For an owner beside the board all
// stacks are in range at distance 0, so that the first one in the team counts as the nearest.
struct Candidate {
    CombatSoldier* soldier;
    int distance;
};
using Candidates = std::vector<Candidate>;

class Selection {
  public:
    explicit Selection(const CombatSkill& skill)
        : skill_(skill),
          owner_(*skill.owner),
          soldier_(skill.owner->AsSoldier()),
          field_(*skill.owner->field) {
        range_ = soldier_ ? soldier_->SkillReach(skill) : HUGE_VAL;
    }

    SkillTargets Run() const {
        switch (skill_.m_tTmpl->target.type) {
            case TARGET_TYPE::SELF: return {{&owner_}};
            case TARGET_TYPE::NEAREST_ENEMY: return SingleTarget(FindNearest(Enemies()));
            case TARGET_TYPE::ADJACENT_ENEMY: return Adjacent();
            case TARGET_TYPE::RANDOM_ENEMY: return PickRandomTarget(Enemies());
            case TARGET_TYPE::RANDOM_FRIEND: return PickRandomTarget(Friends(false, range_));
            case TARGET_TYPE::LONGRANGE_ENEMY: return LongRange();
            case TARGET_TYPE::FARTHEST_ENEMY: return Farthest();
            case TARGET_TYPE::DEADMAX_FRIEND: return MostLosses();
            case TARGET_TYPE::RANDOM_SELFANDFRIENDS: return PickRandomTarget(Friends(true, range_));
            case TARGET_TYPE::SUMMON_ENEMY: return Summoned();
            case TARGET_TYPE::RANDOM_SELFANDSELFTEAMS: return PickRandomTarget(Friends(true, HUGE_VAL));
            case TARGET_TYPE::RANGE_ENEMY: return All(Enemies());
        }
        return {};
    }

  private:
    Candidates StacksOfSide(bool isDefend, bool withOwner, double range) const {
        Candidates found;
        for (const SoldierPtr& other : field_.GetTeam(isDefend)->m_tSoldiers) {
            if (!other->Alive() || !other->tile || (other.get() == soldier_ && !withOwner)) continue;
            int distance = 0;
            if (soldier_) {
                if (!soldier_->tile) return {};
                distance = hex_distance(soldier_->tile->m_tCoord, other->tile->m_tCoord);
            }
            if (distance <= range) found.push_back({other.get(), distance});
        }
        return found;
    }
    Candidates Enemies() const {
        const bool confused = soldier_ && soldier_->IsConfused();
        return StacksOfSide(owner_.isDefend == confused, false, range_);
    }
    Candidates Friends(bool withOwner, double range) const {
        return StacksOfSide(owner_.isDefend, withOwner, range);
    }

    CombatSoldier* FindNearest(const Candidates& candidates) const {
        const Candidate* nearest = nullptr;
        for (const Candidate& candidate : candidates) {
            if (soldier_ && candidate.soldier->IsMarkedFor(*soldier_)) return candidate.soldier;
            if (!nearest || candidate.distance < nearest->distance) nearest = &candidate;
        }
        return nearest ? nearest->soldier : nullptr;
    }

    static SkillTargets SingleTarget(CombatSoldier* soldier) {
        return soldier ? SkillTargets{{soldier}} : SkillTargets{};
    }
    static SkillTargets All(const Candidates& candidates) {
        SkillTargets targets;
        for (const Candidate& candidate : candidates) targets.list.push_back(candidate.soldier);
        return targets;
    }

    SkillTargets PickRandomTarget(Candidates candidates) const {
        SkillTargets targets;
        const double most = skill_.m_tTmpl->target.enemynum.value_or(1);
        while (!candidates.empty() && static_cast<double>(targets.list.size()) < most)
            targets.list.push_back(field_.TakeRandomElement(candidates).soldier);
        return targets;
    }

    SkillTargets Adjacent() const {
        const auto& rule = skill_.m_tTmpl->target;
        if (!rule.enemynum || !rule.range) return {};
        const Candidates candidates = Enemies();
        auto near = [&](const Candidate& a, const Candidate& b) {
            return a.soldier != b.soldier &&
                   hex_distance(a.soldier->tile->m_tCoord, b.soldier->tile->m_tCoord) <= *rule.range;
        };
        const Candidate* main = nullptr;
        std::ptrdiff_t most = -1;
        for (const Candidate& candidate : candidates) {
            if (soldier_ && candidate.distance <= *rule.range && candidate.soldier->IsMarkedFor(*soldier_)) {
                main = &candidate;
                break;
            }
            const auto others = std::count_if(candidates.begin(), candidates.end(),
                                              [&](const Candidate& other) { return near(candidate, other); });
            if (others > most) {
                most = others;
                main = &candidate;
            }
        }
        if (!main) return {};
        SkillTargets targets{{main->soldier}};
        for (const Candidate& candidate : candidates)
            if (static_cast<double>(targets.list.size()) < *rule.enemynum && near(*main, candidate))
                targets.list.push_back(candidate.soldier);
        return targets;
    }

    SkillTargets LongRange() const {
        const Candidates enemies = Enemies();
        Candidates shooting;
        for (const Candidate& enemy : enemies)
            if (enemy.soldier->type == SOLDIER_TYPE::RANGED) shooting.push_back(enemy);
        return SingleTarget(FindNearest(shooting.empty() ? enemies : shooting));
    }

    SkillTargets Farthest() const {
        const Candidate* farthest = nullptr;
        const Candidates enemies = Enemies();
        for (const Candidate& enemy : enemies)
            if (!farthest || enemy.distance > farthest->distance) farthest = &enemy;
        return SingleTarget(farthest ? farthest->soldier : nullptr);
    }

    SkillTargets MostLosses() const {
        CombatSoldier* chosen = nullptr;
        double most = 0;
        for (const Candidate& other : Friends(true, range_)) {
            const double lost = other.soldier->initCount - other.soldier->count;
            if (lost <= most) continue;
            most = lost;
            chosen = other.soldier;
        }
        return SingleTarget(chosen);
    }

    SkillTargets Summoned() const {
        Candidates enemies = Enemies();
        std::erase_if(enemies, [](const Candidate& enemy) { return !enemy.soldier->isSummon; });
        return SingleTarget(FindNearest(enemies));
    }

    const CombatSkill& skill_;
    BuffOwner& owner_;
    CombatSoldier* const soldier_;  // null when the owner is beside the board
    CombatField& field_;
    double range_;
};

}  // namespace

SkillTargets SelectTargets(const CombatSkill& skill) { return Selection(skill).Run(); }

}  // namespace battle
