// A skill that a unit uses in battle.
#pragma once
#include <memory>
#include <vector>

#include "battle/skilltmpl.h"
#include "battle/timer.h"

namespace battle {

class BuffOwner;
class CombatSkill;
class CombatSoldier;
using SkillPtr = std::shared_ptr<CombatSkill>;

// Whom a use hits; the main target is the first one unless the rule says otherwise.
struct SkillTargets {
    std::vector<CombatSoldier*> list;
    CombatSoldier* main = nullptr;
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

    void StartUse();  // BEFORE_SKILL_USE, then the routine of its usage
    // The routine alone, beside whatever the owner does; it ends by itself.
    void RunUsage();
    void StartCounter(std::vector<std::pair<CombatSoldier*, double>> targets);  // target, extra rate

    void StopUse();
    void PauseUse();
    void ResumeUse();
    bool InUse() const { return !m_steps.empty(); }

    void Hit(CombatSoldier& target);
    void CounterAtkHit(CombatSoldier& target, double times);

  private:
    struct Step {
        double time;  // combat time
        int strike;   // from 0; -1: the use ends
    };
    bool CheckPreReq();
    double UseChance() const;
    void RollStrikes();
    void RollPursuit();
    void Schedule();
    void NextStep();
    void DoStep(const Step& step);
    void Strike(int number);
    void EndUse();
    void Reach(CombatSoldier& target, bool single, std::function<void()> arrive);
    void ShowUse();

    SkillTargets m_targets;
    std::vector<std::pair<CombatSoldier*, double>> m_counterTargets;
    std::vector<double> m_strikes;  // damage times of each strike
    std::vector<Step> m_steps;      // still to come, in order
    TinyTimer m_timer;
    double m_pausedAt = -1;
};

}  // namespace battle
