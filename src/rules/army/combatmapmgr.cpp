#include "rules/army/combatmapmgr.h"

#include "config/fights.h"
#include "rules/tables/config.h"

namespace {
const ManagerClass<CombatMapMgr> combatMapMgr{"combatmap.combatmapmgr"};
}

battle::MapTmplPtr CombatMapMgr::GetMapTemplate(int id) {
    if (auto found = maps_.find(id); found != maps_.end() && cachesConfigRows) return found->second;
    const config::board table = Config<config::board>(id);
    if (!table) return nullptr;
    return maps_[id] = std::make_shared<battle::CombatMapTmpl>(table);
}

const script::Methods* CombatMapMgr::ScriptMethods() const {
    static const script::Methods methods{{"GetMapTemplate", script::Method<[](int id) {
                                              const battle::MapTmplPtr map = CombatMaps().GetMapTemplate(id);
                                              return map ? map->table : script::Table();
                                          }>}};
    return &methods;
}
