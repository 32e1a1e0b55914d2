// Building, upgrading and collecting in the home city.
#include <cmath>

#include "devserver/features/armylife.h"
#include "devserver/features/feeds.h"
#include "native/msgtag.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr int64_t freeFinish = 300;  // the last seconds of a work cost nothing

void Finish(Lord& lord, Row& building) {
    int64_t experience =
        City().GetBuildingTmpl(building.Int("tmplId")).Sub("upgrade").Sub(building.Int("level")).Int("playerExp");
    if (City().GetBuildingTmpl(building.Int("tmplId")).Int("func") == CityMgr::BuildingFunc_Recruit) CountReady(lord);
    building.Add("level", 1);
    building.Set("upgradeTime", 0);
    building.Set("posId", 0);
    building.Set("upgradeCsKey", "");
    GainPlayerExp(lord, experience);
}
const Due finished{"homebuilding", "upgradeTime", Finish};

void Start(Lord& lord, int64_t tmplId, int64_t slot) {
    World& world = lord;
    int64_t level = BuildingLevel(world, tmplId);
    script::Table step = City().GetBuildingTmpl(tmplId).Sub("upgrade").Sub(level);
    Need(bool(step), "已达到最高等级");
    script::Table condition = step.Sub("condition"), other = condition.Sub("build");
    Need(!other || BuildingLevel(world, other.Int("build")) >= other.Int("level"), "前置建筑等级不足");
    Need(world.Must("player").Int("level") >= condition.Int("playerLv"), "领主等级不足");
    std::set<int64_t> busy;
    for (Row* row : world.All("homebuilding"))
        if (row->Int("upgradeTime") > 0) busy.insert(row->Int("posId"));
    Need(std::ssize(busy) < BuildSlots(), "建筑队列已满");
    for (int64_t free = 1; slot == 0 || busy.contains(slot); ++free) slot = free;
    Pay(lord, ReadCosts(step.Sub("cost")));
    Row* building = world.One("homebuilding", {{"tmplId", tmplId}});
    if (!building)
        building = &world.Add("homebuilding",
                              {{"tmplId", tmplId}, {"level", level}, {"refreshTime", lord.Now()}});
    Need(building->Int("upgradeTime") == 0, "正在建造中");
    building->Set("posId", slot);
    building->Set("upgradeTime", lord.Now() + step.Int("buildTime"));
}

// The client works out from this time whether something waits to be collected.
void RenewYields(Lord& lord) {
    for (Row* row : lord.All("calcore")) row->Set("refreshTime", lord.Now());
}

const OnLogin yields([](Lord& lord) {
    if (!lord.One("calcore"))
        for (int64_t currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Crystal; ++currency)
            lord.Add("calcore", {{"currencyType", currency}, {"refreshTime", lord.Now() - 3600}});
});

// The country is asked once for each work.
const On askForHelp{MSG_TAG::Country_HelpCreate, [](Lord& lord, const TqrNetMsg& request) {
                        request.ReadLLong();  // the player
                        Row& building = lord.Must("homebuilding", {{"dataId", request.ReadLLong()}});
                        Need(building.Int("upgradeTime") > 0, "该建筑没有在升级");
                        Need(building.Text("upgradeCsKey").empty(), "已发送过协助请求");
                        building.Set("upgradeCsKey", std::to_string(lord.Now()));
                        PostBuildingHelp(lord, building);
                        lord.Reply(request, "");
                    }};

const On upgrade{
    MSG_TAG::Home_BuildingUpgrade, [](Lord& lord, const TqrNetMsg& request) {
        int64_t tmplId = request.ReadLLong(), finishNow = request.ReadLLong(), argument = request.ReadLLong();
        Need(bool(City().GetBuildingTmpl(tmplId)), "没有这个建筑");
        Need(BuildingLevel(lord, tmplId) + 1 == (argument & 0xffff), "等级已经改变");
        if (finishNow) {
            Row& building = lord.Must("homebuilding", {{"tmplId", tmplId}});
            Need(building.Int("upgradeTime") > 0, "该建筑没有在升级");
            int64_t left = building.Int("upgradeTime") - lord.Now();
            if (left > freeFinish)
                PayGold(lord, CityMgr::GetFastBuildCostGold(static_cast<double>(left - freeFinish)));
            Finish(lord, building);
        } else {
            Start(lord, tmplId, argument >> 16 & 0xff);
        }
        lord.Reply(request, "");
    }};

void BuyQueue(Lord& lord, const TqrNetMsg& request, const char* table, const char* field,
              const char* extra) {
    Row& player = lord.Must("player");
    const bool card = Activities().HaveMonthlyCard();
    script::Table row =
        Config(std::string("home/") + table).Sub(player.Int(field) + (card ? LogicGlobalDef.Int(extra) : 0));
    Need(bool(row), "已达到最大数量");
    Need(card || !row.Truth("vip"), "需要月卡");
    Pay(lord, ReadCosts(row));
    player.Add(field, 1);
    lord.Reply(request, "");
}

const On worker{MSG_TAG::Home_BuyWorker, [](Lord& lord, const TqrNetMsg& request) {
                    BuyQueue(lord, request, "worker", "worker", "Vip_WorkerAmt");
                }};
const On trainer{MSG_TAG::Home_BuyTrainer, [](Lord& lord, const TqrNetMsg& request) {
                     BuyQueue(lord, request, "trainer", "trainer", "Vip_TrainerAmt");
                 }};

const On collect{
    MSG_TAG::Home_CollectAll, [](Lord& lord, const TqrNetMsg&) {
        std::map<int64_t, int64_t> sums;
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
            script::Table tmpl = entry.value.AsTable();
            Row* building = CityMgr::IsProducer(tmpl)
                                ? lord.One("homebuilding", {{"tmplId", entry.key.Int()}})
                                : nullptr;
            script::Table row =
                building ? City().GetOreTmpl(tmpl.Int("tmplId")).Sub(building->Int("level")) : nullptr;
            if (!row) continue;
            int64_t periods =
                std::max<int64_t>(0, lord.Now() - building->Int("refreshTime")) / row.Int("buildTime");
            if (periods == 0) continue;
            sums[tmpl.Int("param")] += std::min(periods * row.Int("buildAmt"), row.Int("storage"));
            building->Add("refreshTime", periods * row.Int("buildTime"));
        }
        RenewYields(lord);
        TqrNetMsg reply(MSG_TAG::Home_CollectAll);
        reply.Write("").Write(static_cast<int64_t>(sums.size()));
        for (const auto& [currency, amount] : sums) {
            Give(lord, {{DROP_TYPE::Currency, currency, static_cast<double>(amount)}});
            reply.Write(currency).Write(amount);
        }
        lord.Send(reply.Write(0));
    }};

}  // namespace
}  // namespace dev
