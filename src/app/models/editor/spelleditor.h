// Spells that heroes cast on the battlefield. `cold` has the same unit as the times of skills.
#pragma once
#include "app/models/editor/templatelist.h"

class SpellEditor final : public TemplateEditor {
  public:
    SpellEditor();
};
