#include "forecast.h"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <random>

#include "base/files.h"
#include "base/format.h"
#include "battle/map.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace {

constexpr int64_t ownTypes[] = {1101, 1102, 1103, 1201, 1202, 1203, 1301, 1302, 1401, 1402},
                  ownHeroes[] = {311, 312, 313, 314, 321, 341, 411, 413, 421, 432, 513, 514};
constexpr int formations = 8, sword = 48;  // the first day's gift: its attack, and two more with each five levels

class Draws {
  public:
    int Number(int from, int to) { return from + static_cast<int>(random_() % static_cast<uint32_t>(to - from + 1)); }
    uint32_t Seed() { return static_cast<uint32_t>(random_()); }
    template <class List>
    void Shuffle(List& list) {
        std::ranges::shuffle(list, random_);
    }

  private:
    std::mt19937 random_{1};
};

struct Match {
    script::Table guards, own;
    int map;
};

// Of as many types as the guards, and trained like them.
Match NewMatch(Draws& draws, const std::vector<int64_t>& posts) {
    const script::Table post = CombatTeams().GetMonsterTemplate(posts[static_cast<size_t>(draws.Number(0, static_cast<int>(posts.size()) - 1))]);
    const script::Table guards = CombatTeams().GetTeamInfoByTmpl(post.Int("team1")), stacks = guards.Sub("soldiers");
    const int level = static_cast<int>(stacks.Sub(1).Sub("info").Int("level"));
    std::vector<int64_t> types(std::begin(ownTypes), std::end(ownTypes));
    draws.Shuffle(types);
    std::string soldiers;
    for (int i = 0; i < std::clamp(stacks.Length(), 2, 5); ++i)
        soldiers += base::Format("{tmplId=%d,level=%d,star=%d,count=100},", types[static_cast<size_t>(i)], level, std::min(5, level / 12));
    const std::string skill = level < 4 ? "" : base::Format("{tmplId=%d,level=%d}", 63100 + draws.Number(1, 3), 1 + level / 5);
    const std::string text = base::Format("{hero={tmplId=%d,level=%d,star=%d,skills={%s}},exAttrs={attack=%d},soldiers={%s}}",
                                          ownHeroes[static_cast<size_t>(draws.Number(0, std::size(ownHeroes) - 1))],
                                          guards.Sub("heroInfo").Int("level"), std::min(4, level / 12), skill, sword + level * 2 / 5, soldiers);
    return {guards, CombatTeams().GetTeamInfoByTmpl(script::Evaluate(text, "team")), static_cast<int>(post.Int("fieldId"))};
}

void SetPower(const script::Table& own, double power) {
    const double times = power / own.Number("fightPower");
    for (const script::Entry& entry : own.Sub("soldiers").Entries()) entry.value.AsTable().Set("count", std::max(1.0, std::round(100 * times)));
}

bool IsWon(const Match& match, Draws& draws) {
    std::vector<int> slots(battle::MAP_INIT_POS.size());
    std::iota(slots.begin(), slots.end(), 1);
    draws.Shuffle(slots);
    for (const script::Entry& entry : match.own.Sub("soldiers").Entries()) {
        entry.value.AsTable().Set("initpos", slots.back());
        slots.pop_back();
    }
    const FieldPtr field = Battles().NewField(false, false);
    field->m_fMaxTime = LogicGlobalDef.Number("Combat_RoundTime");
    Battles().SetMap(*field, match.map);
    field->SetDefArmy(Battles().NewArmy({match.guards}, *field));
    field->SetAtkArmy(Battles().NewArmy({match.own}, *field));
    field->SetRandomSeed(draws.Seed());
    while (!field->m_bBattleEnd) {
        field->PrepareCombat();
        field->StartCombat(false);
    }
    return field->m_nResult == battle::RESULT::WIN;
}

}  // namespace

void PrintForecasts(int matchUps) {
    std::vector<int64_t> posts;
    for (const std::string& file : base::TheFiles().List("config/worldmap/monster"))
        if (const int64_t id = std::atoll(file.c_str()); id > 0) posts.push_back(id);
    std::ranges::sort(posts);
    Draws draws;
    std::vector<Match> matches;
    for (int i = 0; i < matchUps; ++i) matches.push_back(NewMatch(draws, posts));
    std::printf("own power in percent of theirs: won of a hundred in whatever formation, and in the best of %d\n", formations);
    for (int percent = 40; percent <= 240; percent += 10) {
        int won = 0, best = 0;
        for (const Match& match : matches) {
            SetPower(match.own, match.guards.Number("fightPower") * percent / 100);
            int wins = 0;
            for (int i = 0; i < formations; ++i) wins += IsWon(match, draws);
            won += wins;
            best += wins > 0;
        }
        std::printf("%3d: %3d %3d\n", percent, won * 100 / (formations * static_cast<int>(matches.size())),
                    best * 100 / static_cast<int>(matches.size()));
        std::fflush(stdout);
    }
}
