// Towers of the world maps, which are fought up stage by stage.
#pragma once
#include "rules/managers.h"
#include "rules/tables/config.h"

class BrushMgr final : public ManagerBase {
  public:
    script::Table GetBrushTmpl(int64_t id) { return Config("worldmap/brush", id); }
};
