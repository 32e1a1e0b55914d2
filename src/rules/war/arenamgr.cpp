#include "rules/war/arenamgr.h"

namespace {
const ManagerClass<ArenaMgr> arenaMgr{"arena.arenamgr"};
}

const script::Methods* ArenaMgr::ScriptMethods() const {
    static const script::Methods methods{{"IsSystemShow", script::Method<&ArenaMgr::IsSystemShow>},
                                         {"ArenaIsHaveDot", script::Method<&ArenaMgr::ArenaIsHaveDot>}};
    return &methods;
}
