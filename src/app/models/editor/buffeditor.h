// Buff effects, and the triggers that put them on a unit when their time comes: two lists with numbers of
// their own.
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
