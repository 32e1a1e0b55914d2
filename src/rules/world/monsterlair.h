// Templates of monster lairs.
#pragma once
#include "rules/managers.h"
#include "rules/tables/config.h"

class MonsterLair final : public ManagerBase {
  public:
    script::Table GetLairTemplate(int64_t id) { return Config("worldmap/construction/monsterlair", id); }
};
