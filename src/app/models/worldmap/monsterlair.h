// Battles that begin at monsters' lairs.
#pragma once
#include "app/models/support/config.h"
#include "packages/mvc/managers.h"

class MonsterLair final : public ManagerBase {
  public:
    script::Table GetLairTemplate(int64_t id) { return templates_.Get(id); }

  private:
    Templates templates_{"worldmap/construction/monsterlair"};
};
