// Building, upgrading and collecting in the home city.
#include <cmath>

#include "devserver/economy.h"
#include "devserver/features/feeds.h"
#include "native/msgtag.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr int64_t freeFinish = 300;  // the last seconds of a work cost nothing

void Finish(Session& session, int64_t tmplId) {
    Row* building = session.world().One("homebuilding", {{"tmplId", tmplId}});
    if (!building || building->Int("upgradeTime") == 0) return;
    int64_t experience =
        City().GetBuildingTmpl(tmplId).Sub("upgrade").Sub(building->Int("level")).Int("playerExp");
    building->Add("level", 1);
    building->Set("upgradeTime", 0);
    building->Set("posId", 0);
    building->Set("upgradeCsKey", "");
    GainPlayerExp(session.world(), experience);
    session.Sync();
}

void FinishInTime(Session& session, const Row& building) {
    int64_t tmplId = building.Int("tmplId"), end = building.Int("upgradeTime");
    session.After(static_cast<double>(std::max<int64_t>(0, end - session.Now())), [&session, tmplId, end] {
        Row* row = session.world().One("homebuilding", {{"tmplId", tmplId}, {"upgradeTime", end}});
        if (row) Finish(session, tmplId);  // else it was finished for gold
    });
}

void Start(Session& session, int64_t tmplId, int64_t slot) {
    World& world = session.world();
    int64_t level = BuildingLevel(world, tmplId);
    script::Table step = City().GetBuildingTmpl(tmplId).Sub("upgrade").Sub(level);
    Need(bool(step), "已达到最高等级");
    script::Table condition = step.Sub("condition"), other = condition.Sub("build");
    Need(!other || BuildingLevel(world, other.Int("build")) >= other.Int("level"), "前置建筑等级不足");
    Need(world.Must("player").Int("level") >= condition.Int("playerLv"), "领主等级不足");
    std::set<int64_t> busy;
    for (Row* row : world.All("homebuilding"))
        if (row->Int("upgradeTime") > 0) busy.insert(row->Int("posId"));
    int64_t workers = world.Must("player").Int("worker") +
                      (HasMonthlyCard(session) ? LogicGlobalDef.Int("Vip_WorkerAmt") : 0);
    Need(static_cast<int64_t>(busy.size()) < workers, "建筑队列已满");
    for (int64_t free = 1; slot == 0 || busy.contains(slot); ++free) slot = free;
    Pay(session, ReadCosts(step.Sub("cost")));
    Row* building = world.One("homebuilding", {{"tmplId", tmplId}});
    if (!building)
        building = &world.Add("homebuilding",
                              {{"tmplId", tmplId}, {"level", level}, {"refreshTime", session.Now()}});
    Need(building->Int("upgradeTime") == 0, "正在建造中");
    building->Set("posId", slot);
    building->Set("upgradeTime", session.Now() + step.Int("buildTime"));
    FinishInTime(session, *building);
}

// The client works out from this time whether something waits to be collected.
void RenewYields(Session& session) {
    for (Row* row : session.world().All("calcore")) row->Set("refreshTime", session.Now());
}

const OnLogin resume([](Session& session) {
    if (!session.world().One("calcore"))
        for (int64_t currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Crystal; ++currency)
            session.world().Add("calcore",
                                {{"currencyType", currency}, {"refreshTime", session.Now() - 3600}});
    for (Row* building : session.world().All("homebuilding"))
        if (building->Int("upgradeTime") > 0) FinishInTime(session, *building);
});

// The country is asked once for each work.
const On askForHelp{MSG_TAG::Country_HelpCreate, [](Session& session, const TqrNetMsg& request) {
                        request.ReadLLong();  // the player
                        Row& building = session.world().Must("homebuilding", {{"dataId", request.ReadLLong()}});
                        Need(building.Int("upgradeTime") > 0, "该建筑没有在升级");
                        Need(building.Text("upgradeCsKey").empty(), "已发送过协助请求");
                        building.Set("upgradeCsKey", std::to_string(session.Now()));
                        PostBuildingHelp(session, building);
                        session.Reply(request, "");
                    }};

const On upgrade{
    MSG_TAG::Home_BuildingUpgrade, [](Session& session, const TqrNetMsg& request) {
        int64_t tmplId = request.ReadLLong(), finishNow = request.ReadLLong(), argument = request.ReadLLong();
        Need(bool(City().GetBuildingTmpl(tmplId)), "没有这个建筑");
        Need(BuildingLevel(session.world(), tmplId) + 1 == (argument & 0xffff), "等级已经改变");
        if (finishNow) {
            Row& building = session.world().Must("homebuilding", {{"tmplId", tmplId}});
            int64_t left = building.Int("upgradeTime") - session.Now();
            if (left > freeFinish)
                PayGold(session, CityMgr::GetFastBuildCostGold(static_cast<double>(left - freeFinish)));
            Finish(session, tmplId);
        } else {
            Start(session, tmplId, argument >> 16 & 0xff);
        }
        session.Reply(request, "");
    }};

const On inCity{MSG_TAG::Map_InCity, [](Session& session, const TqrNetMsg& request) {
                    session.world().Must("map").Set("inCity", request.ReadLLong());
                }};

void BuyQueue(Session& session, const TqrNetMsg& request, const char* table, const char* field,
              const char* extra) {
    Row& player = session.world().Must("player");
    bool card = HasMonthlyCard(session);
    script::Table row =
        Config(std::string("home/") + table).Sub(player.Int(field) + (card ? LogicGlobalDef.Int(extra) : 0));
    Need(bool(row), "已达到最大数量");
    Need(card || !row.Truth("vip"), "需要月卡");
    Pay(session, ReadCosts(row));
    player.Add(field, 1);
    session.Reply(request, "");
}

const On worker{MSG_TAG::Home_BuyWorker, [](Session& session, const TqrNetMsg& request) {
                    BuyQueue(session, request, "worker", "worker", "Vip_WorkerAmt");
                }};
const On trainer{MSG_TAG::Home_BuyTrainer, [](Session& session, const TqrNetMsg& request) {
                     BuyQueue(session, request, "trainer", "trainer", "Vip_TrainerAmt");
                 }};

const On collect{
    MSG_TAG::Home_CollectAll, [](Session& session, const TqrNetMsg&) {
        std::map<int64_t, int64_t> sums;
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
            script::Table tmpl = entry.value.AsTable();
            Row* building = CityMgr::IsProducer(tmpl)
                                ? session.world().One("homebuilding", {{"tmplId", entry.key.Int()}})
                                : nullptr;
            script::Table row =
                building ? City().GetOreTmpl(tmpl.Int("tmplId")).Sub(building->Int("level")) : nullptr;
            if (!row) continue;
            int64_t periods =
                std::max<int64_t>(0, session.Now() - building->Int("refreshTime")) / row.Int("buildTime");
            if (periods == 0) continue;
            sums[tmpl.Int("param")] += std::min(periods * row.Int("buildAmt"), row.Int("storage"));
            building->Add("refreshTime", periods * row.Int("buildTime"));
        }
        RenewYields(session);
        TqrNetMsg reply(MSG_TAG::Home_CollectAll);
        reply.Write("").Write(static_cast<int64_t>(sums.size()));
        for (const auto& [currency, amount] : sums) {
            Give(session, {{DROP_TYPE::Currency, currency, static_cast<double>(amount)}});
            reply.Write(currency).Write(amount);
        }
        session.Send(reply.Write(0));
    }};

}  // namespace
}  // namespace dev
