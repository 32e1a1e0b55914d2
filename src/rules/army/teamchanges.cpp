#include "rules/army/teamchanges.h"

#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warrecords.h"
#include "rules/world/raidreport.h"

std::string WhyNotLead(const RecordPtr& hero, int64_t place) {
    if (place < 1 || place > City().GetMaxTeam())
        return GetDesc("需要校场{1}级才可解锁该部队", City().GetTeamBuildinglv(place).value_or(0));
    for (const RecordPtr& team : AllRecords("team")) {
        if (team->Int("heroId") == hero->dataId()) return "英雄已经组成了队伍";
        const RecordPtr leader = GetRecord("hero", team->Int("heroId"));
        if (leader && leader->Int("tmplId") == hero->Int("tmplId") && team->Int("pos") != place)
            return "同一个模板的英雄只能有一个队伍";
    }
    const RecordPtr team = OneRecord("team", {{"pos", place}});
    if (team && !TeamState::Of(*team).IsFree()) return "队伍正在忙碌中";
    return team && team->Int("tiredTime") > ServerTime() ? "当前英雄疲劳中，暂时无法更换" : "";
}

RecordPtr BetterLeader(const RecordPtr& team) {
    constexpr double clearly = 1.1;
    double most = clearly * Soldiers().GetTeamFightPower(team->dataId());
    RecordPtr best;
    for (const RecordPtr& hero : AllRecords("hero")) {
        if (!WhyNotLead(hero, team->Int("pos")).empty()) continue;
        const double power = Soldiers().TeamPowerWithHero(hero, team, SoldiersPerSlot(hero));
        if (power > most) most = power, best = hero;
    }
    return best;
}

std::string WhyNotDissolve(const RecordPtr& team) {
    return team->Int("tiredTime") > ServerTime() ? "当前英雄疲劳中，暂时无法更解散" : "";
}

bool TakesSoldiers(const RecordPtr& team) {
    const int64_t doing = TeamState::Of(*team).doing;
    if (doing == TEAM_STATUS_IDLE || doing == TEAM_STATUS_DEAD) return true;
    const RecordPtr army = WarArmyOf(*team);
    return doing == TeamState::atWar && army && army->Int("moveEndTime") > 0;
}

// A team that is stationed in the war only gets more soldiers of its current types, unless it is empty.
Formation::Plan PlanRefill(const Formation& formation, const RecordPtr& team) {
    const TeamState state = TeamState::Of(*team);
    const bool isStationed = state.IsIdle() && state.IsAway();
    return isStationed && !formation.Of(team).empty() ? formation.PlanTopUp(team) : formation.PlanFill(team);
}

RecordPtr TeamToFill() {
    Formation formation;
    formation.Reset();
    for (const RecordPtr& team : Teams().GetAllTeams())
        if (TakesSoldiers(team) && !PlanRefill(formation, team).additions.empty()) return team;
    return nullptr;
}

bool CanReviveForFree() {
    return NeedPlayer()->Int("level") <= LogicGlobalDef.List("War_ProtectLevel").Int(1);
}

// True if stronger guards are ahead and a team on the castle's wall has slots more than twice as large.
static bool IsOutshone(const RecordPtr& team) {
    return Teams().AreLastGuardsTooStrong() &&
           std::ranges::any_of(Teams().GetAllTeams(), [&team](const RecordPtr& other) {
               return WallPostOf(*other) && Teams().SlotSize(other) > 2 * Teams().SlotSize(team);
           });
}

RecordPtr TeamToCallBack() {
    RecordPtr first;
    for (const RecordPtr& team : Teams().GetAllTeams()) {
        const RecordPtr army = WarArmyOf(*team);
        const int64_t left = army ? army->Int("deadTime") - ServerTime() : 0;
        const bool isPosted = WallPostOf(*team) != nullptr;
        const bool canFight = !isPosted && left <= 0 && Soldiers().GetTeamFightPower(team->dataId()) > 0;
        if (canFight && !IsOutshone(team)) return nullptr;
        const bool isFree =
            isPosted || (left > 0 && (CanReviveForFree() || Teams().GetReliveCost(left) == 0));
        if (isFree && !first) first = team;
    }
    return first;
}
