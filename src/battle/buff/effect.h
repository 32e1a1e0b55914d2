// One effect that a unit holds: a template at some level, caused by a source, for a time.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "battle/buff/buffhandle.h"
#include "battle/buff/owner.h"
#include "battle/buff/templates.h"
#include "battle/timer.h"

namespace battle {

class BuffEffect : public script::Object {
  public:
    // Makes the effect on its owner or applies it again. Gives what the owner then holds for that template;
    // nothing when there is no template, the owner is immune or of a type that the template doesn't take.
    static EffectPtr Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                            const script::Table& params);

    bool Trig(TRIG_TYPE type);
    void Reset() { m_timer.Stop(); }  // it no longer ends by time
    void ShiftEnd(double ms) { m_timer.Shift(ms); }  // nothing when it has no end

    const EffectTmplPtr m_tTmpl;
    double m_nLevel, m_nOldLevel = 0;  // old: before it was applied again
    BuffOwner* m_tSource;
    BuffOwner* const m_tOwner;
    script::Table m_params;  // handed down by the trigger that made it; may be none
    script::Table Params() const { return m_params ? m_params : script::Table::New(); }

    // What the kinds remember between calls.
    double value = 0;  // of the last change of an attribute
    int stackTimes = 0;
    std::optional<double> damage;
    std::vector<TriggerPtr> tTriggers;

    // Lines of the kinds.
    template <class... T>
    void Log(std::string_view format, const T&... args) const {
        m_tOwner->Log("buffhandle", format, args...);
    }
    template <class... T>
    void EditorLog(std::string_view format, const T&... args) const {
        if (m_tOwner->InEditor()) Log(format, args...);
    }

    script::Value ScriptGet(std::string_view name) override;
    std::string ScriptName() const override { return "effect"; }
    bool ScriptHoldsWeakly() const override { return true; }

    BuffEffect(EffectTmplPtr tmpl, double level, BuffOwner& owner, BuffOwner& source);
    ~BuffEffect() override;

  private:
    bool Stack(BuffOwner& source, double level);  // false: the application is ignored
    void SetLifetime(const BuffEffectTmpl& applied, double level);
    void OnBuffEnd();

    TinyTimer m_timer;
};

}  // namespace battle
