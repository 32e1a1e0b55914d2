#include "rules/army/barrackmgr.h"

#include "base/log.h"
#include "config/shops.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

namespace {
const ManagerClass<BarrackMgr> barrackMgr{"barrack.barrackmgr"};
}

void BarrackMgr::init() {
    for (const config::badge& row : Config<config::badge>().Rows()) m_tBarrackItem[row.id()] = row;
    for (const config::campdraw& row : Config<config::campdraw>().Rows()) levels_[row.level()] = row;
}

config::campdraw BarrackMgr::GetLvTmpl() {
    auto player = OneRecord<record::player>();
    auto above = levels_.upper_bound(player ? player->level() : 0);
    if (above != levels_.begin()) --above;
    if (above != levels_.end()) return above->second;
    printMismatch("can't find barrack level template");
    return {};
}

bool BarrackMgr::HaveFreeTimes() {
    auto record = OneRecord<record::barrack>();
    if (!record) return false;
    const config::campdraw row = GetLvTmpl();
    if (!row) {
        printMismatch("can't find barrack level:%d template",
                      City().LevelOfFunc(CityMgr::BuildingFunc_Barrack));
        return false;
    }
    return !IsInFuture(record->freeTime() + row.freecold() + 1);
}

const script::Methods* BarrackMgr::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"m_tBarrackItem", Field<&BarrackMgr::m_tBarrackItem>},
        {"GetLvTmpl", Method<&BarrackMgr::GetLvTmpl>},
        {"IsCanDecompose", Method<&BarrackMgr::IsCanDecompose>},
        {"HaveFreeTimes", Method<&BarrackMgr::HaveFreeTimes>},
    };
    return &methods;
}
