// A trigger armed on a unit: at its moment it may create effects on that unit.
#pragma once
#include <memory>

#include "battle/buff/owner.h"
#include "battle/buff/templates.h"
#include "battle/timer.h"

namespace battle {

class BuffTrigger : public std::enable_shared_from_this<BuffTrigger> {
  public:
    // Arms a new one, also when the owner has others of the same template. Nothing when there is no template.
    static TriggerPtr Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                             const script::Table& params);

    void CheckTrigger(TRIG_TIMING timing);
    void UpdateLevel(double level);
    void Reset() { m_timer.Stop(), updateTimer.Stop(); }
    void ShiftEnd(double ms) { m_timer.Shift(ms); }  // nothing when it has no end

    const int m_nId;
    const TriggerTmplPtr m_tTmpl;
    BuffOwner* const m_tOwner;
    BuffOwner* const m_tSource;
    double m_nLevel = 1;
    bool armed = false;  // its owner still has it

    BuffTrigger(TriggerTmplPtr tmpl, BuffOwner& owner, BuffOwner& source);
    ~BuffTrigger();

  private:
    void StartUpdates();

    script::Table m_params;  // handed to every effect that it makes
    double m_nRemainTimes = 0;  // -1: without limit
    double m_coldTime = 0;  // logic time before which it doesn't fire
    double m_nTrigProb = 0;
    TinyTimer m_timer, updateTimer;
};

}  // namespace battle
