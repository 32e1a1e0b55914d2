// Spells that heroes cast on the battlefield. `cold` is in seconds here and in milliseconds in the game's
// tables.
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
