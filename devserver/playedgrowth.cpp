// Lords whom the server plays keep pace with the players of their war: one alone would decide it within a week.
#include <numeric>

#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/played.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"

namespace dev {
namespace {

// A player's usual team.
struct Army {
    double lord = 0, level = 0, stack = 0, stacks = 0;  // levels of the lord and of his soldiers, how many stand in a stack
    double raiders = 0;  // power of the teams that he can send against a castle
};

double RaidersOf(Lord& player) {
    constexpr size_t most = 3;
    ReadsFrom his(player);
    std::vector<double> teams;
    for (const Row* team : player.All("team"))
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->id())) {
            FillUp(info);  // by the day after
            teams.push_back(info.Number("fightPower"));
        }
    std::ranges::sort(teams, std::greater());
    teams.resize(most);
    return std::accumulate(teams.begin(), teams.end(), 0.0);
}

Army UsualArmy(const std::vector<Lord*>& players) {
    Army all;
    for (Lord* player : players) {
        const auto number = static_cast<double>(players.size());
        all.lord += static_cast<double>(player->Must("player").Int("level")) / number;
        all.raiders += RaidersOf(*player) / number;
        for (const Row* stack : player->All("teamsoldier")) {
            all.level += static_cast<double>(stack->Int("level"));
            all.stack += static_cast<double>(stack->Int("amount"));
            ++all.stacks;
        }
    }
    const double stacks = std::max(1.0, all.stacks);
    return {all.lord, all.level / stacks, all.stack / stacks, all.stacks, all.raiders};
}

// Of the cities that would be its fair part a country holds so much less: 0 to 1.
double Lag(World& season, int64_t country) {
    const auto countries = static_cast<double>(season.All("warcountry").size()), all = static_cast<double>(season.All("warcity").size());
    const auto own = static_cast<double>(season.All("warcity", {{"countryId", country}}).size());
    return std::clamp(1 - own * countries / std::max(1.0, all), 0.0, 1.0);
}

// Most castles can be raided by a player of usual strength, some can't.
double GuardedFor(const Lord& lord, const Army& players) {
    constexpr double shares[] = {0.55, 0.8, 1.1, 1.5, 2};
    return players.raiders * shares[static_cast<size_t>(lord.playerId() / 6) % std::size(shares)];
}

// From six tenths of a player's strength to eleven, each lord always the same; more where his country falls behind.
void KeepPace(Lord& lord, const Army& players, double lag) {
    const double share = (0.6 + 0.1 * static_cast<double>(lord.playerId() % 6)) * (1 + lag / 2);
    const auto part = [&](double of) { return static_cast<int64_t>(share * of); };
    ReadsFrom his(lord);
    Grow(lord, part(players.lord));
    RaiseTurret(lord, GuardedFor(lord, players));
    for (const Row* team : lord.All("team")) {
        if (!IsIdle(*team)) continue;
        Row& hero = lord.Must("hero", {{"dataId", team->Int("heroId")}});
        hero.Set("level", std::max(hero.Int("level"), std::min(part(players.lord), lord.Must("player").Int("level"))));
        Muster(lord, *team, part(players.level), part(players.stack));
    }
}

const Daily night{0, 0, [](Realm& realm) {
                      for (const int64_t id : Seasons(realm)) {
                          World season = SeasonOf(realm, id);
                          std::vector<Lord*> players, played;
                          for (Lord* lord : LordsOf(season)) (lord->One("played") ? played : players).push_back(lord);
                          const Army usual = UsualArmy(players);
                          if (usual.stacks > 0)
                              for (Lord* lord : played) KeepPace(*lord, usual, Lag(season, Joiner(*lord).Int("countryId")));
                      }
                  }};

// They once grew beyond any soldier's last level, and no fight with such soldiers could begin.
const OnOpening overgrown{[](Realm& realm) {
    const int64_t highest = HighestSoldierLevel();
    for (Lord* lord : realm.Lords()) {
        for (const Row* stack : lord->All("homesoldier"))
            if (const int64_t type = stack->Int("tmplId"), level = stack->Int("level"); level > highest)
                AddReserve(*lord, type, highest, TakeReserve(*lord, type, level, stack->Int("amount")));
        for (const char* tag : {"soldier", "teamsoldier", "dsArmyteamsoldier", "warcastellanteamsoldier", "warbattleteamsoldier"})
            for (Row* soldiers : lord->All(tag)) soldiers->Set("level", std::min(soldiers->Int("level"), highest));
    }
}};

}  // namespace
}  // namespace dev
