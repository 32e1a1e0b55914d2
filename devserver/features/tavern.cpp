// Recruiting heroes.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

void PayFor(Lord& lord, int64_t style, int64_t amount) {
    World& world = lord;
    Row& tavern = OneOrNew(world, "tavern");
    if (style == TavernMgr::NormalDraw)
        return Pay(lord,
                   {{DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, LogicGlobalDef.Number("TavernNormalPay")}},
                   amount);
    if (style == TavernMgr::CrystalDraw) {
        if (!lord.IsToday(tavern.Int("refreshTime"))) tavern.Set("amount", 10);
        Need(tavern.Int("amount") > 0, "剩余次数不足");
        Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, LogicGlobalDef.Number("TavernVIPPay")}});
        tavern.Set("refreshTime", lord.Now());
        return tavern.Add("amount", -1);
    }
    if (amount == 1 && tavern.Int("goldFreeTime") < lord.Now())
        return tavern.Set("goldFreeTime", lord.Now() + 2 * 86400);
    Row* coupons = world.One("item", {{"tmplId", LogicGlobalDef.Int("TavernVIPCoupon")}});
    if (coupons && coupons->Int("stack") >= amount)
        return Pay(lord, {{DROP_TYPE::Item, coupons->Int("tmplId"), static_cast<double>(amount)}});
    PayGold(lord, LogicGlobalDef.Int(amount == 1 ? "TavernVVIPPay" : "TavernVVIPCrazyPay"));
}

const On recruit{MSG_TAG::Home_Tavern, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t style = request.ReadLLong(), amount = request.ReadLLong();
                     Need(style >= 1 && style <= 3 && (amount == 1 || amount == 10), "招募失败");
                     script::Table pool = Tavern().GetExhibitionTmpl(style);
                     PayFor(lord, style, amount);
                     TqrNetMsg reply(MSG_TAG::Home_Tavern);
                     reply.Write(1).Write(amount);
                     for (int64_t i = 0; i < amount; ++i) {
                         // Everyone on show comes in turn.
                         int64_t hero = pool.Int(
                             static_cast<int64_t>(lord.All("hero").size()) % pool.Length() + 1);
                         Give(lord, {{DROP_TYPE::Hero, hero, 1}});
                         reply.Write(DROP_TYPE::Hero).Write(hero).Write(1);
                     }
                     lord.Send(reply);
                 }};

}  // namespace
}  // namespace dev
