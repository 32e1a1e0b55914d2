// The workshop, except for the forge: syntheses, engraving, and the exchange of drawings. Also
// opens boxes from the bag.
#include "base/files.h"
#include "config/equipment.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"

namespace dev {
namespace {

const OnRequest buy{[](Lord& lord, const request::Vendor_Buy& request) {
    const config::exchange row = Vendor().getVendorTmpl(request.tmplId);
    Require(bool(row), "没有这个配方");
    Require(row.blacksmithlv() <= Forge().GetCurSmithLevel(), "铁匠铺等级不足");
    auto* artifact = request.equipId ? &FindFinishedPiece(lord, *request.equipId) : nullptr;
    Require(!artifact || artifact->heroId() == 0, "装备正在使用中");
    CostList costs;
    bool takesArtifact = false;
    for (int column = 1; column <= VendorMgr::columns; ++column) {
        const Cost cost = VendorMgr::CostOf(row, column);
        if (cost.type != DROP_TYPE::Item || Items().GetItemTemplate(cost.param)) {
            costs.push_back(cost);
            continue;
        }
        Require(artifact && artifact->tmplId() == cost.param, "请先添加合成所需的神器");
        takesArtifact = true;
    }
    Pay(lord, costs);
    if (takesArtifact) RemoveEquipment(lord, *artifact);
    Give(lord, {{row.dropType1(), row.dropParam1(), row.dropAmount1()}});
}};

const OnRequest engrave{[](Lord& lord, const request::ExTavern_Gamble& request) {
    config::engraving row;
    for (const ItemManager::ExtavernGroup& group : Items().GetExtavernTmpl())
        for (const config::engraving& stage : group.ary)
            if (stage.id() == request.tmplId) row = stage;
    Require(bool(row), "没有这种铭刻");
    Require(row.bkSmithLevel() <= Forge().GetCurSmithLevel(), "铁匠铺等级不足");
    const int64_t times = std::max<int64_t>(1, row.dropTimes());
    if (row.Has("dailyLimit")) {
        Require(EngravingsLeft(row) >= times, "铭刻次数不足");
        auto& used = FindOrAdd<record::extaverndailylimit>(lord, {.tmplId = row.dailyLimit()});
        if (!lord.IsToday(used.refreshTime())) used.Set({.count = 0});
        used.Add({.count = times});
        used.Set({.refreshTime = lord.Now()});
    }
    Pay(lord, ReadCosts(row.cost()));
    const script::Table prizes = Items().GetexchartequipList().Sub(row.groupId());
    reply::ExTavern_Gamble won{.prizes = {}};
    for (int64_t i = 0; i < times; ++i) {
        won.prizes.emplace_back(DROP_TYPE::Item, prizes.Int(1 + lord.realm().RandomBelow(prizes.Length())),
                                1);
        Give(lord, {won.prizes.back()});
    }
    return won;
}};

// Exchanges three drawings with equal stars for another one with as many stars, or with one
// more if there is no other.
const OnRequest resetDrawings{[](Lord& lord, const request::Equip_RandChart& request) {
    constexpr int64_t needed = 3;
    const auto starsOf = [](int64_t item) {
        const config::item tmpl = Items().GetItemTemplate(item);
        const config::drawing chart =
            tmpl && tmpl.type() == ItemManager::Tp_EquipChart ? Items().GetEquipChart(tmpl.param()) : nullptr;
        return chart ? chart.star() : int64_t{-1};
    };
    std::map<int64_t, int64_t> sheets;
    int64_t amount = 0, stars = -1;
    for (const auto& [item, count] : request.drawings) {
        Require(count > 0 && starsOf(item) >= 0 && (stars < 0 || stars == starsOf(item)),
                "图纸星级不同，无法放入");
        stars = starsOf(item);
        sheets[item] += count;
        amount += count;
    }
    Require(amount == needed, "图纸不足3张，无法重置");
    CostList costs;
    for (const auto& [item, count] : sheets)
        costs.emplace_back(DROP_TYPE::Item, item, static_cast<double>(count));
    Pay(lord, costs);
    std::vector<int64_t> others;
    for (const int64_t most = stars + 1; others.empty() && stars <= most; ++stars)
        // The files are named after the items' ids.
        for (const std::string& file : base::TheFiles().List("config/equipchart"))
            if (const int64_t item = std::atoll(file.c_str());
                starsOf(item) == stars && !sheets.contains(item))
                others.push_back(item);
    const int64_t won = lord.realm().RandomOf(others);
    Give(lord, {{DROP_TYPE::Item, won, 1}});
    return reply::Equip_RandChart{.amount = 1, .item = won};
}};

const OnRequest use{[](Lord& lord, const request::Item_UseItem& request) {
    const auto& item = lord.FindOrThrow<record::item>({.dataId = request.itemId});
    const int64_t tmplId = item.tmplId(), amount = request.amount;
    const config::item tmpl = Items().GetItemTemplate(tmplId);
    constexpr int64_t most = 10;  // number of boxes that can be opened at once, if their opening is shown
    Require(tmpl.type() == ItemManager::Tp_Treasure && amount > 0, "不能使用该物品");
    Require(tmpl.subtype() != ItemManager::ItemType_General || amount <= most, "不能使用该物品");
    Pay(lord, {{DROP_TYPE::Item, tmplId, static_cast<double>(amount)}});
    OpenBox(lord, tmpl, amount, request.choice.value_or(0));
}};

}  // namespace
}  // namespace dev
