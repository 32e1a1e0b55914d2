// Shops, action points, boxes and equipment.
#include "base/files.h"
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/city/citymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"

namespace dev {
namespace {

// The goods of a renewal, no more than the page has room for.
void Renew(Lord& lord, int64_t type) {
    World& world = lord;
    Row& shop = OneOrNew(world, "shop", {{"tmplId", type}});
    for (Row* goods : world.All("shopitem", {{"shopId", shop.id()}})) world.Delete(*goods);
    const script::Table rule = Shops().GetShopTmpl(type);
    int64_t goods = 0, special = 0;
    for (const std::string& file : base::TheFiles().List("config/shopitem")) {
        int64_t id = std::atoll(file.c_str());
        const bool isSpecial = id >= 10000;
        if (isSpecial ? type != 2 : id / 100 != type) continue;
        const int64_t room = rule.Int(isSpecial ? "special" : "goods");
        if (int64_t& drawn = isSpecial ? special : goods; !room || drawn < room) {
            ++drawn;
            world.Add("shopitem", {{"shopId", shop.id()}, {"tmplId", id}});
        }
    }
}

const On request{MSG_TAG::Shop_Request, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     Need(bool(Shops().GetShopTmpl(type)), "商店不存在");
                     if (!lord.One("shop", {{"tmplId", type}})) Renew(lord, type);
                     lord.Must("shop", {{"tmplId", type}}).Set("viewOpenTime", lord.Now());
                     lord.Reply(request, "");
                 }};

const On refresh{MSG_TAG::Shop_Refresh, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     script::Table rule = Shops().GetShopTmpl(type);
                     Row& shop = lord.Must("shop", {{"tmplId", type}});
                     int64_t count = lord.IsToday(shop.Int("timeRefresh")) ? shop.Int("amount") : 0;
                     PayGold(lord, rule.Int("refreshCost") + count * rule.Int("refreshCostGrow"));
                     shop.Set("amount", count + 1);
                     shop.Set("timeRefresh", lord.Now());
                     Renew(lord, type);
                     lord.Reply(request, "");
                 }};

const On buy{MSG_TAG::Shop_Buy, [](Lord& lord, const TqrNetMsg& request) {
                 Row& goods = lord.Must("shopitem", {{"dataId", request.ReadLLong()}});
                 int64_t units = request.AtEnd() ? 1 : request.ReadLLong(), bought = goods.Int("amount");
                 script::Table tmpl = Shops().GetShopItemTmplate(goods.Int("tmplId"));
                 Need(units > 0 && (tmpl.Int("buyAmount") == 0 || bought + units <= tmpl.Int("buyAmount")),
                      "已售完");
                 CostList prices;  // each unit costs more than the one before
                 for (const script::Entry& entry : tmpl.Sub("cost").Entries()) {
                     script::Table price = entry.value.AsTable();
                     int64_t growth = price.Int("valueGrow") * (bought * units + units * (units - 1) / 2);
                     prices.emplace_back(DROP_TYPE::Currency, price.Int("cyType"),
                                         static_cast<double>(price.Int("cyValue") * units + growth));
                 }
                 Pay(lord, prices);
                 Give(lord, {{tmpl.Int("dropType"), tmpl.Int("dropParam"),
                                 tmpl.Number("dropAmount") * static_cast<double>(units)}});
                 goods.Add("amount", units);
                 lord.Reply(request, "");
             }};

const On actionPoints{MSG_TAG::ActPint_Buy, [](Lord& lord, const TqrNetMsg& request) {
                          int64_t currency = request.ReadLLong();
                          Give(lord, {{DROP_TYPE::Currency, currency, 0}});  // brings the amount up to now
                          Row* record = lord.One("actPoint", {{"currencyType", currency}});
                          if (!record)
                              record = &lord.Add(
                                  "actPoint", {{"currencyType", currency}, {"freshTime", lord.Now()}});
                          script::Table offer = ActPoints().GetBuyTmpl(currency, record->Int("buyAmt"));
                          Need(bool(offer), "购买次数不足");
                          Need(!offer.Truth("vip") || HasMonthlyCard(lord), "需要月卡");
                          PayGold(lord, offer.Int("costValue"));
                          Give(lord, {{DROP_TYPE::Currency, currency, offer.Number("point")}});
                          record->Add("buyAmt", 1);
                          lord.Reply(request, "");
                      }};

const On use{MSG_TAG::Item_UseItem, [](Lord& lord, const TqrNetMsg& request) {
                 Row& item = lord.Must("item", {{"dataId", request.ReadLLong()}});
                 int64_t amount = request.ReadLLong(), choice = request.AtEnd() ? 0 : request.ReadLLong();
                 script::Table tmpl = Items().GetItemTemplate(item.Int("tmplId"));
                 Need(tmpl.Int("type") == ItemManager::Tp_Treasure && amount > 0, "不能使用该物品");
                 DropList drops = ReadDrops(tmpl.Sub("dropList"));
                 if (tmpl.Int("subtype") == ItemManager::ItemType_Choose) {
                     Need(choice >= 1 && choice <= static_cast<int64_t>(drops.size()), "请选择一件物品");
                     drops = {drops[static_cast<size_t>(choice - 1)]};
                 }
                 for (Drop& drop : drops) drop.amount *= static_cast<double>(amount);
                 Pay(lord, {{DROP_TYPE::Item, item.Int("tmplId"), static_cast<double>(amount)}});
                 GiveBox(lord, drops);
                 lord.Reply(request, "");
             }};

const On wear{MSG_TAG::Equip_Equip, [](Lord& lord, const TqrNetMsg& request) {
                  World& world = lord;
                  Row& piece = world.Must("equip", {{"dataId", request.ReadLLong()}});
                  int64_t hero = request.ReadLLong();
                  auto takeOff = [&](Row& worn) {
                      if (Row* place = world.One("heroequip", {{"equipId", worn.id()}})) world.Delete(*place);
                      worn.Set("heroId", 0);
                  };
                  takeOff(piece);
                  if (hero) {
                      int64_t type = Items().GetEquipTemplate(piece.Int("tmplId")).Int("type");
                      for (Row* other : world.All("equip", {{"heroId", hero}}))
                          if (Items().GetEquipTemplate(other->Int("tmplId")).Int("type") == type)
                              takeOff(*other);
                      world.Must("hero", {{"dataId", hero}});
                      piece.Set("heroId", hero);
                      world.Add("heroequip", {{"heroId", hero}, {"equipId", piece.id()}});
                  }
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
