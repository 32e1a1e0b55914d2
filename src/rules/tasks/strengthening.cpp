#include "rules/tasks/strengthening.h"

#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/city/citywork.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heroraising.h"
#include "rules/war/warrecords.h"
#include "rules/world/guards.h"

namespace {

int64_t IdOf(const RecordPtr& record) { return record ? record->dataId() : 0; }

bool CanAfford(int64_t type) {
    const RecordPtr soldiers = Soldiers().GetSoldierDataByTmplId(type);
    return soldiers && SoldiersToAfford(type, soldiers->Int("level")) > 0;
}

// Whoever has come fills an empty team before anything else. Who has two kinds of soldiers needs better ones rather than more, and one order
// follows the other.
Help AtBarracks(int64_t saved) {
    if (TeamManager::IsNobodyLeft() && TeamToFill()) return {};
    const int64_t raised = Teams().TypeToRaise(saved), missing = Teams().MissingType();
    if (raised && !Teams().IsOneSided()) return {Help::Raise, raised};
    if (RunningTrainings().empty() && CanAfford(missing)) return {Help::Recruit, missing};
    return raised ? Help{Help::Raise, raised} : Help{};
}

Help FirstOf(std::initializer_list<Help::Way> ways, int64_t saved) {
    for (const Help::Way way : ways)
        if (const int64_t whom = WhomHelps(way, saved)) return {way, whom};
    return {};
}

}  // namespace

int64_t WhomHelps(Help::Way way, int64_t saved) {
    const RecordPtr team = Teams().Foremost(), hero = team ? GetRecord("hero", team->Int("heroId")) : nullptr;
    const auto ifHelped = [](const RecordPtr& record, bool isHelped) { return isHelped ? IdOf(record) : 0; };
    switch (way) {
        case Help::CallBack: return IdOf(TeamToCallBack());
        case Help::Fill: return IdOf(TeamToFill());
        case Help::Rise: return ifHelped(team, team && Teams().OutgrownPlace(team));
        case Help::Lead: return ifHelped(team, team && BetterLeader(team));
        case Help::Arm: return ifHelped(hero, hero && CanWearMore(hero->dataId()));
        case Help::Teach: return ifHelped(hero, IsPupil(hero));
        case Help::Raise:
        case Help::Recruit: {
            const Help help = AtBarracks(saved);
            return help.way == way ? help.whom : 0;
        }
        default: return 0;
    }
}

Help HelpFor(const Trial& trial) {
    const bool isHard =
        trial.wasBeaten || IsHardToTake(trial.place) ||
        std::ranges::any_of(Teams().GetAllTeams(), HasFallen);  // in the war, until they live again
    if (isHard) return FirstOf({Help::Lead, Help::Rise, Help::Arm, Help::Teach, Help::Raise}, trial.saved);
    return IsEasyToTake(trial.place) ? Help{} : FirstOf({Help::Arm}, trial.saved);
}

Help HelpBefore(int64_t place) {
    if (!IsHopeless(place)) return {};
    const Help help = NeedsSoldiersFor(place) ? SoldiersFor({place}) : HelpFor({place});
    return help.way == Help::Await ? Help{} : help;
}

Help SoldiersFor(const Trial& trial) {
    if (const Help atHome = FirstOf({Help::Fill, Help::Rise}, trial.saved)) return atHome;
    if (!RunningTrainings().empty()) {
        const Help meanwhile = HelpFor(trial);
        return meanwhile ? meanwhile : Help{Help::Await};
    }
    const int64_t missing = Teams().MissingType();
    return missing && !CanAfford(missing) ? Help{Help::Earn, missing} : AtBarracks(trial.saved);
}
