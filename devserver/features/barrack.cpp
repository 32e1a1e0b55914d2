// The muster camp's own shop and its draws.
#include <cmath>

#include "app/controls/common/logicglobaldef.h"
#include "app/controls/message/msgtag.h"
#include "app/models/activity/activitymanager.h"
#include "app/models/shop/shopmgr.h"
#include "base/files.h"
#include "devserver/economy.h"

namespace dev {
namespace {

void Renew(Session& session, Row& shop) {
    World& world = session.world();
    for (Row* goods : world.All("barrackItem", {{"shopId", shop.id()}})) world.Delete(*goods);
    int64_t place = 0;
    for (const std::string& file : base::TheFiles().List("config/shopitem")) {
        int64_t id = std::atoll(file.c_str());
        if (id / 100 == shop.Int("tmplId"))
            world.Add("barrackItem", {{"shopId", shop.id()}, {"itemIdx", ++place}, {"tmplId", id}});
    }
}

const On request{MSG_TAG::BarrackShop_Request, [](Session& session, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     Need(bool(Shops().GetShopTmpl(type)), "商店不存在");
                     if (!session.world().One("barrackshop", {{"tmplId", type}}))
                         Renew(session, session.world().Add("barrackshop", {{"tmplId", type}}));
                     session.Sync();
                 }};

const On refresh{MSG_TAG::BarrackShop_Refresh, [](Session& session, const TqrNetMsg& request) {
                     int64_t type = request.ReadLLong();
                     Row& shop = session.world().Must("barrackshop", {{"tmplId", type}});
                     PayGold(session, Shops().GetShopTmpl(type).Int("refreshCost"));
                     Renew(session, shop);
                     session.Reply(request, "");
                 }};

// Every monthly card must run.
double PriceFactor(Session& session) {
    const auto& cards = Activities().payments.MonthCards();
    for (const script::Table& card : cards) {
        Row* owned = session.world().One("paydailyreward", {{"tmplId", card.Int("id")}});
        if (!owned || owned->Int("endTime") < session.Now()) return 1;
    }
    return cards.empty() ? 1 : LogicGlobalDef.Number("BarrackBuyReduceByMonthlyCard");
}

const On buy{MSG_TAG::BarrackShop_ItemBuy, [](Session& session, const TqrNetMsg& request) {
                 Row& goods = session.world().Must("barrackItem", {{"dataId", request.ReadLLong()}});
                 int64_t units = request.ReadLLong(), bought = goods.Int("amount");
                 script::Table tmpl = Shops().GetShopItemTmplate(goods.Int("tmplId"));
                 int64_t limit = tmpl.Int("buyAmount");
                 Need(units > 0 && units <= (limit ? limit - bought : 99), "已售完");
                 double factor = PriceFactor(session);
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
                 Pay(session, prices);
                 Give(session,
                      {{tmpl.Int("dropType"), tmpl.Int("dropParam"),
                        tmpl.Number("dropAmount") * static_cast<double>(units)}},
                      true);
                 goods.Add("amount", units);
                 session.Reply(request, "");
             }};

}  // namespace
}  // namespace dev
