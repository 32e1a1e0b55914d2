// bench_formations: what the first fights on the lands cost a new lord, in percent of his soldiers, and how many of a hundred he loses: as his
// team comes to stand, with footmen and archers in each other's places, with the best formation and with the worst.
#include <algorithm>
#include <cstdio>

#include "base/format.h"
#include "base/log.h"
#include "battle/map.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace {

// In the order in which they stand on his way, with what he has by then, as played: so many footmen and as many archers, their levels, and his hero.
struct Meeting {
    int64_t monster;
    int soldiers, footmen, archers, hero, heroLevel;
};
constexpr Meeting meetings[] = {
    {11001, 80, 1, 1, 311, 1},  {11002, 85, 1, 1, 311, 1},  {11003, 90, 1, 1, 311, 2},
    {12021, 105, 1, 1, 311, 4}, {12061, 105, 1, 1, 311, 4}, {12022, 120, 1, 1, 311, 4},
    {11004, 130, 1, 1, 311, 4}, {11005, 135, 1, 4, 311, 6}, {12023, 170, 4, 4, 311, 8},
    {11006, 230, 4, 4, 514, 6}, {12062, 230, 4, 4, 514, 6}};

struct Cost {
    double loss = 0, defeats = 0;  // percent
    auto operator<=>(const Cost&) const = default;
};

Cost CostOf(const Meeting& meeting, int footmen, int archers, int fights) {
    const script::Table row = CombatTeams().GetMonsterTemplate(meeting.monster);
    const std::string team = base::Format(
        "{hero={tmplId=%d,level=%d},soldiers={{tmplId=1101,level=%d,count=%d,initpos=%d},{tmplId=1102,level=%d,count=%d,initpos=%d}}}",
        meeting.hero, meeting.heroLevel, meeting.footmen, meeting.soldiers, footmen, meeting.archers,
        meeting.soldiers, archers);
    double left = 0;
    int defeats = 0;
    for (int seed = 1; seed <= fights; ++seed) {
        const FieldPtr field = Battles().NewField(false, false);
        field->m_fMaxTime = LogicGlobalDef.Number("Combat_RoundTime");
        Battles().SetMap(*field, static_cast<int>(row.Int("fieldId")));
        field->SetDefArmy(Battles().NewArmy({CombatTeams().GetTeamInfoByTmpl(row.Int("team1"))}, *field));
        field->SetAtkArmy(
            Battles().NewArmy({CombatTeams().GetTeamInfoByTmpl(script::Evaluate(team, "team"))}, *field));
        field->SetRandomSeed(static_cast<uint32_t>(seed));
        while (!field->m_bBattleEnd) {
            field->PrepareCombat();
            field->StartCombat(false);
        }
        for (const battle::SoldierPtr& stack : field->m_tAtkArmy->m_tTeamList.front()->m_tSoldiers)
            left += stack->count;
        defeats += field->m_nResult != battle::RESULT::WIN;
    }
    return {100 - 100 * left / (2 * meeting.soldiers * fights), 100.0 * defeats / fights};
}

}  // namespace

int main(int count, char** arguments) {  // the numbers of some guards only
    base::SetPrintFunc([](const std::string&) {});
    const int slots = static_cast<int>(battle::MAP_INIT_POS.size());
    std::printf("guards  soldiers |  as they come       swapped          best (footmen, archers)  worst\n");
    for (const Meeting& meeting : meetings) {
        const auto isNamed = [&](const char* name) { return std::atoll(name) == meeting.monster; };
        if (count > 1 && std::none_of(arguments + 1, arguments + count, isNamed)) continue;
        struct Tried {
            Cost cost;
            int footmen, archers;
            auto operator<=>(const Tried&) const = default;
        };
        std::vector<Tried> tried;
        for (int footmen = 1; footmen <= slots; ++footmen)
            for (int archers = 1; archers <= slots; ++archers)
                if (footmen != archers)
                    tried.push_back({CostOf(meeting, footmen, archers, 3), footmen, archers});
        std::ranges::sort(tried);
        std::printf("%6d  %3d + %3d |", static_cast<int>(meeting.monster), meeting.soldiers,
                    meeting.soldiers);
        for (const auto& [footmen, archers] : {std::pair{1, 2},
                                               {2, 1},
                                               {tried.front().footmen, tried.front().archers},
                                               {tried.back().footmen, tried.back().archers}}) {
            constexpr int sure = 50;
            const Cost cost = CostOf(meeting, footmen, archers, sure);
            std::printf("%4.0f %% lost %3.0f (%2d, %2d)", cost.loss, cost.defeats, footmen, archers);
        }
        std::printf("\n");
        std::fflush(stdout);
    }
}
