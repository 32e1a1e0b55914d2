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

// True if the player can pay for soldiers of this type. The currency `saved` is needed for something else:
// it is spent on soldiers only if no soldiers are left.
bool MayRecruit(int64_t type, int64_t saved) {
    if (!CanAfford(type)) return false;
    const CostList price = TrainingPrice(type, Soldiers().GetSoldierDataByTmplId(type)->Int("level"), 1);
    return TeamManager::AreAllTeamsEmpty() || std::ranges::find(price, saved, &Cost::param) == price.end();
}

// What helps at the barracks: to raise a soldier type's level, or to train more soldiers. If all teams are
// empty and the reserve can fill one, that comes first, and nothing is returned. With two useful soldier
// types, better soldiers help more than additional ones. New soldiers are only ordered after the current
// training has ended.
Help AtBarracks(int64_t saved) {
    if (TeamManager::AreAllTeamsEmpty() && TeamToFill()) return {};
    const int64_t raised = Teams().TypeToRaise(saved), missing = Teams().MissingType();
    if (raised && !Teams().HasTooFewTypes()) return {Help::RaiseType, raised};
    if (RunningTrainings().empty() && MayRecruit(missing, saved)) return {Help::Recruit, missing};
    return raised ? Help{Help::RaiseType, raised} : Help{};
}

// A soldier type in one of the teams that lacks soldierium for its next level. 0 if the player can't get any
// soldierium.
int64_t TypeToPromote() {
    const script::Table barracks = Soldiers().GetBarrackTmpl();
    if (!barracks || (!SpareHero() && !Tavern().CanPayCrystals())) return 0;
    for (const RecordPtr& type : AllRecords("soldier")) {
        const int64_t id = type->Int("tmplId"), level = type->Int("level");
        if (!Soldiers().SoldierIsOnTeam(id) || barracks.Int("soldierLv") <= level) continue;
        if (Soldiers().DoesNextLevelCost(type, CURRENCY_TYPE::Soldierium) && !Soldiers().CanRaiseLevel(type))
            return id;
    }
    return 0;
}

Help FirstOf(std::initializer_list<Help::Way> ways, const UpcomingFight& trial) {
    const size_t teams = std::max<size_t>(1, TeamsOfGuards(trial.place));
    for (const Help::Way way : ways)
        if (const int64_t whom = WhomToStrengthen(way, trial.saved, teams)) return {way, whom};
    return {};
}

// The Foremost() team, then all others that don't guard the castle's wall.
RecordList BestTeams(size_t most) {
    RecordList teams = Teams().GetAllTeams();
    const RecordPtr foremost = Teams().Foremost();
    std::erase_if(teams, [&](const RecordPtr& team) { return team == foremost || WallPostOf(*team); });
    if (foremost) teams.insert(teams.begin(), foremost);
    teams.resize(std::min(teams.size(), most));
    return teams;
}

// Whether this way helps the team or its hero.
bool Helps(Help::Way way, const RecordPtr& team) {
    const RecordPtr leader = GetRecord("hero", team->Int("heroId"));
    switch (way) {
        case Help::RaiseStack: return Teams().PlaceToRaise(team) || Teams().ReserveToRaise(team);
        case Help::Lead: return BetterLeader(team) != nullptr;
        case Help::Arm: return leader && CanWearMore(leader->dataId());
        default: return CanLearnFromItems(leader);
    }
}

}  // namespace

int64_t WhomToStrengthen(Help::Way way, int64_t saved, size_t teams) {
    switch (way) {
        case Help::CallBack: return IdOf(TeamToCallBack());
        case Help::Fill: return IdOf(TeamToFill());
        case Help::RaiseType:
        case Help::Recruit: {
            const Help help = AtBarracks(saved);
            return help.way == way ? help.whom : 0;
        }
        case Help::Promote: return OpenFuncs().contains(FuncDef_HeroSacrifice) ? TypeToPromote() : 0;
        case Help::RaiseStack:
        case Help::Lead:
        case Help::Arm:
        case Help::Teach:
            for (const RecordPtr& team : BestTeams(teams))
                if (Helps(way, team))
                    return way == Help::RaiseStack || way == Help::Lead ? team->dataId()
                                                                        : team->Int("heroId");
            return 0;
        default: return 0;
    }
}

Help HelpFor(const UpcomingFight& trial) {
    const bool isHard =
        trial.wasBeaten || IsHardToTake(trial.place) ||
        std::ranges::any_of(Teams().GetAllTeams(), HasFallen);  // dead in the war until they are revived
    if (isHard)
        return FirstOf({Help::Lead, Help::RaiseStack, Help::Arm, Help::Teach, Help::RaiseType, Help::Promote},
                       trial);
    return IsEasyToTake(trial.place) ? Help{} : FirstOf({Help::Arm}, trial);
}

Help HelpBeforeFight(int64_t place) {
    if (!IsHopeless(place)) return {};
    const Help help = NeedsSoldiersFor(place) ? SoldiersFor({place}) : HelpFor({place});
    return help.way == Help::Await ? Help{} : help;
}

Help SoldiersFor(const UpcomingFight& trial) {
    if (const Help atHome = FirstOf({Help::Fill, Help::RaiseStack}, trial)) return atHome;
    if (!RunningTrainings().empty()) {
        const Help meanwhile = HelpFor(trial);
        return meanwhile ? meanwhile : Help{Help::Await};
    }
    const int64_t missing = Teams().MissingType();
    return missing && !CanAfford(missing) ? Help{Help::Earn, missing} : AtBarracks(trial.saved);
}
