#include "rules/army/spellmanager.h"

namespace {
const ManagerClass<SpellManager> manager{"spell.spellmanager"};
}
