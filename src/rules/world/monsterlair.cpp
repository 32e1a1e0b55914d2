#include "rules/world/monsterlair.h"

namespace {
const ManagerClass<MonsterLair> monsterLairManager{"worldmap.monsterlair"};
}
