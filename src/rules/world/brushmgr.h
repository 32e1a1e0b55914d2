// Towers on the world maps, which consist of several stages of fights.
#pragma once
#include "rules/managers.h"
#include "rules/tables/config.h"

class BrushMgr final : public ManagerBase {
  public:
    script::Table GetBrushTmpl(int64_t id) { return Config("worldmap/brush", id); }
};
