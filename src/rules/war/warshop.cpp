#include "rules/war/warshop.h"

#include <algorithm>

#include "config/country.h"
#include "config/season.h"
#include "config/shops.h"
#include "config/warmap.h"
#include "record/goods.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace warshop {

namespace {
int64_t CooldownEnd() {
    auto shop = OneRecord<record::warshop>();
    return shop ? shop->buyCdTime() : 0;
}
}  // namespace

int64_t BoughtToday() {
    auto shop = OneRecord<record::warshop>();
    return shop && IsToday(shop->refreshTime()) ? shop->buyAmount() : 0;
}

std::vector<Tier> Tiers() {
    std::vector<Tier> tiers;
    for (const script::Entry& entry : LogicGlobalDef.List("WarShop_SellExpensive").Entries())
        tiers.push_back({entry.key.Int(), entry.value.Number()});
    if (tiers.empty()) tiers.push_back({0, 1});  // without a table, prices never rise
    std::sort(tiers.begin(), tiers.end(), [](const Tier& a, const Tier& b) { return a.from < b.from; });
    return tiers;
}

size_t CurrentTier() {
    std::vector<Tier> tiers = Tiers();
    size_t at = 0;
    while (at + 1 < tiers.size() && BoughtToday() >= tiers[at + 1].from) ++at;
    return at;
}

std::vector<Offer> Offers() {
    std::vector<Offer> offers;
    double factor = Tiers()[CurrentTier()].factor;
    for (const auto& goods : AllRecords<record::warshopitem>()) {
        const config::shopitem tmpl = Shops().GetShopItemTmplate(goods->tmplId());
        if (!tmpl) continue;
        const config::goodsprice cost = tmpl.cost().Sub(1);
        offers.push_back({goods,
                          tmpl,
                          {tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()},
                          {DROP_TYPE::Currency, cost.cyType(), cost.cyValue() * factor}});
    }
    std::stable_sort(offers.begin(), offers.end(),
                     [](const Offer& a, const Offer& b) { return a.record->tmplId() < b.record->tmplId(); });
    return offers;
}

bool IsOpen(const config::warshopoffer& row) {
    int64_t fiefs = 0;
    for (const auto& fief : AllRecords<record::warplyPowerCity>())
        if (const config::warcity city = War().GetWarMapTmpl(fief->cityId()))
            fiefs += city.level() >= row.cityLv();
    return fiefs >= row.cityAmt();
}

std::set<int64_t> GoodsForFiefs() {
    std::set<int64_t> goods;
    const config::season season = War().GetWarCampaignTmpl();
    if (!season) return goods;
    for (const config::warshopoffer& row : ConfigList<config::warshopoffer>(season.warLevel()).Rows())
        if (IsOpen(row)) goods.insert(row.shopItemId());
    return goods;
}

bool IsBlocked() { return IsInFuture(CooldownEnd() - LogicGlobalDef.Int("WarShop_CdTimeLimit")); }

int64_t CooldownPrice() {
    return PeriodsUntil(CooldownEnd(), std::max<int64_t>(1, LogicGlobalDef.Int("WarShop_ClearCdCost")));
}

bool CanBuyAnything() {
    if (IsBlocked()) return false;
    for (const Offer& offer : Offers())
        if (CostMgr::CanPay({offer.price})) return true;
    return false;
}

}  // namespace warshop
