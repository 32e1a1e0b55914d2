// Lairs of monsters. Beaten monsters come back, and can then be beaten without a fight.
#include "config/lands.h"
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "devserver/features/journey.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"

namespace dev {
namespace {

config::landplace FindLair(int64_t id) {
    const auto lair = Config<config::landplace>(id);
    Require(lair && lair.buildingtype() == "monster", "没有这个怪物");
    return lair;
}

void RequireMonsters(Lord& lord, const config::landplace& lair, int64_t times) {
    const auto* met = lord.FindOne<record::mapMonster>({.tmplId = lair.id()});
    Require(!met || met->deadTime() <= lord.Now(), "怪物复活中");
    Require(Buildings().FightsLeft(lair).value_or(times) >= times, "今日次数不足");
}

double HeroExp(const config::landplace& lair) {
    return static_cast<double>(City().WithHeroExpBonus(Config<config::guards>(lair.monsterId()).heroExp()));
}

void CountFights(Lord& lord, const config::landplace& lair, int64_t times) {
    if (lair.param() <= 0) return;
    auto& today = FindOrAdd<record::mapMonsterLimit>(lord, {.tmplId = lair.param()});
    if (!lord.IsToday(today.refreshTime())) today.Set({.deadCount = 0});
    today.Add({.deadCount = times});
    today.Set({.refreshTime = lord.Now()});
}

// Notes a victory over the lair's monsters and returns the reward. The more often they are beaten on a day,
// the longer they stay away.
DropList NoteVictory(Lord& lord, const config::landplace& lair) {
    const bool isFirst = !lord.FindOne<record::mapMonster>({.tmplId = lair.id()});
    auto& met = FindOrAdd<record::mapMonster>(lord, {.tmplId = lair.id()});
    met.Set({.deadCount = lord.IsToday(met.deadTime()) ? met.deadCount() + 1 : 1});
    met.Set({.deadTime = lord.Now() + MonsterRest(lair, met.deadCount()), .isCanSaoDang = 1});
    CountFights(lord, lair, 1);
    if (isFirst) RevealNextPlace(lord, lair.id(), true);
    return ReadDrops(lair.Sub(isFirst && lair.Has("firstDropList") ? "firstDropList" : "dropList"));
}

const OnRequest fight{[](Lord& lord, const request::Map_Monster& request, AfterReply& after) {
    constexpr int bestOfThree = 256;
    const config::landplace lair = FindLair(request.buildId);
    RequireMonsters(lord, lair, 1);
    Fight fight = FightAgainstGuards(lair, lair.monsterId());
    fight.source = static_cast<int>(LogicGlobalDef.Int("CombatSource_MapMonster")) +
                   (fight.teams.size() == 3 ? bestOfThree : 0);
    fight.won = [lair](Lord& winner) { return NoteVictory(winner, lair); };
    after = [&lord, fight] { StartFight(lord, fight); };
}};

const OnRequest prepare{[](Lord&, const request::Map_MonsterSaoDangPrepare& request) {
    return reply::Map_MonsterSaoDangPrepare{.heroExp = HeroExp(FindLair(request.buildId))};
}};

const OnRequest sweep{[](Lord& lord, const request::Map_MonsterSaoDang& request) {
    const config::landplace lair = FindLair(request.buildId);
    const int64_t times = request.times;
    Require(times == 1 || times == 3, "次数不对");
    const auto* met = lord.FindOne<record::mapMonster>({.tmplId = lair.id()});
    Require(met && met->isCanSaoDang(), "请先战胜这个怪物");
    RequireMonsters(lord, lair, times);
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, lair.action()}}, times);
    CountFights(lord, lair, times);
    DropList drops = ReadDrops(lair.dropList());
    drops.emplace(drops.begin(), DROP_TYPE::TeamHeroXP, 0, HeroExp(lair));
    reply::Map_MonsterSaoDang won{.sweeps = {}};
    for (int64_t i = 0; i < times; ++i) won.sweeps.push_back({.prizes = Give(lord, drops)});
    return won;
}};

}  // namespace
}  // namespace dev
