// Wins over a monster without a fight.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/world/buildingmanager.h"

namespace dev {
namespace {

script::Table Monster(const TqrNetMsg& request) {
    const script::Table building = Buildings().GetBuildingTmpl(request.ReadLLong());
    Need(bool(building), "没有这个怪物");
    return building;
}

const On prepare{MSG_TAG::Map_MonsterSaoDangPrepare, [](Lord& lord, const TqrNetMsg& request) {
                     Monster(request);
                     lord.Reply(request, "", 20);
                 }};

const On sweep{MSG_TAG::Map_MonsterSaoDang, [](Lord& lord, const TqrNetMsg& request) {
                   const script::Table building = Monster(request);
                   const int64_t times = request.ReadLLong();
                   Need(times == 1 || times == 3, "次数不对");
                   Cost price;
                   price.type = DROP_TYPE::Currency;
                   price.param = CURRENCY_TYPE::ActionPt;
                   price.value = building.Number("action");
                   Pay(lord, {price}, times);
                   const DropList drops{{DROP_TYPE::Currency, 2, 300}, {DROP_TYPE::Item, 174, 1}};
                   TqrNetMsg reply(request.ReadType());
                   reply.Write("").Write(times);
                   for (int64_t i = 0; i < times; ++i) {
                       Give(lord, drops);
                       reply.Write(static_cast<int64_t>(drops.size()));
                       for (const Drop& drop : drops)
                           reply.Write(drop.type).Write(drop.param).Write(drop.amount);
                   }
                   lord.Send(reply);
               }};

}  // namespace
}  // namespace dev
