// Shops: their goods and refresh times, and what the barracks may offer.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "config/names/shops.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace ShopType {  // rows of the table "shoptype/shop"
enum : int64_t { Souls = 1, Country, Camp, Exchange };
}

class ShopManager final : public ManagerBase {
  public:
    void init() override;
    config::shop GetShopTmpl(int64_t shop);
    std::vector<int> GetShopTypeRefreshTimeAll(int64_t shop);
    script::Value GetShopTypeRefreshTime(int64_t shop);  // as written in the table
    // Server times of the next and of the latest refresh; empty for a shop without refresh hours. A refresh
    // in this very second is both.
    std::optional<int64_t> GetShopTypeNextRefreshTime(int64_t shop);
    std::optional<int64_t> GetShopTypeCurRefreshTime(int64_t shop);
    std::vector<config::campoffer> GetShowDropAry(int64_t playerLevel, int64_t sort);  // `sort` 0: all
    config::shopitem GetShopItemTmplate(int64_t id);
    script::Table GetCdShopTmplate(int64_t id) { return Config("cdshop", id); }

    // Refresh hours set by the server, for shops whose table has -1.
    std::map<int64_t, std::vector<int>> serverHours;

    const script::Methods* ScriptMethods() const override;
};

inline ShopManager& Shops() { return GetManager<ShopManager>(); }
