#include "rules/world/monsterlair.h"

namespace {
const ManagerClass<MonsterLair> manager{"worldmap.monsterlair"};
}
