// bench_formations: what the first fights on the lands cost a new lord, in percent of his soldiers: as his team comes to stand, with the best
// formation and with the worst.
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

// In the order in which he meets them, with the footmen, and as many archers, that he has by then. The last ones wait for the leader whom
// the tavern gives him, and for trained soldiers.
struct Meeting {
    int64_t monster;
    int soldiers, heroLevel;
};
constexpr Meeting meetings[] = {{11001, 80, 1},  {11002, 85, 2},  {11003, 90, 2},  {12021, 105, 3},
                                {12061, 105, 3}, {12022, 120, 3}, {11004, 130, 3}, {11005, 130, 3},
                                {12023, 230, 5}, {11006, 230, 5}, {12062, 230, 6}};

double Loss(const Meeting& meeting, int footmen, int archers, int fights) {
    const script::Table row = CombatTeams().GetMonsterTemplate(meeting.monster);
    const bool isLate = meeting.soldiers > 200;
    const int trained = isLate ? 3 : 1;
    const std::string team = base::Format(
        "{hero={tmplId=%d,level=%d},soldiers={{tmplId=1101,level=%d,count=%d,initpos=%d},{tmplId=1102,level=%d,count=%d,initpos=%d}}}",
        isLate ? 514 : 311, meeting.heroLevel, trained, meeting.soldiers, footmen, trained, meeting.soldiers,
        archers);
    double left = 0;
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
    }
    return 100 - 100 * left / (2 * meeting.soldiers * fights);
}

}  // namespace

int main() {
    base::SetPrintFunc([](const std::string&) {});
    const int slots = static_cast<int>(battle::MAP_INIT_POS.size());
    std::printf("guards  soldiers | as they come  best (footmen, archers)  worst\n");
    for (const Meeting& meeting : meetings) {
        struct Tried {
            double loss;
            int footmen, archers;
            auto operator<=>(const Tried&) const = default;
        };
        std::vector<Tried> tried;
        for (int footmen = 1; footmen <= slots; ++footmen)
            for (int archers = 1; archers <= slots; ++archers)
                if (footmen != archers)
                    tried.push_back({Loss(meeting, footmen, archers, 3), footmen, archers});
        std::ranges::sort(tried);
        constexpr int sure = 20;
        const auto again = [&](const Tried& one) { return Loss(meeting, one.footmen, one.archers, sure); };
        std::printf("%6d  %3d + %3d | %9.0f %%  %5.0f %% (%d, %d)  %13.0f %%\n",
                    static_cast<int>(meeting.monster), meeting.soldiers, meeting.soldiers,
                    Loss(meeting, 1, 2, sure), again(tried.front()), tried.front().footmen,
                    tried.front().archers, again(tried.back()));
        std::fflush(stdout);
    }
}
