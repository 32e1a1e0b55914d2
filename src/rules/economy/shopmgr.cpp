#include "rules/economy/shopmgr.h"

#include <algorithm>

#include "base/log.h"
#include "config/shops.h"
#include "rules/clock/servertime.h"

namespace {
const ManagerClass<ShopManager> shopManager{"shop.shopmgr"};

const ConfigCompletion shown{"barrack/barrackshow", [](int64_t, script::Table& levels) {
                                 for (const script::Entry& level : levels.Entries())
                                     for (const script::Entry& row : level.value.AsTable().Entries())
                                         row.value.AsTable().Set("keyid", row.key);
                             }};
}  // namespace

void ShopManager::init() {
    Config("shoptype/shop");
    Config("barrack/barrackshow");
}

std::vector<int> ShopManager::GetShopTypeRefreshTimeAll(int64_t shop) {
    config::shop row = GetShopTmpl(shop);
    if (!row) return {};
    std::vector<int> hours;
    if (script::Table list = row.refreshHour().AsTable()) {
        for (double hour : list.Numbers()) hours.push_back(static_cast<int>(hour));
    } else if (row.refreshHour().Int() != -1) {
        hours.push_back(static_cast<int>(row.refreshHour().Int()));
    } else if (auto found = serverHours.find(shop); found != serverHours.end()) {
        hours = found->second;
    }
    return hours;
}

script::Value ShopManager::GetShopTypeRefreshTime(int64_t shop) {
    const script::Value hours = GetShopTmpl(shop).refreshHour();
    if (hours != script::Value(-1)) return hours;
    const std::vector<int> named = GetShopTypeRefreshTimeAll(shop);
    return named.empty() ? script::Value() : script::Value(named.front());
}

std::optional<int64_t> ShopManager::GetShopTypeNextRefreshTime(int64_t shop) {
    std::optional<int64_t> next;
    for (int hour : GetShopTypeRefreshTimeAll(shop)) {
        int64_t time = TodayAt(hour);
        if (!IsInFuture(time + 1)) time += secondsPerDay;
        next = std::min(next.value_or(time), time);
    }
    return next;
}

std::optional<int64_t> ShopManager::GetShopTypeCurRefreshTime(int64_t shop) {
    std::optional<int64_t> last;
    for (int hour : GetShopTypeRefreshTimeAll(shop)) {
        int64_t time = TodayAt(hour);
        if (IsInFuture(time)) time -= secondsPerDay;
        last = std::max(last.value_or(time), time);
    }
    return last;
}

std::vector<script::Table> ShopManager::GetShowDropAry(int64_t playerLevel, int64_t sort) {
    script::Table entries;
    for (const script::Entry& level : Config("barrack/barrackshow").Entries())
        if (level.key.Int() <= playerLevel) entries = level.value.AsTable();
    std::vector<script::Table> shown;
    if (!entries) return shown;
    for (const script::Entry& entry : entries.Entries()) {
        config::campoffer row = entry.value.AsTable();
        if (sort == 0 || row.sort() == sort) shown.push_back(row);
    }
    return shown;
}

config::shopitem ShopManager::GetShopItemTmplate(int64_t id) {
    script::Table row = Config("shopitem", id);
    if (id && !row) printMismatch("shop item tmpl %d no exist", id);
    return row;
}

const script::Methods* ShopManager::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetShopTmpl", Method<&ShopManager::GetShopTmpl>},
        {"GetShopTypeRefreshTimeAll", Method<&ShopManager::GetShopTypeRefreshTimeAll>},
        {"GetShopTypeRefreshTime", Method<&ShopManager::GetShopTypeRefreshTime>},
        {"GetShopTypeNextRefreshTime", Method<&ShopManager::GetShopTypeNextRefreshTime>},
        {"GetShopTypeCurRefreshTime", Method<&ShopManager::GetShopTypeCurRefreshTime>},
        {"GetShowDropAry", Method<&ShopManager::GetShowDropAry>},
        {"GetShopItemTmplate", Method<&ShopManager::GetShopItemTmplate>},
        {"GetCdShopTmplate", Method<&ShopManager::GetCdShopTmplate>},
    };
    return &methods;
}
