// Towers on the world maps, which consist of several stages of fights.
#pragma once
#include "config/lands.h"
#include "rules/managers.h"
#include "rules/tables/config.h"

class BrushMgr final : public ManagerBase {
  public:
    ConfigTable<config::towerstage> GetBrushTmpl(int64_t id) { return ConfigList<config::towerstage>(id); }
};
