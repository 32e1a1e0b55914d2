#include "rules/world/raidreport.h"

#include <cmath>

#include "config/city.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/hero/heromanager.h"
#include "rules/records/sortby.h"
#include "rules/war/campaignmapmgr.h"

namespace {

constexpr int lootedCurrencies[] = {CURRENCY_TYPE::Coin, CURRENCY_TYPE::Wood, CURRENCY_TYPE::Stone,
                                    CURRENCY_TYPE::Iron, CURRENCY_TYPE::Crystal};
constexpr int turretTeams = 3;

template <class AmountOf>
CostList BuildLoot(const AmountOf& amountOf) {
    CostList loot;
    for (int currency : lootedCurrencies) loot.emplace_back(1, currency, amountOf(currency));
    return loot;
}

double SoldiersPerPlace(int64_t hero, int64_t star, int64_t level) {
    return Heroes().GetHeroAttrs(0, hero, static_cast<int>(star), static_cast<int>(level), false)["soldiers"];
}

Defender TurretDefender(const script::Table& team) {
    const script::Table hero = team.Sub("heroInfo"), soldiers = team.Sub("soldiers");
    const int64_t tmplId = config::hero(hero.Sub("template")).tmplid();
    Defender defender{
        .hero = script::Table::New({{"tmplId", tmplId}, {"level", hero["level"]}, {"star", hero["star"]}}),
        .capacity = SoldiersPerPlace(tmplId, hero.Int("star"), hero.Int("level"))};
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table stack = soldiers.Sub(i), info = stack.Sub("info");
        const auto place = static_cast<size_t>(stack.Int("sort"));
        if (place < 1 || place > defender.troops.size()) continue;
        defender.troops[place - 1] = script::Table::New({{"tmplId", info.Sub("template")["tmplid"]},
                                                         {"level", info["level"]},
                                                         {"star", info["star"]},
                                                         {"amount", stack["count"]}});
    }
    return defender;
}

}  // namespace

PtrTo<record::raid> PlayerRaidRecord() { return OneRecord<record::raid>({.raidPlayerId = PlayerId()}); }

PtrTo<record::dsArmyteam> WallPostOf(const record::team& team) {
    const auto raid = PlayerRaidRecord();
    const int64_t wall = raid ? raid->defenceArmyId() : 0;
    return wall > 0 ? OneRecord<record::dsArmyteam>({.armyId = wall, .teamId = team.dataId()}) : nullptr;
}

int64_t WallProtectedUntil() {
    const auto raid = PlayerRaidRecord();
    return raid ? raid->wallProtectTime() : 0;
}

RaidReport RaidReportOf(const record::raidtarget& target) {
    return {target.invTurretLv(), target.invDsArmyId(), BuildLoot([&](int currency) {
                return target.Number(std::string("inv") + CURRENCY_NAME(currency));
            })};
}

RaidReport SpyReportOnPlayer() {
    const auto raid = PlayerRaidRecord();
    const config::vault vault = City().GetVaultTmpl();
    const double open = (1000 - vault.protect()) / 1000;
    return {City().LevelOfFunc(CityMgr::BuildingFunc_Turret), raid ? raid->defenceArmyId() : 0,
            BuildLoot([&](int currency) {
                const double kept = vault.Number(CURRENCY_NAME(currency));
                return std::max(0.0, std::floor(Currencies().GetCurrency(currency) * open) - kept) +
                       City().PreCalcOreAmount(currency);
            })};
}

double LargestLoot(const record::raidtarget& target) {
    double largest = 0;
    for (const Cost& loot : RaidReportOf(target).loot) largest = std::max(largest, loot.value);
    return largest;
}

double LootCapacity(int64_t team) {
    double carried = 0;
    for (const auto& troop : AllRecords<record::teamsoldier>({.teamId = team}))
        carried += Soldiers().GetSoldierLvLimit(troop->level()) * troop->amount();
    return carried;
}

Defender DefenderOf(const record::dsArmyteam& post) {
    const int64_t hero = post.heroTmplId(), level = post.heroLevel(), star = post.heroStar();
    Defender defender{.hero = script::Table::New({{"tmplId", hero}, {"level", level}, {"star", star}}),
                      .capacity = SoldiersPerPlace(hero, star, level) + post.soldiers(),
                      .place = post.pos()};
    for (const auto& troop : AllRecords<record::dsArmyteamsoldier>({.teamId = post.dataId()})) {
        const auto place = static_cast<size_t>(troop->pos());
        if (place >= 1 && place <= defender.troops.size()) defender.troops[place - 1] = troop;
    }
    return defender;
}

CostList SpyCost(const record::raidtarget& target) {
    CostList costs = War().GetInvestigateCost(target.targetPlayerLevel());
    // Only the first price applies, even if the table lists more.
    costs.resize(std::min<size_t>(1, costs.size()));
    return costs;
}

std::vector<Defender> DefenceLine(const RaidReport& report) {
    std::vector<Defender> line;
    const config::turret turret = City().GetTurretTmpl(report.turretLevel);
    if (const script::Table team = turret ? CombatTeams().GetTeamInfoByTmpl(turret.combatTeam()) : nullptr)
        line.assign(turretTeams, TurretDefender(team));
    auto posts = AllRecords<record::dsArmyteam>({.armyId = report.army});
    SortBy(posts, &record::dsArmyteam::pos);
    for (const auto& post : posts) line.push_back(DefenderOf(*post));
    return line;
}

bool CanDefend(const record::team& team) {
    if (IsIdle(team)) return true;
    const auto raids = AllRecords<record::raidarmy>({.raidPlayerType = 0, .raidPlayerId = PlayerId()});
    return TeamState::Of(team).doing == TEAM_STATUS_RAID &&
           std::none_of(raids.begin(), raids.end(), [&](const auto& raid) {
               return OneRecord<record::dsArmyteam>({.armyId = raid->dsArmyId(), .teamId = team.dataId()});
           });
}
