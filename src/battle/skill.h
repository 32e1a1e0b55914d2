// A skill that a unit uses in battle.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "battle/combatenum.h"
#include "battle/skilltmpl.h"
#include "battle/targetselect.h"
#include "battle/timer.h"

namespace battle {

class BuffOwner;
class CombatSkill;
class CombatSoldier;
using SkillPtr = std::shared_ptr<CombatSkill>;

// An attack that is to be countered, and the extra damage rate of the counter attack.
struct CounterTarget {
    CombatSoldier* target;
    double times;
};

class CombatSkill : public std::enable_shared_from_this<CombatSkill> {
  public:
    // Sets the skill up for its owner. Returns null for a passive skill, which only applies its
    // effects to the owner.
    static SkillPtr Create(const SkillTmplPtr& tmpl, BuffOwner& owner, double level);
    CombatSkill(const SkillTmplPtr& tmpl, BuffOwner& owner, double level);
    ~CombatSkill();

    const SkillTmplPtr m_tTmpl;
    BuffOwner* const owner;
    const double m_nLevel;
    const bool isNormal;  // the unit's normal attack
    double m_nCold;       // logic time from which the skill can be used again
    void AddColdTimer(double ms) { m_nCold += ms; }

    // Returns whether the skill can be used now: checks the cooldown, flags that forbid skills, the
    // prerequisite and the chance. Keeps the selected targets for the use.
    bool PrepareUse();

    void StartUse();
    void StartCounter(std::vector<CounterTarget> targets);
    // Runs the skill in parallel to what the owner is doing.
    void StartParallelUse();

    void StopUse();  // ends the use and starts the cooldown
    void PauseUse();
    void ResumeUse();
    bool IsInUse() const { return m_state != State::IDLE; }

    void Hit(BuffOwner& target);
    void CounterAtkHit(CombatSoldier& target, double times);

  private:
    enum class State { IDLE, OWNERS_USE, COUNTER, PARALLEL };
    struct Step {
        enum Kind { SWING, HIT, END } kind;
        double time;  // combat time
        size_t strike;
    };

    bool IsForbidden() const;
    bool CheckPreReq();
    double UseChance() const;

    void PlanStrikes();
    void RollStreaks();
    void AddStep(Step::Kind kind, double ms, size_t strike = 0);
    void WaitForStep();
    void RunNextStep();
    void Strike(size_t number);
    void Pursue();
    void HitAll(double times);
    void RunOnArrival(BuffOwner& target, std::function<void()> arrive);
    void StartCooldown();

    void ShowUse();
    void ShowSwing(size_t strike);
    void ShowName();
    bool ShowsOnMainTargetOnly() const;  // the field effect plays only at the main target
    void ShowFieldEffect(FIELD_EFF_TIMING timing, BuffOwner& target);
    Point ProjectileStartPoint() const;  // start point of projectiles for an owner beside the board

    State m_state = State::IDLE;
    SkillTargets m_targets;
    std::vector<CounterTarget> m_counterTargets;
    std::vector<double> m_strikes;  // damage multiplier of each strike
    std::vector<Step> m_steps;  // remaining steps in reverse order, the next one last
    TinyTimer m_timer;
    double m_pausedAt = -1;
    double m_coldAdded = 0;  // extra cooldown, computed when the use began
};

}  // namespace battle
