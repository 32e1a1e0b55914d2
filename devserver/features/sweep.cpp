// Wins over a monster without a fight.
#include "devserver/economy.h"
#include "devserver/features/lairs.h"
#include "native/msgtag.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/world/buildingmanager.h"

namespace dev {

script::Table Lair(Lord& lord, int64_t building, int64_t wins) {
    const script::Table lair = Buildings().GetBuildingTmpl(building);
    Need(lair && lair.Text("buildingtype") == "monster", "没有这个怪物");
    const Row* met = lord.One("mapMonster", {{"tmplId", building}});
    Need(!met || met->Int("deadTime") <= lord.Now(), "怪物复活中");
    Need(Buildings().FightsLeft(lair).value_or(wins) >= wins, "今日次数不足");
    return lair;
}

void CountLairWins(Lord& lord, const script::Table& lair, int64_t wins) {
    if (lair.Int("param") <= 0) return;
    Row& today = OneOrNew(lord, "mapMonsterLimit", {{"tmplId", lair.Int("param")}});
    if (!lord.IsToday(today.Int("refreshTime"))) today.Set("deadCount", 0);
    today.Add("deadCount", wins);
    today.Set("refreshTime", lord.Now());
}

namespace {

int64_t HeroExp(const script::Table& lair) {
    return City().HeroExpOfFight(CombatTeams().GetMonsterTemplate(lair.Int("monsterId")).Int("heroExp"));
}

const On prepare{MSG_TAG::Map_MonsterSaoDangPrepare, [](Lord& lord, const TqrNetMsg& request) {
                     const script::Table lair = Buildings().GetBuildingTmpl(request.ReadLLong());
                     Need(lair && lair.Text("buildingtype") == "monster", "没有这个怪物");
                     lord.Reply(request, "", HeroExp(lair));
                 }};

const On sweep{MSG_TAG::Map_MonsterSaoDang, [](Lord& lord, const TqrNetMsg& request) {
                   const int64_t id = request.ReadLLong(), times = request.ReadLLong();
                   Need(times == 1 || times == 3, "次数不对");
                   const script::Table lair = Lair(lord, id, times);
                   Need(lord.One("mapMonster", {{"tmplId", id}, {"isCanSaoDang", 1}}), "首次击败后可扫荡");
                   Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, lair.Number("action")}}, times);
                   CountLairWins(lord, lair, times);
                   DropList drops = ReadDrops(lair.Sub("dropList"));
                   drops.emplace(drops.begin(), DROP_TYPE::TeamHeroXP, 0, static_cast<double>(HeroExp(lair)));
                   TqrNetMsg reply(request.ReadType());
                   reply.Write("").Write(times);
                   for (int64_t i = 0; i < times; ++i) {
                       const DropList given = Give(lord, drops);
                       reply.Write(static_cast<int64_t>(given.size()));
                       for (const Drop& drop : given) reply.Write(drop.type).Write(drop.param).Write(drop.amount);
                   }
                   lord.Send(reply);
               }};

}  // namespace
}  // namespace dev
