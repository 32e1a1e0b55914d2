// Spells that heroes cast on tiles: only their templates are known to the game.
#pragma once
#include "app/models/support/config.h"
#include "packages/mvc/managers.h"

class SpellManager final : public ManagerBase {
  public:
    script::Table GetSpellTmpl(int64_t id) { return spells_.Get(id); }

  private:
    Templates spells_{"spells"};
};
