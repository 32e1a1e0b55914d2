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

    TemplateList effects, triggers;
};

inline TemplateList& BuffEffects() { return GetManager<BuffEditor>().effects; }
inline TemplateList& BuffTriggers() { return GetManager<BuffEditor>().triggers; }
