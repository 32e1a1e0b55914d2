// Spells that heroes cast on the battlefield. `cold` has the same unit as the times of skills.
#pragma once
#include "app/models/editor/templatelist.h"

class SpellEditor final : public TemplateEditor {
  public:
    SpellEditor();

    void AddSpell() { list.Add(); }
    void DelSpell(double id) { list.Del(id); }
    void ChangeSelSpell(double id) { list.ChangeSel(id); }
    bool ChangeSpellID(double former, double id) { return list.ChangeID(former, id); }
};
