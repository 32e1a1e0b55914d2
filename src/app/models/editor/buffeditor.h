// Buff effects, and triggers that apply them to a unit at certain times. Each of
// the two lists has its own ids.
#pragma once
#include "app/models/editor/templatelist.h"

class BuffEditor final : public ManagerBase {
  public:
    BuffEditor();
    void init() override;
    void Save();
    void ExportToClient();

    void AddEffect() { effects.Add(); }
    void DelEffect(double id) { effects.Del(id); }
    void ChangeSelEffect(double id) { effects.ChangeSel(id); }
    bool ChangeEffectID(double former, double id) { return effects.ChangeID(former, id); }
    void AddTrigger() { triggers.Add(); }
    void DelTrigger(double id) { triggers.Del(id); }
    void ChangeSelTrigger(double id) { triggers.ChangeSel(id); }
    bool ChangeTriggerID(double former, double id) { return triggers.ChangeID(former, id); }

    TemplateList effects, triggers;
};

inline TemplateList& BuffEffects() { return GetManager<BuffEditor>().effects; }
inline TemplateList& BuffTriggers() { return GetManager<BuffEditor>().triggers; }
