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

// A hit to answer: whom, and the extra rate of the answer.
struct CounterTarget {
    CombatSoldier* target;
    double times;
};

class CombatSkill : public std::enable_shared_from_this<CombatSkill> {
  public:
    // Sets the skill up on its owner. A passive skill leaves its effects there and gives no object.
    static SkillPtr Create(const SkillTmplPtr& tmpl, BuffOwner& owner, double level);
    CombatSkill(const SkillTmplPtr& tmpl, BuffOwner& owner, double level);
    ~CombatSkill();

    const SkillTmplPtr m_tTmpl;
    BuffOwner* const owner;
    const double m_nLevel;
    const bool isNormal;  // the unit's normal attack
    double m_nCold;       // logic time from which it may be used again
    void AddColdTimer(double ms) { m_nCold += ms; }

    // One attempt: ready, allowed, prerequisite met, chance drawn. The targets found are kept for the use.
    bool Try();

    void StartUse();
    void StartCounter(std::vector<CounterTarget> targets);
    // The routine of its usage alone, beside whatever the owner does.
    void RunUsage();

    void StopUse();  // its cold time begins
    void PauseUse();
    void ResumeUse();
    bool InUse() const { return m_state != State::IDLE; }

    void Hit(BuffOwner& target);
    void CounterAtkHit(CombatSoldier& target, double times);

  private:
    enum class State { IDLE, OWNERS_USE, COUNTER, BESIDE };
    struct Step {
        enum Kind { SWING, HIT, END } kind;
        double time;  // combat time
        size_t strike;
    };

    bool Forbidden() const;
    bool CheckPreReq();
    double UseChance() const;

    void Plan();
    void RollStreaks();
    void AddStep(Step::Kind kind, double ms, size_t strike = 0);
    void WaitForStep();
    void NextStep();
    void Strike(size_t number);
    void Pursue();
    void HitAll(double times);
    void Reach(BuffOwner& target, std::function<void()> arrive);
    void SetCold();

    void ShowUse();
    void ShowSwing(size_t strike);
    void ShowName();
    bool ShowsSingle() const;  // its field effect plays at the main target only
    void ShowFieldEffect(FIELD_EFF_TIMING timing, BuffOwner& target);
    Point ShownPlace() const;  // of an owner beside the board

    State m_state = State::IDLE;
    SkillTargets m_targets;
    std::vector<CounterTarget> m_counterTargets;
    std::vector<double> m_strikes;  // damage times of each
    std::vector<Step> m_steps;  // still to come, the next one last
    TinyTimer m_timer;
    double m_pausedAt = -1;
    double m_coldAdded = 0;  // as the owner stood when the use began
};

}  // namespace battle
