#include "rules/economy/shopmgr.h"

#include <algorithm>

#include "base/log.h"
#include "config/shops.h"
#include "rules/clock/servertime.h"

namespace {
const ManagerClass<ShopManager> shopManager{"shop.shopmgr"};

const ConfigCompletion shown{"barrack/barrackshow", [](int64_t, script::Table& levels) {
                                 for (const script::Table& level : levels.Rows())
                                     for (const script::Entry& row : level.Entries())
                                         row.value.AsTable().Set("keyid", row.key);
                             }};
}  // namespace

void ShopManager::init() {
    Config<config::shop>();
    Config("barrack/barrackshow");
}

config::shop ShopManager::GetShopTmpl(int64_t shop) { return Config<config::shop>().Sub(shop); }

std::vector<int> ShopManager::GetShopTypeRefreshTimeAll(int64_t shop) {
    const config::shop row = GetShopTmpl(shop);
    if (!row) return {};
    const script::Value refreshHour = row.refreshHour();
    std::vector<int> hours;
    if (const script::Table list = refreshHour.AsTable()) {
        for (double hour : list.Numbers()) hours.push_back(static_cast<int>(hour));
    } else if (refreshHour.Int() != -1) {
        hours.push_back(static_cast<int>(refreshHour.Int()));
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

std::vector<config::campoffer> ShopManager::GetShowDropAry(int64_t playerLevel, int64_t sort) {
    ConfigTable<config::campoffer> offers;
    for (const script::Entry& level : Config("barrack/barrackshow").Entries())
        if (level.key.Int() <= playerLevel) offers = level.value.AsTable();
    auto shown = offers.Rows();
    if (sort) std::erase_if(shown, [sort](const config::campoffer& row) { return row.sort() != sort; });
    return shown;
}

config::shopitem ShopManager::GetShopItemTmplate(int64_t id) {
    const config::shopitem row = Config<config::shopitem>(id);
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
