#include "rules/world/mine.h"

#include "config/lands.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"

namespace {
const ManagerClass<MineManager> mineManager{"worldmap.mine"};
}

std::optional<MineManager::MineState> MineManager::CurrentState(int64_t building) {
    const config::mine row = GetMineTmpl(building).Sub(1);
    const auto record = row ? OneRecord<record::ore>({.tmplId = row.id()}) : nullptr;
    if (!record) return {};
    const int64_t period = std::max<int64_t>(1, row.recoverTime());
    const int64_t refills = PeriodsSince(record->freshTime(), period);
    return MineState{record, row, refills,
                     record->amount() + refills * static_cast<int64_t>(row.recoverAmount())};
}

std::optional<MineManager::Stock> MineManager::IsMineCollectable(int64_t building) {
    const auto state = CurrentState(building);
    if (!state || state->amount <= 0) return {};
    const char* currency = CURRENCY_NAME(state->row.type());
    return Stock{currency ? currency : "", state->amount};
}
