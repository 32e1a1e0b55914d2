#include "rules/army/spellmanager.h"

namespace {
const ManagerClass<SpellManager> spellManager{"spell.spellmanager"};
}
