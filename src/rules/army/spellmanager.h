// Templates of spells that heroes cast on tiles. Only data scripts use them.
#pragma once
#include "rules/managers.h"
#include "rules/tables/config.h"

class SpellManager final : public ManagerBase {
  public:
    script::Table GetSpellTmpl(int64_t id) { return Config("spells", id); }
    const script::Methods* ScriptMethods() const override;
};
