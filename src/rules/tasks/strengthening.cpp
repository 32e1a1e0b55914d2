#include "rules/tasks/strengthening.h"

#include "record/army.h"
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

int64_t IdOf(const PtrTo<record::team>& record) { return record ? record->dataId() : 0; }

bool CanAffordSoldiers(int64_t type) {
    const auto soldiers = Soldiers().GetSoldierDataByTmplId(type);
    return soldiers && AffordableSoldierCount(type, soldiers->level()) > 0;
}

// True if the player can pay for soldiers of this type. `reservedCurrency` is needed for something else: it
// is spent on soldiers only if no soldiers are left.
bool MayRecruit(int64_t type, int64_t reservedCurrency) {
    if (!CanAffordSoldiers(type)) return false;
    const CostList price = TrainingPrice(type, Soldiers().GetSoldierDataByTmplId(type)->level(), 1);
    return TeamManager::AreAllTeamsEmpty() ||
           std::ranges::find(price, reservedCurrency, &Cost::param) == price.end();
}

// Returns what the player should do at the barracks: raise a soldier type's level, or train more soldiers.
// - Returns nothing if all teams are empty and the reserve can fill one, since filling it comes first.
// - With two useful soldier types, better soldiers help more than additional ones.
// - New soldiers are only ordered after the current training has ended.
Improvement BarracksImprovement(int64_t reservedCurrency) {
    if (TeamManager::AreAllTeamsEmpty() && TeamToFill()) return {};
    const int64_t raised = Teams().SoldierTypeToRaise(reservedCurrency),
                  missing = Teams().MissingSoldierType();
    if (raised && !Teams().HasTooFewSoldierTypes()) return {Improvement::RaiseType, raised};
    if (RunningTrainings().empty() && MayRecruit(missing, reservedCurrency))
        return {Improvement::Recruit, missing};
    return raised ? Improvement{Improvement::RaiseType, raised} : Improvement{};
}

// A soldier type in one of the teams that lacks soldierium for its next level. 0 if the player can't get any
// soldierium.
int64_t SoldierTypeToPromote() {
    const auto barracks = Soldiers().GetBarrackTmpl();
    if (!barracks || (!FindSpareHero() && !Tavern().CanAffordCrystalDraw())) return 0;
    for (const auto& type : AllRecords<record::soldier>()) {
        const int64_t id = type->tmplId(), level = type->level();
        if (!Soldiers().SoldierIsOnTeam(id) || barracks.soldierLv() <= level) continue;
        if (Soldiers().DoesNextLevelCost(type, CURRENCY_TYPE::Soldierium) && !Soldiers().CanRaiseLevel(type))
            return id;
    }
    return 0;
}

Improvement FirstPossibleImprovement(std::initializer_list<Improvement::Way> ways,
                                     const UpcomingFight& fight) {
    const size_t teams = std::max<size_t>(1, GuardTeamCount(fight.place));
    for (const Improvement::Way way : ways)
        if (const int64_t targetId = FindImprovementTarget(way, fight.reservedCurrency, teams))
            return {way, targetId};
    return {};
}

// The MainTeam(), then all others that don't guard the castle's wall.
PtrsTo<record::team> BestTeams(size_t most) {
    PtrsTo<record::team> teams = Teams().GetAllTeams();
    const auto mainTeam = Teams().MainTeam();
    std::erase_if(teams, [&](const auto& team) { return team == mainTeam || WallPostOf(*team); });
    if (mainTeam) teams.insert(teams.begin(), mainTeam);
    teams.resize(std::min(teams.size(), most));
    return teams;
}

// True if the team or its hero can be strengthened in this way now.
bool CanImprove(Improvement::Way way, const PtrTo<record::team>& team) {
    const auto leader = GetRecord<record::hero>(team->heroId());
    switch (way) {
        case Improvement::RaiseStack:
            return Teams().PlaceWithVeteransToRaise(team) || Teams().ReserveVeteransToRaise(team);
        case Improvement::ReplaceHero: return FindBetterLeader(team) != nullptr;
        case Improvement::EquipHero: return leader && CanWearMoreEquipment(leader->dataId());
        default: return CanLearnFromItems(leader);
    }
}

}  // namespace

int64_t FindImprovementTarget(Improvement::Way way, int64_t reservedCurrency, size_t teams) {
    switch (way) {
        case Improvement::CallBack: return IdOf(TeamToCallBack());
        case Improvement::FillTeam: return IdOf(TeamToFill());
        case Improvement::RaiseType:
        case Improvement::Recruit: {
            const Improvement improvement = BarracksImprovement(reservedCurrency);
            return improvement.way == way ? improvement.targetId : 0;
        }
        case Improvement::Promote:
            return IdsOfOpenFuncs().contains(FuncDef_HeroSacrifice) ? SoldierTypeToPromote() : 0;
        case Improvement::RaiseStack:
        case Improvement::ReplaceHero:
        case Improvement::EquipHero:
        case Improvement::TeachHero:
            for (const auto& team : BestTeams(teams))
                if (CanImprove(way, team))
                    return way == Improvement::RaiseStack || way == Improvement::ReplaceHero ? team->dataId()
                                                                                             : team->heroId();
            return 0;
        default: return 0;
    }
}

Improvement ImprovementFor(const UpcomingFight& fight) {
    const bool isHard =
        fight.wasBeaten || IsHardToTake(fight.place) ||
        std::ranges::any_of(Teams().GetAllTeams(), [](const auto& team) { return IsDeadInWar(*team); });
    if (isHard)
        return FirstPossibleImprovement(
            {Improvement::ReplaceHero, Improvement::RaiseStack, Improvement::EquipHero,
             Improvement::TeachHero, Improvement::RaiseType, Improvement::Promote},
            fight);
    return IsEasyToTake(fight.place) ? Improvement{}
                                     : FirstPossibleImprovement({Improvement::EquipHero}, fight);
}

Improvement ImprovementBeforeFight(int64_t place) {
    if (!IsHopeless(place)) return {};
    const Improvement improvement =
        NeedsSoldiersFor(place) ? WayToGetSoldiers({place}) : ImprovementFor({place});
    return improvement.way == Improvement::AwaitTraining ? Improvement{} : improvement;
}

Improvement WayToGetSoldiers(const UpcomingFight& fight) {
    if (const Improvement atHome =
            FirstPossibleImprovement({Improvement::FillTeam, Improvement::RaiseStack}, fight))
        return atHome;
    if (!RunningTrainings().empty()) {
        const Improvement meanwhile = ImprovementFor(fight);
        return meanwhile ? meanwhile : Improvement{Improvement::AwaitTraining};
    }
    const int64_t missing = Teams().MissingSoldierType();
    return missing && !CanAffordSoldiers(missing) ? Improvement{Improvement::EarnCurrency, missing}
                                                  : BarracksImprovement(fight.reservedCurrency);
}
