#include "app/models/spell/spellmanager.h"

namespace {
const ManagerClass<SpellManager> manager{"spell.spellmanager"};
}
