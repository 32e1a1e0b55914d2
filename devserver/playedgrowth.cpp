// Lets the lords that the server plays keep pace with the players of their war. Otherwise a single player
// would decide it within a week.
#include <numeric>

#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/played.h"
#include "record/army.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"

namespace dev {
namespace {

// The average army of a season's players.
struct Army {
    // Lord's level, soldiers' level, soldiers in a stack, number of stacks.
    double lord = 0, level = 0, stack = 0, stacks = 0;
    double power = 0;  // the highest power that the teams ever had, as in the ranking
    double raiders = 0;  // power of the three teams that a player can send against a castle
};

double RaidPowerOf(Lord& player) {
    constexpr size_t most = 3;
    ScopedRecordSource scope(player);
    std::vector<double> teams;
    for (const auto* team : player.All<record::team>())
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->id())) {
            FillAllStacks(info);  // the losses will be replaced by the next day
            teams.push_back(info.Number("fightPower"));
        }
    std::ranges::sort(teams, std::greater());
    teams.resize(most);
    return std::accumulate(teams.begin(), teams.end(), 0.0);
}

Army AverageArmy(const std::vector<Lord*>& players) {
    Army all;
    for (Lord* player : players) {
        const auto number = static_cast<double>(players.size());
        all.lord += static_cast<double>(player->FindOrThrow<record::player>().level()) / number;
        all.power += static_cast<double>(Profile(*player).teamFightPowerHistroy()) / number;
        all.raiders += RaidPowerOf(*player) / number;
        for (const auto* stack : player->All<record::teamsoldier>()) {
            all.level += static_cast<double>(stack->level());
            all.stack += static_cast<double>(stack->amount());
            ++all.stacks;
        }
    }
    const double stacks = std::max(1.0, all.stacks);
    return {all.lord, all.level / stacks, all.stack / stacks, all.stacks, all.power, all.raiders};
}

// Returns how much the country lacks of its fair share of the conquered cities: from 0
// (nothing) to 1 (it has no city).
double MissingShare(RealmView& season, int64_t country) {
    const auto held = [&](int64_t by) {
        return static_cast<double>(season.All<record::warcity>({.countryId = by}).size());
    };
    const auto countries = season.All<record::warcountry>();
    double all = 0;
    for (const auto* each : countries) all += held(each->countryId());
    return std::clamp(1 - held(country) * static_cast<double>(countries.size()) / std::max(1.0, all), 0.0,
                      1.0);
}

// Returns the power of the guards that the lord's castle should have. It differs from lord to lord, so that
// an average player can raid most castles, but not all.
double GuardPowerFor(const Lord& lord, const Army& players) {
    constexpr double shares[] = {0.55, 0.8, 1.1, 1.5, 2};
    return players.raiders * shares[static_cast<size_t>(lord.playerId() / 6) % std::size(shares)];
}

// Raises the lord to between 0.55 and 1.05 times an average player's power, always the same share for
// the same lord, and more if their country falls behind. Raises the level and number of the soldiers
// until that power is reached.
void CatchUpWithPlayers(Lord& lord, const Army& players, double lag) {
    constexpr double least = 0.5, most = 1.3, step = 0.03;
    const double share = 0.55 + 0.1 * static_cast<double>(lord.playerId() % 6),
                 wanted = share * (1 + lag / 2) * players.power;
    ScopedRecordSource scope(lord);
    const auto level = static_cast<int64_t>(share * players.lord);
    RaiseToLevel(lord, level);
    RaiseTurret(lord, GuardPowerFor(lord, players));
    auto teams = lord.All<record::team>();
    std::erase_if(teams, [](const record::team* team) { return !IsIdle(*team); });
    for (const auto* team : teams) {
        auto& hero = lord.FindOrThrow<record::hero>({.dataId = team->heroId()});
        hero.Set(
            {.level = std::max(hero.level(), std::min(level, lord.FindOrThrow<record::player>().level()))});
    }
    for (double part = least; part < most && Soldiers().GetLordFightPower() < wanted; part += step)
        for (const auto* team : teams)
            RaiseStacks(lord, *team, static_cast<int64_t>(part * players.level),
                        static_cast<int64_t>(part * players.stack));
}

const DailyTimer night{0, 0, [](RealmView& season) {
    std::vector<Lord*> players, played;
    for (Lord* lord : LordsOf(season)) (lord->FindOne<row::played>() ? played : players).push_back(lord);
    const Army usual = AverageArmy(players);
    if (usual.stacks > 0)
        for (Lord* lord : played)
            CatchUpWithPlayers(*lord, usual, MissingShare(season, Joiner(*lord).countryId()));
}};

}  // namespace
}  // namespace dev
