#include "soldierpairs.h"

#include <cmath>
#include <cstdio>

#include "battle/fight.h"
#include "battle/teamtemplate.h"
#include "script/script.h"

using namespace battle;

namespace {

struct Case {
    int level, star, stacks;
};
constexpr Case cases[] = {{3, 0, 1}, {3, 0, 3}, {12, 1, 3}, {25, 2, 3}, {25, 3, 5}, {45, 4, 5}, {60, 5, 5}, {60, 5, 2}};

std::vector<int> TrainedTypes(ConfigTables& tables) {
    std::vector<int> ids;
    for (int id = 1100; id < 1600; ++id)
        if (tables.GetSoldierTemplate(id)) ids.push_back(id);
    return ids;
}

double Price(int id, ConfigTables& tables) {
    const script::Table costs = tables.GetSoldierTemplate(id).Sub("buildCost");
    return costs.Sub(costs.Length()).Sub(1).Number("value");  // the dearest level rounds least
}

TeamInfoPtr Team(int id, const Case& fight, ConfigTables& tables) {
    constexpr double common = 120;
    constexpr int cheapest = 1101;
    const int count = static_cast<int>(std::lround(common * Price(cheapest, tables) / Price(id, tables)));
    std::string stacks;
    for (int place = 1; place <= fight.stacks; ++place)
        stacks += base::Format("{tmplId=%d,level=%d,star=%d,count=%d,initpos=%d},", id, fight.level, fight.star, count, place);
    const std::string text = base::Format("{name='',hero={tmplId=111,star=0,level=%d,skills={}},soldiers={%s}}", fight.level, stacks);
    return DescribedTeam(script::Evaluate(text, "team").AsTable(), tables);
}

class Score {
  public:
    void Add(bool won) {
        won_ += won;
        ++all_;
    }
    double Percent() const { return 100 * won_ / std::max(1.0, all_); }

  private:
    double won_ = 0, all_ = 0;
};

}  // namespace

void FightAllPairs(int fightsEach) {
    ConfigTables tables;
    const std::vector<int> ids = TrainedTypes(tables);
    std::vector<std::vector<Score>> byCase(ids.size(), std::vector<Score>(std::size(cases)));
    std::vector<Score> all(ids.size()), like(ids.size());
    Score attackers, attackersOfLike;
    for (size_t number = 0; number < std::size(cases); ++number) {
        std::vector<TeamInfoPtr> teams;
        for (int id : ids) teams.push_back(Team(id, cases[number], tables));
        for (size_t a = 0; a < ids.size(); ++a)
            for (size_t b = 0; b < ids.size(); ++b)
                for (int i = 0; i < fightsEach * (a == b ? 20 : 1); ++i) {
                    const FightSetup setup{.map = 1, .seed = static_cast<uint32_t>(i + 1) * 2654435761u, .attack = {teams[a]}, .defence = {teams[b]}};
                    const bool won = RunFight(setup, tables, false).result == RESULT::WIN;
                    if (a == b) {
                        like[a].Add(won);
                        attackersOfLike.Add(won);
                        continue;
                    }
                    attackers.Add(won);
                    for (const auto& [type, wins] : {std::pair(a, won), std::pair(b, !won)}) {
                        all[type].Add(wins);
                        byCase[type][number].Add(wins);
                    }
                }
    }
    std::puts("type  won | by case             | attacker against his like");
    for (size_t a = 0; a < ids.size(); ++a) {
        std::printf("%d %3.0f%% |", ids[a], all[a].Percent());
        for (const Score& score : byCase[a]) std::printf("%4.0f", score.Percent());
        std::printf(" | %3.0f%%\n", like[a].Percent());
    }
    std::printf("attackers win %.0f%%, %.0f%% against their like\n", attackers.Percent(), attackersOfLike.Percent());
}
