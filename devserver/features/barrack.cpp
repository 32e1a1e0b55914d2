// The muster camp, which players know as the academy: random draws, and the exchange
// and dismantling of items.
#include "config/shops.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/camp.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"

namespace dev {
namespace {

config::badge CampItem(int64_t item) {
    auto row = Barracks().m_tBarrackItem.find(item);
    Require(row != Barracks().m_tBarrackItem.end(), "物品不存在");
    return row->second;
}

const OnRequest exchange{[](Lord& lord, const request::Home_BarrackExchange& request) {
    const int64_t item = request.item, units = request.amount;
    config::badge row = CampItem(item);
    Require(units > 0 && row.buildinglv() <= LevelOfFunc(lord, CityMgr::BuildingFunc_Barrack),
            "兵营等级不足");
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, row.price()}}, units);
    Give(lord, {{DROP_TYPE::Item, item, static_cast<double>(units)}});
    lord.SendChanges();
}};

const OnRequest decompose{[](Lord& lord, const request::Home_BarrackDecompose& request) {
    CostList items;
    DropList gains;
    for (const auto& [item, units] : request.badges) {
        config::badge row = CampItem(item);
        Require(units > 0, "数量不足");
        items.emplace_back(DROP_TYPE::Item, item, static_cast<double>(units));
        gains.emplace_back(DROP_TYPE::Currency, row.decomposeType(CURRENCY_TYPE::SkillExp),
                           row.decompose() * static_cast<double>(units));
    }
    Pay(lord, items);
    Give(lord, gains);
}};

// The first button draws one item, the others draw five.
const OnRequest draw{[](Lord& lord, const request::Home_BarrackDraw& request) {
    const bool first = request.drawsOne, half = request.halfPrice;
    auto& record = lord.FindOrThrow<record::barrack>();
    Require(!half || record.halfChance() > 0, "半价次数不足");
    if (half && !first) record.Add({.halfChance = -1});
    int64_t price = first ? 50 : half ? 100 : 200;
    Pay(lord, {{DROP_TYPE::Currency, request.paysGold ? CURRENCY_TYPE::RMB : CURRENCY_TYPE::Soldierium,
                static_cast<double>(price)}});
    const auto& items = Barracks().m_tBarrackItem;
    reply::Home_BarrackDraw won{.badges = {}};
    for (int i = 0; i < (first ? 1 : 5); ++i) {
        auto item = std::next(items.begin(), lord.realm().RandomBelow(static_cast<int64_t>(items.size())));
        won.badges.emplace_back(DROP_TYPE::Item, item->first, 1);
    }
    Give(lord, won.badges);
    return won;
}};

}  // namespace
}  // namespace dev
