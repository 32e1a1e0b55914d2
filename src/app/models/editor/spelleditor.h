// Spells that heroes cast on the battlefield. `cold` is a time as those of skills are.
#pragma once
#include "app/models/editor/templatelist.h"

class SpellEditor final : public TemplateEditor {
  public:
    SpellEditor();
};
