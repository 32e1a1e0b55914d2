// Maps of battles.
#pragma once
#include <map>

#include "battle/map.h"
#include "rules/managers.h"

class CombatMapMgr final : public ManagerBase {
  public:
    battle::MapTmplPtr GetMapTemplate(int id = 0);  // null if there is no such map
    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int, battle::MapTmplPtr> maps_;
};

inline CombatMapMgr& CombatMaps() { return GetManager<CombatMapMgr>(); }
