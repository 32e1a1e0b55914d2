// The muster camp, which players know as the academy: random draws, and the exchange
// and dismantling of items.
#include "devserver/economy.h"
#include "native/tags/lands.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"

namespace dev {
namespace {

script::Table CampItem(int64_t item) {
    auto row = Barracks().m_tBarrackItem.find(item);
    Require(row != Barracks().m_tBarrackItem.end(), "物品不存在");
    return row->second;
}

const OnMessage exchange{MSG_TAG::Home_BarrackExchange, [](Lord& lord, const TqrNetMsg& request) {
    int64_t item = request.ReadLLong(), units = request.ReadLLong();
    script::Table row = CampItem(item);
    Require(units > 0 && row.Int("buildinglv") <= LevelOfFunc(lord, CityMgr::BuildingFunc_Barrack),
            "兵营等级不足");
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, row.Number("price")}}, units);
    Give(lord, {{DROP_TYPE::Item, item, static_cast<double>(units)}});
    lord.SendChanges();
}};

const OnMessage decompose{MSG_TAG::Home_BarrackDecompose, [](Lord& lord, const TqrNetMsg& request) {
    CostList items;
    DropList gains;
    for (int64_t left = request.ReadLLong(); left > 0; --left) {
        int64_t item = request.ReadLLong(), units = request.ReadLLong();
        script::Table row = CampItem(item);
        Require(units > 0, "数量不足");
        items.emplace_back(DROP_TYPE::Item, item, static_cast<double>(units));
        gains.emplace_back(DROP_TYPE::Currency, row.Int("decomposeType", CURRENCY_TYPE::SkillExp),
                           row.Number("decompose") * static_cast<double>(units));
    }
    Pay(lord, items);
    Give(lord, gains);
    lord.Reply(request, "");
}};

// The first button draws one item, the others draw five.
const OnMessage draw{MSG_TAG::Home_BarrackDraw, [](Lord& lord, const TqrNetMsg& request) {
    request.ReadLLong();  // the camp's level
    bool gold = request.ReadLLong(), first = request.ReadLLong(), half = request.ReadLLong();
    auto& record = lord.FindOrThrow<record::barrack>();
    Require(!half || record.halfChance() > 0, "半价次数不足");
    if (half && !first) record.Add({.halfChance = -1});
    int64_t price = first ? 50 : half ? 100 : 200;
    Pay(lord, {{DROP_TYPE::Currency, gold ? CURRENCY_TYPE::RMB : CURRENCY_TYPE::Soldierium,
                static_cast<double>(price)}});
    const auto& items = Barracks().m_tBarrackItem;
    DropList drops;
    for (int i = 0; i < (first ? 1 : 5); ++i) {
        auto item = std::next(items.begin(), lord.realm().RandomBelow(static_cast<int64_t>(items.size())));
        drops.emplace_back(DROP_TYPE::Item, item->first, 1);
    }
    Give(lord, drops);
    TqrNetMsg reply(request.Tag());
    reply.Write(static_cast<int64_t>(drops.size()));
    for (const Drop& drop : drops) reply.Write(drop.type).Write(drop.param).Write(drop.amount);
    lord.Send(reply);
}};

}  // namespace
}  // namespace dev
