#include "rules/army/spellmanager.h"

namespace {
const ManagerClass<SpellManager> spellManager{"spell.spellmanager"};
}

const script::Methods* SpellManager::ScriptMethods() const {
    static const script::Methods methods{{"GetSpellTmpl", script::Method<&SpellManager::GetSpellTmpl>}};
    return &methods;
}
