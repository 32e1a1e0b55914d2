#include "rules/war/arenamgr.h"

namespace {
const ManagerClass<ArenaMgr> manager{"arena.arenamgr"};
}

const script::Methods* ArenaMgr::ScriptMethods() const {
    static const script::Methods methods{{"IsSystemShow", script::Method<&ArenaMgr::IsSystemShow>},
                                         {"ArenaIsHaveDot", script::Method<&ArenaMgr::ArenaIsHaveDot>}};
    return &methods;
}
