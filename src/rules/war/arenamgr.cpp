#include "rules/war/arenamgr.h"

#include "record/modes.h"
#include "rules/tables/configlists.h"

namespace {
const ManagerClass<ArenaMgr> arenaMgr{"arena.arenamgr"};
const ConfigLists fightBuffs{"arena/arenafightbuffs"};
}  // namespace

const script::Methods* ArenaMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"getArenaTmpl", Method<&ArenaMgr::getArenaTmpl>},
        {"getFightBuffTmpl", Method<&ArenaMgr::getFightBuffTmpl>},
        {"getRestartCost", Method<&ArenaMgr::getRestartCost>},
        {"getRewardTmpl", Method<&ArenaMgr::getRewardTmpl>},
        {"getScoreGroupTmpl", Method<&ArenaMgr::getScoreGroupTmpl>},
        {"getGroupRewardTmpl", Method<&ArenaMgr::getGroupRewardTmpl>},
        {"GetArenaScoreGroupTmpl",  // all groups if no place is given
         Method<[](std::optional<int64_t> place) {
             const script::Table groups = Arena().GetArenaScoreGroupTmpl();
             return place ? groups.Sub(*place) : groups;
         }>},
        {"GetOwnerScoreGroupTmpl", Method<&ArenaMgr::GetOwnerScoreGroupTmpl>},
        {"GetArenaScoreGroupRewardTmpl", Method<&ArenaMgr::GetArenaScoreGroupRewardTmpl>},
        {"getArenaRankRewwardTmpl", Method<&ArenaMgr::getArenaRankRewwardTmpl>},
        {"ArenaIsHaveDot", Method<&ArenaMgr::ArenaIsHaveDot>},
        {"IsSystemShow", Method<&ArenaMgr::IsSystemShow>},
    };
    return &methods;
}
