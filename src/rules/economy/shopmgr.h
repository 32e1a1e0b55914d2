// Shops: goods, refresh hours, and what the barrack may show.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class ShopManager final : public ManagerBase {
  public:
    void init() override;
    script::Table GetShopTmpl(int64_t shop) { return Config("shoptype/shop").Sub(shop); }
    std::vector<int> GetShopTypeRefreshTimeAll(int64_t shop);
    script::Value GetShopTypeRefreshTime(int64_t shop);  // as its table has it
    // Server times; none for a shop without hours. A refresh at this very second is both.
    std::optional<int64_t> GetShopTypeNextRefreshTime(int64_t shop);
    std::optional<int64_t> GetShopTypeCurRefreshTime(int64_t shop);
    std::vector<script::Table> GetShowDropAry(int64_t playerLevel, int64_t sort);  // sort 0: all
    script::Table GetShopItemTmplate(int64_t id);
    script::Table GetCdShopTmplate(int64_t id) { return Config("cdshop", id); }

    // Hours of shops whose table says -1: the server names them.
    std::map<int64_t, std::vector<int>> serverHours;

    const script::Methods* ScriptMethods() const override;
};

inline ShopManager& Shops() { return GetManager<ShopManager>(); }
