#include "rules/army/teamchanges.h"

#include "record/army.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warrecords.h"
#include "rules/world/raidreport.h"

std::string WhyNotLead(const PtrTo<record::hero>& hero, int64_t place) {
    if (place < 1 || place > City().GetMaxTeam())
        return GetDesc("需要校场{1}级才可解锁该部队", City().GetTeamBuildinglv(place).value_or(0));
    for (const auto& team : AllRecords<record::team>()) {
        if (team->heroId() == hero->dataId()) return "英雄已经组成了队伍";
        const auto leader = GetRecord<record::hero>(team->heroId());
        if (leader && leader->tmplId() == hero->tmplId() && team->pos() != place)
            return "同一个模板的英雄只能有一个队伍";
    }
    const auto team = OneRecord<record::team>({.pos = place});
    if (team && !TeamState::Of(*team).IsFree()) return "队伍正在忙碌中";
    return team && IsInFuture(team->tiredTime()) ? "当前英雄疲劳中，暂时无法更换" : "";
}

PtrTo<record::hero> FindBetterLeader(const PtrTo<record::team>& team) {
    constexpr double clearly = 1.1;
    double most = clearly * Soldiers().GetTeamFightPower(team->dataId());
    PtrTo<record::hero> best;
    for (const auto& hero : AllRecords<record::hero>()) {
        if (!WhyNotLead(hero, team->pos()).empty()) continue;
        const double power = Soldiers().TeamPowerWithHero(hero, team, SoldiersPerSlot(hero));
        if (power > most) most = power, best = hero;
    }
    return best;
}

std::string WhyNotDissolve(const PtrTo<record::team>& team) {
    return IsInFuture(team->tiredTime()) ? "当前英雄疲劳中，暂时无法更解散" : "";
}

bool CanReceiveSoldiers(const PtrTo<record::team>& team) {
    const int64_t doing = TeamState::Of(*team).doing;
    if (doing == TEAM_STATUS_IDLE || doing == TEAM_STATUS_DEAD) return true;
    const auto army = WarArmyOf(*team);
    return doing == TeamState::atWar && army && army->moveEndTime() > 0;
}

// A team that is stationed in the war only has its existing stacks filled up. If it is empty, it gets new
// stacks.
Formation::Plan PlanRefill(const Formation& formation, const PtrTo<record::team>& team) {
    const TeamState state = TeamState::Of(*team);
    const bool isStationed = state.IsIdle() && state.IsAway();
    return isStationed && !formation.Of(team).empty() ? formation.PlanFillingStacks(team)
                                                      : formation.PlanFillingTeam(team);
}

PtrTo<record::team> TeamToFill() {
    Formation formation;
    formation.LoadFromRecords();
    for (const auto& team : Teams().GetAllTeams())
        if (CanReceiveSoldiers(team) && !PlanRefill(formation, team).additions.empty()) return team;
    return nullptr;
}

bool CanReviveForFree() { return PlayerRecord()->level() <= LogicGlobalDef.List("War_ProtectLevel").Int(1); }

// True if the last guards were too strong, and a team on the castle's wall has slots that are more than twice
// as large as this team's.
static bool IsWorseThanWallTeam(const PtrTo<record::team>& team) {
    return Teams().AreLastGuardsTooStrong() &&
           std::ranges::any_of(Teams().GetAllTeams(), [&team](const auto& other) {
               return WallPostOf(*other) && Teams().SlotCapacity(other) > 2 * Teams().SlotCapacity(team);
           });
}

PtrTo<record::team> TeamToCallBack() {
    PtrTo<record::team> first;
    for (const auto& team : Teams().GetAllTeams()) {
        const auto army = WarArmyOf(*team);
        const int64_t left = army ? 60 * PeriodsUntil(army->deadTime(), 60) : 0;
        const bool isPosted = WallPostOf(*team) != nullptr;
        const bool canFight = !isPosted && left <= 0 && Soldiers().GetTeamFightPower(team->dataId()) > 0;
        if (canFight && !IsWorseThanWallTeam(team)) return nullptr;
        const bool isFree =
            isPosted || (left > 0 && (CanReviveForFree() || Teams().GetReliveCost(left) == 0));
        if (isFree && !first) first = team;
    }
    return first;
}
