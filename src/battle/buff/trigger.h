// A trigger on a unit. At a certain event it may create effects on that unit.
#pragma once
#include <memory>

#include "battle/buff/owner.h"
#include "battle/buff/templates.h"
#include "battle/timer.h"

namespace battle {

class BuffTrigger : public std::enable_shared_from_this<BuffTrigger> {
  public:
    // Adds a new trigger, even when the owner has others of the same template. Returns null when the template
    // doesn't exist.
    static TriggerPtr Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                             const script::Table& params);

    void CheckTrigger(TRIG_TIMING timing);
    void UpdateLevel(double level);
    void Reset() { m_timer.Stop(), updateTimer.Stop(); }
    void ShiftEnd(double ms) { m_timer.Shift(ms); }  // does nothing when the trigger has no end

    const int m_nId;
    const TriggerTmplPtr m_tTmpl;
    BuffOwner* const m_tOwner;
    BuffOwner* const m_tSource;
    double m_nLevel = 1;
    bool armed = false;  // whether its owner still has it

    BuffTrigger(TriggerTmplPtr tmpl, BuffOwner& owner, BuffOwner& source);
    ~BuffTrigger();

  private:
    void StartUpdates();

    script::Table m_params;  // passed to every effect that the trigger creates
    double m_nRemainTimes = 0;  // -1: unlimited
    double m_coldTime = 0;  // logic time until which the trigger can't fire
    double m_nTrigProb = 0;
    TinyTimer m_timer, updateTimer;
};

}  // namespace battle
