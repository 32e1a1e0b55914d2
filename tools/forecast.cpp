#include "config/lands.h"
#include "forecast.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <numeric>
#include <random>

#include "base/files.h"
#include "base/format.h"
#include "battle/map.h"
#include "config/lands.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace {

constexpr int64_t ownTypes[] = {1101, 1102, 1103, 1201, 1202, 1203, 1301, 1302, 1401, 1402},
                  ownHeroes[] = {311, 312, 313, 314, 321, 341, 411, 413, 421, 432, 513, 514};
constexpr int formations = 8;

class RandomSource {
  public:
    int Number(int from, int to) {
        return from + static_cast<int>(random_() % static_cast<uint32_t>(to - from + 1));
    }
    uint32_t Seed() { return static_cast<uint32_t>(random_()); }
    template <class List>
    void Shuffle(List& list) {
        std::ranges::shuffle(list, random_);
    }
    template <class List>
    auto OneOf(const List& list) {
        return list[static_cast<size_t>(Number(0, static_cast<int>(std::size(list)) - 1))];
    }

  private:
    std::mt19937 random_{1};
};

struct LandGuards {
    int64_t id;
    int level;
};

// Returns the level that a player has when they reach these guards. New players start on the first land.
// Later the player's level rises half as fast as the guards' (docs/pace.md).
int PlayerLevelFor(const LandGuards& post, RandomSource& draws) {
    constexpr int most = 60;
    return std::clamp(std::min(3 * post.level, 13 + post.level * 3 / 5) + draws.Number(-2, 2), 2, most);
}

// Returns a typical team of a player of that level. It has as many soldier types as the drill ground allows,
// one more skill for every 15 levels, and equipment of the matching grade. The best hero wears this
// equipment, the others wear the grade before.
script::Table PlayersTeam(int lord, bool isFirst, RandomSource& draws) {
    const int soldiers = lord <= 20 ? std::max(1, lord / 2) : std::min(75, 10 + (lord - 20) * 2),
              kinds = std::clamp(2 + (lord - 8) / 6, 2, 5), grade = 1 + lord / 15 - !isFirst;
    std::vector<int64_t> types(std::begin(ownTypes), std::end(ownTypes));
    draws.Shuffle(types);
    std::string stacks, skills;
    for (int i = 0; i < kinds; ++i)
        stacks += base::Format("{tmplId=%d,level=%d,star=%d,count=100},", types[static_cast<size_t>(i)],
                               soldiers, std::min(5, soldiers / 15));
    for (int i = 0; i <= std::min(3, lord / 15); ++i)
        skills += base::Format("{tmplId=%d,level=%d},", 63100 + 100 * i + draws.Number(1, 3), 1 + lord / 5);
    return CombatTeams().GetTeamInfoByTmpl(script::Evaluate(
        base::Format(
            "{hero={tmplId=%d,level=%d,star=%d,skills={%s}},exAttrs={attack=%d,defence=%d,magic=%d},soldiers={%s}}",
            draws.OneOf(ownHeroes), lord, std::min(4, lord / 12), skills,
            isFirst ? std::max(48 + lord * 2 / 5, 20 * grade) : 20 * grade, 17 * grade, 15 * grade, stacks),
        "team"));
}

void SetPower(const script::Table& own, double power) {
    const double times = power / own.Number("fightPower");
    for (const script::Entry& entry : own.Sub("soldiers").Entries())
        entry.value.AsTable().Set("count", std::max(1.0, std::round(100 * times)));
}

struct Match {
    script::Table guards, own;
    int map;
};
bool IsWon(const Match& match, const std::vector<int>& slots, uint32_t seed) {
    size_t next = 0;
    for (const script::Entry& entry : match.own.Sub("soldiers").Entries())
        entry.value.AsTable().Set("initpos", slots[next++]);
    const FieldPtr field = Battles().NewField({.map = CombatMaps().GetMapTemplate(match.map),
                                               .seed = seed,
                                               .maxTime = LogicGlobalDef.Number("Combat_RoundTime"),
                                               .attack = Battles().Read({match.own}),
                                               .defence = Battles().Read({match.guards})});
    field->FightToTheEnd();
    return field->m_nResult == battle::RESULT::WIN;
}

