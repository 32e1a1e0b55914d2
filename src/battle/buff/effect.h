// An effect that a unit holds: a template at a certain level, its source and its lifetime.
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
    // Creates the effect on its owner or applies it again. Returns the effect that the owner then holds for
    // that template. Returns null when the template doesn't exist, when the owner is immune or when the
    // template doesn't accept the owner's type.
    static EffectPtr Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                            const script::Table& params);

    bool Trig(TRIG_TYPE type);
    void Reset() { m_timer.Stop(); }  // stops the lifetime timer
    void ShiftEnd(double ms) { m_timer.Shift(ms); }  // does nothing when the effect has no end

    const EffectTmplPtr m_tTmpl;
    double m_nLevel, m_nOldLevel = 0;  // m_nOldLevel: the level before the latest application
    BuffOwner* m_tSource;
    BuffOwner* const m_tOwner;
    script::Table m_params;  // parameters of the trigger that created the effect; may be null
    script::Table Params() const { return m_params ? m_params : script::Table::New(); }

    // State that the effect kinds keep between calls.
    double value = 0;  // amount of the latest attribute change
    int stackTimes = 0;
    std::optional<double> damage;
    std::vector<TriggerPtr> tTriggers;

    // Write a line of an effect kind to the battle's log. EditorLog only does so in the editor.
    template <class... T>
    void Log(std::string_view format, const T&... args) const {
        m_tOwner->Log("buffhandle", format, args...);
    }
    template <class... T>
    void EditorLog(std::string_view format, const T&... args) const {
        if (m_tOwner->IsInEditor()) Log(format, args...);
    }

    script::Value ScriptGet(std::string_view name) override;
    std::string ScriptName() const override { return "effect"; }
    bool IsHeldWeaklyByScripts() const override { return true; }

    BuffEffect(EffectTmplPtr tmpl, double level, BuffOwner& owner, BuffOwner& source);
    ~BuffEffect() override;

  private:
    bool ApplyAgain(BuffOwner& source, double level);  // false: the application is ignored
    void SetLifetime(const BuffEffectTmpl& applied, double level);
    void OnBuffEnd();

    TinyTimer m_timer;
};

}  // namespace battle
