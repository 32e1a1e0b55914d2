#include "rules/tasks/strengthening.h"

#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heroraising.h"
#include "rules/tasks/openfuncs.h"
#include "rules/war/warrecords.h"
#include "rules/world/guards.h"
#include "rules/world/raidreport.h"

namespace {

int64_t IdOf(const RecordPtr& record) { return record ? record->dataId() : 0; }

bool CanAfford(int64_t type) {
    const RecordPtr soldiers = Soldiers().GetSoldierDataByTmplId(type);
    return soldiers && SoldiersToAfford(type, soldiers->Int("level")) > 0;
}

// Coin or food that he needs for something else goes to soldiers only when nobody is left.
bool MayRecruit(int64_t type, int64_t saved) {
    if (!CanAfford(type)) return false;
    const CostList price = TrainingPrice(type, Soldiers().GetSoldierDataByTmplId(type)->Int("level"), 1);
    return TeamManager::IsNobodyLeft() || std::ranges::find(price, saved, &Cost::param) == price.end();
}

// Whoever has come fills an empty team before anything else. Who has two kinds of soldiers needs better ones rather than more, and one order
// follows the other.
Help AtBarracks(int64_t saved) {
    if (TeamManager::IsNobodyLeft() && TeamToFill()) return {};
    const int64_t raised = Teams().TypeToRaise(saved), missing = Teams().MissingType();
    if (raised && !Teams().IsOneSided()) return {Help::Raise, raised};
    if (RunningTrainings().empty() && MayRecruit(missing, saved)) return {Help::Recruit, missing};
    return raised ? Help{Help::Raise, raised} : Help{};
}

// Of those who march; none while nobody brings soldierium.
int64_t TypeToPromote() {
    const script::Table barracks = Soldiers().GetBarrackTmpl();
    if (!barracks || (!SpareHero() && !Tavern().CanPayCrystals())) return 0;
    for (const RecordPtr& type : AllRecords("soldier")) {
        const int64_t id = type->Int("tmplId"), level = type->Int("level");
        if (!Soldiers().SoldierIsOnTeam(id) || barracks.Int("soldierLv") <= level) continue;
        if (Soldiers().LevelTakes(type, CURRENCY_TYPE::Soldierium) && !Soldiers().CanRaiseLevel(type))
            return id;
    }
    return 0;
}

Help FirstOf(std::initializer_list<Help::Way> ways, const Trial& trial) {
    const size_t teams = std::max<size_t>(1, TeamsOfGuards(trial.place));
    for (const Help::Way way : ways)
        if (const int64_t whom = WhomHelps(way, trial.saved, teams)) return {way, whom};
    return {};
}

RecordList BestTeams(size_t most) {  // none that guards his wall, unless all do
    RecordList teams = Teams().GetAllTeams();
    const RecordPtr foremost = Teams().Foremost();
    std::erase_if(teams, [&](const RecordPtr& team) { return team == foremost || PostOf(*team); });
    if (foremost) teams.insert(teams.begin(), foremost);
    teams.resize(std::min(teams.size(), most));
    return teams;
}

// A team, or who leads it.
bool Helps(Help::Way way, const RecordPtr& team) {
    const RecordPtr leader = GetRecord("hero", team->Int("heroId"));
    switch (way) {
        case Help::Rise: return Teams().OutgrownPlace(team) || Teams().OutgrownReserve(team);
        case Help::Lead: return BetterLeader(team) != nullptr;
        case Help::Arm: return leader && CanWearMore(leader->dataId());
        default: return IsPupil(leader);
    }
}

}  // namespace

int64_t WhomHelps(Help::Way way, int64_t saved, size_t teams) {
    switch (way) {
        case Help::CallBack: return IdOf(TeamToCallBack());
        case Help::Fill: return IdOf(TeamToFill());
        case Help::Raise:
        case Help::Recruit: {
            const Help help = AtBarracks(saved);
            return help.way == way ? help.whom : 0;
        }
        case Help::Promote: return OpenFuncs().contains(FuncDef_HeroSacrifice) ? TypeToPromote() : 0;
        case Help::Rise:
        case Help::Lead:
        case Help::Arm:
        case Help::Teach:
            for (const RecordPtr& team : BestTeams(teams))
                if (Helps(way, team))
                    return way == Help::Rise || way == Help::Lead ? team->dataId() : team->Int("heroId");
            return 0;
        default: return 0;
    }
}

Help HelpFor(const Trial& trial) {
    const bool isHard =
        trial.wasBeaten || IsHardToTake(trial.place) ||
        std::ranges::any_of(Teams().GetAllTeams(), HasFallen);  // in the war, until they live again
    if (isHard)
        return FirstOf({Help::Lead, Help::Rise, Help::Arm, Help::Teach, Help::Raise, Help::Promote}, trial);
    return IsEasyToTake(trial.place) ? Help{} : FirstOf({Help::Arm}, trial);
}

Help HelpBefore(int64_t place) {
    if (!IsHopeless(place)) return {};
    const Help help = NeedsSoldiersFor(place) ? SoldiersFor({place}) : HelpFor({place});
    return help.way == Help::Await ? Help{} : help;
}

Help SoldiersFor(const Trial& trial) {
    if (const Help atHome = FirstOf({Help::Fill, Help::Rise}, trial)) return atHome;
    if (!RunningTrainings().empty()) {
        const Help meanwhile = HelpFor(trial);
        return meanwhile ? meanwhile : Help{Help::Await};
    }
    const int64_t missing = Teams().MissingType();
    return missing && !CanAfford(missing) ? Help{Help::Earn, missing} : AtBarracks(trial.saved);
}