struct Wins {
    int matches = 0, comes = 0, best = 0;
    void Add(const Match& match, RandomSource& draws) {
        std::vector<int> slots(battle::MAP_INIT_POS.size());
        std::iota(slots.begin(), slots.end(), 1);
        ++matches;
        comes += IsWon(match, slots, draws.Seed());
        bool isWon = false;
        for (int tries = 0; tries < formations && !isWon; ++tries) {
            draws.Shuffle(slots);
            isWon = IsWon(match, slots, draws.Seed());
        }
        best += isWon;
    }
};
struct Lands {
    int first, last;
};
constexpr Lands groups[] = {{1, 1}, {2, 3}, {4, 9}, {10, 18}, {19, 26}};

std::vector<LandGuards> GuardsOfLands(Lands lands) {
    std::vector<LandGuards> posts;
    for (const std::string& file : base::TheFiles().List("config/worldmap/monster")) {
        const int64_t id = std::atoll(file.c_str()), land = id / 10000;
        if (land >= lands.first && land <= lands.last)
            posts.push_back({id, static_cast<int>(CombatTeams().GetMonsterTemplate(id).level())});
    }
    std::ranges::sort(posts, {}, &LandGuards::id);
    return posts;
}

}  // namespace

void PrintForecasts(int matchUps) {
    constexpr int lowest = 50, highest = 125, step = 5;  // own power in percent of the guards' power
    localization.sourceLanguage = "zh_cn__en";
    localization.InitLanguage();
    struct Row {
        std::string words;
        int from;
        // By the first land of the group, and whether it is the player's first team.
        std::map<std::pair<int, bool>, Wins> wins;
    };
    std::vector<Row> rows;
    for (int percent = highest; percent >= lowest; percent -= step) {
        const std::string words = ForecastFight(percent, 100).words;
        if (rows.empty() || rows.back().words != words) rows.push_back({words});
        rows.back().from = percent;
    }
    RandomSource draws;
    for (const Lands& lands : groups) {
        const std::vector<LandGuards> posts = GuardsOfLands(lands);
        for (int i = 0; i < matchUps; ++i) {
            const LandGuards post = draws.OneOf(posts);
            const config::guards row = CombatTeams().GetMonsterTemplate(post.id);
            const bool isFirst = i % 2 == 0;
            const Match match{CombatTeams().GetTeamInfoByTmpl(row.team1()),
                              PlayersTeam(PlayerLevelFor(post, draws), isFirst, draws),
                              static_cast<int>(row.fieldId())};
            auto told = rows.begin();
            for (int percent = highest; percent >= lowest; percent -= step) {
                while (percent < told->from) ++told;
                SetPower(match.own, match.guards.Number("fightPower") * percent / 100);
                told->wins[{lands.first, isFirst}].Add(match, draws);
            }
        }
    }
    std::printf(
        "Won of a hundred with his first team, and with others: as they come to stand (in the best of %d formations)\n%-20s",
        formations, "lands");
    for (const Lands& lands : groups) std::printf("| %2d to %2d            ", lands.first, lands.last);
    for (const Row& row : rows) {
        std::printf("\n%-15s %4.2f ", row.words.c_str(), row.from / 100.0);
        for (const Lands& lands : groups) {
            std::printf("|");
            for (bool isFirst : {true, false}) {
                const Wins& wins = row.wins.at({lands.first, isFirst});
                std::printf(" %3d (%3d)", 100 * wins.comes / wins.matches, 100 * wins.best / wins.matches);
            }
            std::printf(" ");
        }
    }
    std::printf("\n");
}
