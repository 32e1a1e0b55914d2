// Shops renew their goods at fixed hours, or earlier for gold.
#include "base/files.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/shops.h"
#include "devserver/server.h"
#include "devserver/features/warseason.h"
#include "message/shops.h"
#include "record/guide.h"
#include "record/season.h"
#include "row/goods.h"
#include "row/player.h"
#include "rules/city/citymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/barrackrefresh.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warshop.h"

namespace dev {
namespace {

constexpr int64_t firstSpecial = 10000;

// ---- choice of goods

std::vector<int64_t> GoodsOf(int64_t shop, bool special) {
    std::vector<int64_t> goods;
    for (const std::string& file : base::TheFiles().List("config/shopitem")) {
        const int64_t id = std::atoll(file.c_str());
        if (special ? shop == ShopType::Country && id >= firstSpecial : id / 100 == shop) goods.push_back(id);
    }
    return goods;
}

// Draws random goods while there is room. They are sorted by id.
void AddRandomGoods(Lord& lord, std::set<int64_t>& drawn, std::vector<int64_t> goods, int64_t room) {
    std::erase_if(goods, [&](int64_t id) { return drawn.contains(id); });
    for (; room > 0 && !goods.empty(); --room) {
        const auto won = goods.begin() + lord.realm().RandomBelow(std::ssize(goods));
        drawn.insert(*won);
        goods.erase(won);
    }
}

bool IsNewest(int64_t goods, int64_t campLevel) {
    return Shops().GetShopItemTmplate(goods).buildinglv() == campLevel;
}

// Draws the goods of a renewed shop. The soul shop always offers a hero that beginners can pay
// for. The muster camp always offers something that its last level has unlocked, and on its rare
// day also discounted goods.
std::set<int64_t> DrawGoods(Lord& lord, int64_t shop, int64_t kept = 0, bool isRareDay = false) {
    const config::shop rule = Shops().GetShopTmpl(shop);
    std::vector<int64_t> all = GoodsOf(shop, false);
    const int64_t campLevel = LevelOfFunc(lord, CityMgr::BuildingFunc_Barrack);
    std::erase_if(all, [&](int64_t id) { return Shops().GetShopItemTmplate(id).buildinglv() > campLevel; });
    const int64_t room = (rule.goods() ? rule.goods() : std::ssize(all)) - kept;
    const auto isReduced = [](int64_t id) { return Shops().GetShopItemTmplate(id).sale() > 0; };
    std::set<int64_t> goods;
    for (int64_t id : all)
        if (Shops().GetShopItemTmplate(id).always() || (isRareDay && isReduced(id))) goods.insert(id);
    std::erase_if(all, isReduced);
    if (shop == ShopType::Souls) {
        std::vector<int64_t> common = all;
        std::erase_if(common, [](int64_t id) {
            return Heroes().GetHeroTemplate(Shops().GetShopItemTmplate(id).dropParam()).quality() > 3;
        });
        AddRandomGoods(lord, goods, common, 1);
    }
    if (shop == ShopType::Camp) {
        std::vector<int64_t> newest = all;
        std::erase_if(newest, [&](int64_t id) { return !IsNewest(id, campLevel); });
        AddRandomGoods(lord, goods, newest, 1);
    }
    AddRandomGoods(lord, goods, all, room - std::ssize(goods));
    if (rule.special()) AddRandomGoods(lord, goods, GoodsOf(shop, true), rule.special());
    return goods;
}

// ---- selling

void Buy(Lord& lord, Row& goods, int64_t units, double factor, bool opensBoxes) {
    const config::shopitem tmpl = Shops().GetShopItemTmplate(goods.Int("tmplId"));
    const int64_t bought = goods.Int("amount"), limit = tmpl.buyAmount();
    constexpr int64_t atOnce = 99;
    Require(units > 0 && units <= (limit ? limit - bought : atOnce), "已售完");
    const Drop won{tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount() * static_cast<double>(units)};
    if (won.type == DROP_TYPE::Hero)
        Require(HasRoomForHeroes(std::max<int64_t>(1, static_cast<int64_t>(won.amount))), noRoomForHeroes);
    Pay(lord, GoodsPrice(tmpl, bought, units, factor));
    const config::item item = won.type == DROP_TYPE::Item ? Items().GetItemTemplate(won.param) : nullptr;
    const bool isBox = opensBoxes && item && item.type() == ItemManager::Tp_Treasure;
    if (isBox && item.subtype() != ItemManager::ItemType_Choose)
        OpenBox(lord, item, static_cast<int64_t>(won.amount));
    else if (isBox)
        GiveBox(lord, {won});
    else
        Give(lord, {won});
    goods.Add("amount", units);
}

// ---- shops of souls, country and exchange

void RenewShop(Lord& lord, record::shop& shop) {
    lord.DeleteAll<record::shopitem>({.shopId = shop.id()});
    for (int64_t id : DrawGoods(lord, shop.tmplId()))
        lord.Add<record::shopitem>({.shopId = shop.id(), .tmplId = id});
}

const OnRequest openShop{[](Lord& lord, const request::Shop_Request& request) {
    Require(request.shop != ShopType::Camp && Shops().GetShopTmpl(request.shop), "商店不存在");
    auto& shop = FindOrAdd<record::shop>(lord, {.tmplId = request.shop});
    const std::optional<int64_t> renewed = Shops().GetShopTypeCurRefreshTime(request.shop);
    if (shop.viewOpenTime() == 0 || (renewed && shop.viewOpenTime() < *renewed)) RenewShop(lord, shop);
    shop.Set({.viewOpenTime = lord.Now()});
}};

const OnRequest refresh{[](Lord& lord, const request::Shop_Refresh& request) {
    auto& shop = lord.FindOrThrow<record::shop>({.tmplId = request.shop});
    // Otherwise a refresh only makes sold goods available again.
    const bool changes = Shops().GetShopTmpl(shop.tmplId()).goods() > 0;
    const auto isBought = [](const auto* goods) { return goods->amount() > 0; };
    Require(changes || std::ranges::any_of(lord.All<record::shopitem>({.shopId = shop.id()}), isBought),
            "尚未购买商品，无需刷新");
    PayGold(lord, ShopRefreshPrice(shop.tmplId()));
    shop.Set({.amount = lord.IsToday(shop.timeRefresh()) ? shop.amount() + 1 : 1, .timeRefresh = lord.Now()});
    RenewShop(lord, shop);
}};

const OnRequest buy{[](Lord& lord, const request::Shop_Buy& request) {
    auto& goods = lord.FindOrThrow<record::shopitem>({.dataId = request.goodsId});
    const int64_t shop = lord.FindOrThrow<record::shop>({.dataId = goods.shopId()}).tmplId();
    Buy(lord, goods, request.amount.value_or(1), 1, shop == ShopType::Exchange);
    // Hides the hint of the soul shop; in the country's shop, such a row would also hide the refresh button.
    constexpr int64_t knowsShop = 2;
    if (shop == ShopType::Souls) FindOrAdd<record::lsTempData>(lord, {.type = knowsShop, .param = shop});
}};

// ---- the muster camp's shop

// Renews the muster camp's goods. Discounted goods stay for two days, unless the player pays for other goods.
void RenewCamp(Lord& lord, row::barrackshop& shop, bool keepsReduced, bool isRareDay) {
    std::set<int64_t> places;
    for (int64_t place = 1; place <= Shops().GetShopTmpl(ShopType::Camp).goods(); ++place)
        places.insert(place);
    int64_t kept = 0;
    for (auto* former : lord.All<record::barrackItem>({.shopId = shop.id()})) {
        if (keepsReduced && Shops().GetShopItemTmplate(former->tmplId()).sale() > 0)
            kept += places.erase(former->itemIdx());
        else
            lord.Delete(*former);
    }
    for (int64_t id : DrawGoods(lord, ShopType::Camp, kept, isRareDay))
        lord.Add<record::barrackItem>(
            {.shopId = shop.id(), .itemIdx = places.extract(places.begin()).value(), .tmplId = id});
    shop.Set({.refreshTime = lord.Now()});
}

const OnRequest campRequest{[](Lord& lord, const request::BarrackShop_Request& request) {
    Require(request.shop == ShopType::Camp, "商店不存在");
    auto& shop = FindOrAdd<row::barrackshop>(lord, {.tmplId = ShopType::Camp});
    const auto isDue = [&](int64_t period) {
        return shop.refreshTime() < BarrackRefresh::GetPreRefreshTime(period);
    };
    const bool isRareDay = isDue(BarrackRefresh::rare);
    if (isDue(BarrackRefresh::daily)) RenewCamp(lord, shop, !isRareDay, isRareDay);
    lord.SendChanges();
}};

const OnRequest campRefresh{[](Lord& lord, const request::BarrackShop_Refresh& request) {
    auto& shop = lord.FindOrThrow<row::barrackshop>({.tmplId = request.shop});
    PayGold(lord, Shops().GetShopTmpl(ShopType::Camp).refreshCost());
    RenewCamp(lord, shop, false, false);
}};

const OnRequest campBuy{[](Lord& lord, const request::BarrackShop_ItemBuy& request) {
    auto& goods = lord.FindOrThrow<record::barrackItem>({.dataId = request.goodsId});
    Buy(lord, goods, request.amount, GoodsPriceFactor(), true);
}};

// Renews the goods when the muster camp has reached a new level, so that the goods that it
// unlocks are available at once.
const OnChange higherCamp{{"homebuilding"}, [](Lord& lord) {
    const int64_t level = LevelOfFunc(lord, CityMgr::BuildingFunc_Barrack);
    const auto isNew = [&](const auto* goods) { return IsNewest(goods->tmplId(), level); };
    if (auto* shop = lord.FindOne<row::barrackshop>({.tmplId = ShopType::Camp});
        shop && std::ranges::none_of(lord.All<record::barrackItem>(), isNew))
        RenewCamp(lord, *shop, true, false);
    if (const auto* shop = lord.FindOne<record::shop>({.tmplId = ShopType::Exchange}))
        for (int64_t id : DrawGoods(lord, ShopType::Exchange))
            FindOrAdd<record::shopitem>(lord, {.shopId = shop->id(), .tmplId = id});
}};

// ---- the war's exchange, which sells more to lords with many fiefs

// Opens the exchange for lords who have joined a season.
void OpenExchange(Lord& lord) {
    if (lord.FindOne<record::warjoiner>()) FindOrAdd<record::warshop>(lord);
}
const OnJoinWar openExchange{OpenExchange};
const OnLogin exchangeOpened{OpenExchange};

const OnChange forFiefs{{"warshop", "warshopitem", "warplyPowerCity", "wartime"}, [](Lord& lord) {
    if (!lord.FindOne<record::warshop>()) return;
    const std::set<int64_t> open = warshop::GoodsForFiefs();
    for (auto* goods : lord.All<record::warshopitem>())
        if (!open.contains(goods->tmplId())) lord.Delete(*goods);
    for (int64_t id : open) FindOrAdd<record::warshopitem>(lord, {.tmplId = id});
}};

const OnRequest warBuy{[](Lord& lord, const request::WarShop_Buy& request) {
    auto& shop = lord.FindOrThrow<record::warshop>();
    const std::vector<warshop::Offer> offers = warshop::Offers();
    const auto offer = std::ranges::find(offers, request.goodsId,
                                         [](const warshop::Offer& each) { return each.record->dataId(); });
    Require(offer != offers.end(), "已售完");
    Require(!warshop::IsBlocked(), "商店冷却中");
    const int64_t bought = warshop::BoughtToday(), luck = shop.specialCount() + 1;
    const bool isLucky = luck >= LogicGlobalDef.Int("WarShop_CriticalMax");
    Pay(lord, {offer->price});
    Drop won = offer->drop;
    if (isLucky) won.amount *= 2;
    Give(lord, {won});
    shop.Set({.specialCount = isLucky ? 0 : luck,
              .buyCdTime = std::max(shop.buyCdTime(), lord.Now()) + LogicGlobalDef.Int("WarShop_BuyCdTime"),
              .buyAmount = bought + 1,
              .refreshTime = lord.Now()});
}};

const OnRequest cool{[](Lord& lord, const request::WarShop_CdClear&) {
    auto& shop = lord.FindOrThrow<record::warshop>();
    PayGold(lord, warshop::CooldownPrice());
    shop.Set({.buyCdTime = 0});
}};

// ---- action points

const RowTimer comes{&row::actPoint::comesTime, [](Lord& lord, row::actPoint& record) {
    const int64_t currency = record.currencyType();
    const config::recovery rule = ActPoints().GetRecoverTmpl(currency);
    auto& player = lord.FindOrThrow<record::player>();
    const char* column = CURRENCY_NAME(currency);
    record.Set({.comesTime = 0});
    if (const int64_t held = player.Int(column), most = static_cast<int64_t>(rule.maxPoint()); held < most)
        player.Set(column, std::min(most, held + rule.recoverPoint()));
}};

// Resets the count of purchases, and moves `freshTime` into the new day, for which they are counted. If a
// point is regenerating, its time is kept in `comesTime`, so that a purchase doesn't delay it.
void ResetDailyPurchases(Lord& lord, row::actPoint& record, const config::recovery& rule) {
    const int64_t next = record.freshTime() + rule.recoverTime();
    const bool isUnderWay = rule.maxPoint() >= 1 && next > lord.Now() && lord.IsToday(next);
    record.Set({.freshTime = isUnderWay ? next : lord.DayOf(lord.Now()),
                .buyAmt = 0,
                .comesTime = isUnderWay ? next : 0});
}

const OnRequest actionPoints{[](Lord& lord, const request::ActPint_Buy& request) {
    const int64_t currency = request.currency;
    const script::Table rule = ActPoints().GetRecoverTmpl(currency);
    Require(bool(rule), "没有这种资源");
    Give(lord, {{DROP_TYPE::Currency, currency, 0}});  // adds what has regenerated up to now
    auto* record = lord.FindOne<row::actPoint>({.currencyType = currency});
    if (!record) record = &lord.Add<row::actPoint>({.currencyType = currency, .freshTime = lord.Now()});
    if (!lord.IsToday(record->freshTime())) ResetDailyPurchases(lord, *record, rule);
    const config::recoverypurchase offer = ActPoints().GetBuyTmpl(currency, record->buyAmt());
    Require(bool(offer), "购买次数不足");
    Require(!offer.vip() || Activities().HaveMonthlyCard(), "需要月卡");
    PayGold(lord, offer.costValue());
    Give(lord, {{DROP_TYPE::Currency, currency, offer.point()}});
    record->Add({.buyAmt = 1});
}};

}  // namespace
}  // namespace dev
