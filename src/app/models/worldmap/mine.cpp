#include "app/models/worldmap/mine.h"

#include "app/controls/message/messagedelegate.h"
#include "app/models/currency/currencytypes.h"
#include "app/models/support/servertime.h"

namespace {
const ManagerClass<MineManager> manager{"worldmap.mine"};
}

std::optional<MineManager::Grown> MineManager::Grow(int64_t building) {
    const script::Table row = GetMineTmpl(building).Sub(1);
    const RecordPtr record = row ? OneRecord("ore", {{"tmplId", row.Int("id")}}) : nullptr;
    if (!record) return {};
    const int64_t period = std::max<int64_t>(1, row.Int("recoverTime"));
    const int64_t refills = std::max<int64_t>(0, ServerTime() - record->Int("freshTime")) / period;
    return Grown{record, row, refills, record->Int("amount") + refills * row.Int("recoverAmount")};
}

std::optional<MineManager::Stock> MineManager::IsMineCollectable(int64_t building) {
    const auto grown = Grow(building);
    if (!grown || grown->amount <= 0) return {};
    const char* currency = CURRENCY_NAME(static_cast<int>(grown->row.Int("type")));
    return Stock{currency ? currency : "", grown->amount};
}

void MineManager::OreCollect(int64_t building) {
    const auto grown = Grow(building);
    if (!grown || grown->amount <= 0) return;
    Record& record = *grown->record;
    record.Set("freshTime", record.Int("freshTime") + grown->refills * grown->row.Int("recoverTime"));
    record.Set("amount", 0);
    MsgDelegate.SendSimpleMsg(MSG_TAG::Building_OreCollect, grown->row.Int("id"), grown->amount);
}
