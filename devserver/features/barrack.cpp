// The muster camp: its own shop, its draws, and the items that it exchanges and takes apart.
#include <cmath>

#include "base/files.h"
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/army/barrackmgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

void Renew(Lord& lord, Row& shop) {
    World& world = lord;
    for (Row* goods : world.All("barrackItem", {{"shopId", shop.id()}})) world.Delete(*goods);
    int64_t place = 0;
    for (const std::string& file : base::TheFiles().List("config/shopitem")) {
        int64_t id = std::atoll(file.c_str());
        if (id / 100 == shop.Int("tmplId") && place < Shops().GetShopTmpl(shop.Int("tmplId")).Int("goods"))
            world.Add("barrackItem", {{"shopId", shop.id()}, {"itemIdx", ++place}, {"tmplId", id}});
    }
}

const On request{MSG_TAG::BarrackShop_Request, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     Need(bool(Shops().GetShopTmpl(type)), "商店不存在");
                     if (!lord.One("barrackshop", {{"tmplId", type}}))
                         Renew(lord, lord.Add("barrackshop", {{"tmplId", type}}));
                     lord.Sync();
                 }};

const On refresh{MSG_TAG::BarrackShop_Refresh, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     Row& shop = lord.Must("barrackshop", {{"tmplId", type}});
                     PayGold(lord, Shops().GetShopTmpl(type).Int("refreshCost"));
                     Renew(lord, shop);
                     lord.Reply(request, "");
                 }};

// Every monthly card must run.
double PriceFactor(Lord& lord) {
    const auto& cards = Activities().payments.MonthCards();
    for (const script::Table& card : cards) {
        Row* owned = lord.One("paydailyreward", {{"tmplId", card.Int("id")}});
        if (!owned || owned->Int("endTime") < lord.Now()) return 1;
    }
    return cards.empty() ? 1 : LogicGlobalDef.Number("BarrackBuyReduceByMonthlyCard");
}

const On buy{MSG_TAG::BarrackShop_ItemBuy, [](Lord& lord, const TqrNetMsg& request) {
                 Row& goods = lord.Must("barrackItem", {{"dataId", request.ReadLLong()}});
                 int64_t units = request.ReadLLong(), bought = goods.Int("amount");
                 script::Table tmpl = Shops().GetShopItemTmplate(goods.Int("tmplId"));
                 int64_t limit = tmpl.Int("buyAmount");
                 Need(units > 0 && units <= (limit ? limit - bought : 99), "已售完");
                 double factor = PriceFactor(lord);
                 CostList prices;
                 for (const script::Entry& entry : tmpl.Sub("cost").Entries()) {
                     script::Table price = entry.value.AsTable();
                     double total = 0;
                     for (int64_t unit = bought; unit < bought + units; ++unit)
                         total += std::ceil((price.Number("cyValue") +
                                             price.Number("valueGrow") * static_cast<double>(unit)) *
                                            factor);
                     prices.emplace_back(DROP_TYPE::Currency, price.Int("cyType"), total);
                 }
                 Pay(lord, prices);
                 GiveBox(lord, {{tmpl.Int("dropType"), tmpl.Int("dropParam"),
                                 tmpl.Number("dropAmount") * static_cast<double>(units)}});
                 goods.Add("amount", units);
                 lord.Reply(request, "");
             }};

script::Table CampItem(int64_t item) {
    auto row = Barracks().m_tBarrackItem.find(item);
    Need(row != Barracks().m_tBarrackItem.end(), "物品不存在");
    return row->second;
}

const On exchange{
    MSG_TAG::Home_BarrackExchange, [](Lord& lord, const TqrNetMsg& request) {
        int64_t item = request.ReadLLong(), units = request.ReadLLong();
        script::Table row = CampItem(item);
        Need(
            units > 0 && row.Int("buildinglv") <= LevelOfFunc(lord, CityMgr::BuildingFunc_Barrack),
            "兵营等级不足");
        Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, row.Number("price")}}, units);
        Give(lord, {{DROP_TYPE::Item, item, static_cast<double>(units)}});
        lord.Sync();
    }};

const On decompose{MSG_TAG::Home_BarrackDecompose, [](Lord& lord, const TqrNetMsg& request) {
                       CostList items;
                       DropList gains;
                       for (int64_t left = request.ReadLLong(); left > 0; --left) {
                           int64_t item = request.ReadLLong(), units = request.ReadLLong();
                           script::Table row = CampItem(item);
                           Need(units > 0, "数量不足");
                           items.emplace_back(DROP_TYPE::Item, item, static_cast<double>(units));
                           gains.emplace_back(DROP_TYPE::Currency,
                                              row.Int("decomposeType", CURRENCY_TYPE::SkillExp),
                                              row.Number("decompose") * static_cast<double>(units));
                       }
                       Pay(lord, items);
                       Give(lord, gains);
                       lord.Reply(request, "");
                   }};

// One item for the first button, five for the others.
const On draw{MSG_TAG::Home_BarrackDraw, [](Lord& lord, const TqrNetMsg& request) {
                  request.ReadLLong();  // the camp's level
                  bool gold = request.ReadLLong(), first = request.ReadLLong(), half = request.ReadLLong();
                  Row& record = lord.Must("barrack");
                  Need(!half || record.Int("halfChance") > 0, "半价次数不足");
                  if (half && !first) record.Add("halfChance", -1);
                  int64_t price = first ? 50 : half ? 100 : 200;
                  Pay(lord, {{DROP_TYPE::Currency, gold ? CURRENCY_TYPE::RMB : CURRENCY_TYPE::Soldierium,
                                 static_cast<double>(price)}});
                  const auto& items = Barracks().m_tBarrackItem;
                  DropList drops;
                  for (int i = 0; i < (first ? 1 : 5); ++i) {
                      auto item = std::next(items.begin(), lord.realm().Lot(static_cast<int64_t>(items.size())));
                      drops.emplace_back(DROP_TYPE::Item, item->first, 1);
                  }
                  Give(lord, drops);
                  TqrNetMsg reply(request.ReadType());
                  reply.Write(static_cast<int64_t>(drops.size()));
                  for (const Drop& drop : drops) reply.Write(drop.type).Write(drop.param).Write(drop.amount);
                  lord.Send(reply);
              }};

}  // namespace
}  // namespace dev
