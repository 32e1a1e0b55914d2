#include "app/models/worldmap/monsterlair.h"

namespace {
const ManagerClass<MonsterLair> manager{"worldmap.monsterlair"};
}
