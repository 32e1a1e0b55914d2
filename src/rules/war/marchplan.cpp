#include "rules/war/marchplan.h"

#include "record/army.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/army/tiredness.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marches.h"
#include "rules/war/officemgr.h"
#include "rules/war/warrecords.h"
#include "rules/world/raidreport.h"

namespace {

int64_t MarchDuration(size_t roads) {
    return static_cast<int64_t>(roads) * LogicGlobalDef.Int("War_ArmyMoveTime");
}

// Returns why the team can't leave its current place, whatever the target is. Null if it can.
const char* WhyNotLeave(const record::team& team, const PtrTo<record::wararmy>& army) {
    const auto season = War().Season();
    if (season && season->seasonTime() < season->startTime()) return "休赛期";
    const TeamState state = TeamState::Of(team);
    if (state.IsAway() && army && IsInFuture(army->deadTime())) return "队伍复活中";
    const bool marches = army && army->pathKey() != 0;
    if (!state.IsIdle() && state != TeamState(TEAM_STATUS_WAR) && !marches) {
        if (state.doing != TEAM_STATUS_RAID) return "队伍忙碌中";
        return WallPostOf(team) ? "城堡驻防中" : "掠夺其他玩家中";
    }
    return nullptr;
}

}  // namespace

bool CanAnyTeamGo(int64_t city) {
    const auto there = War().City(city);
    const bool isOwn = there && there->countryId() == War().CountryId();
    return there && WhyNotAttack(*there, War().CountryId()).empty() &&
           std::ranges::any_of(Teams().GetAllTeams(), [=](const auto& team) {
               const MarchPlan plan = MarchPlan::Of(*team, city, War().CountryId());
               if (plan.moveEndTime) return false;
               const bool canGo = plan.refusal.empty();
               const bool isReady =
                   (canGo || plan.lacksSoldiers) && ((isOwn && canGo) || Teams().IsHalfFull(team) ||
                                                     !Teams().PlanAutoAdd({team}).fills.empty());
               return isReady && TiredLevel(static_cast<double>(TiredPoints(team->tiredTime()))) == 0;
           });
}

int64_t MarchPlan::RemainingSeconds() const {
    if (isTeleport) return 0;
    if (!moveEndTime) return MarchDuration(path.size());
    // Going back takes as long as the team has been on this road.
    if (turnsBack) return MarchDuration(path.size()) - SecondsUntil(moveEndTime);
    return SecondsUntil(EndTime());
}

int64_t MarchPlan::EndTime() const {
    if (isTeleport || !moveEndTime) return 0;
    return turnsBack || path.empty() ? moveEndTime : moveEndTime + MarchDuration(path.size() - 1);
}

MarchPlan MarchPlan::Of(const record::team& team, int64_t target, int64_t country) {
    MarchPlan plan;
    const auto army = WarArmyOf(team);
    auto refuse = [&plan](std::string reason) { return plan.refusal = std::move(reason), plan; };
    if (const char* busy = WhyNotLeave(team, army)) return refuse(busy);
    plan.lacksSoldiers = Soldiers().GetTeamFightPower(team.dataId()) == 0;
    if (plan.lacksSoldiers) return refuse("队伍没有士兵");

    const auto home = War().Country();
    int64_t from = home ? home->homeCity() : 0;
    if (army) {
        const int64_t city = army->cityId(), road = army->pathKey();
        const bool isHere = city == target;
        if (army->status() < 0 || army->isInQueue() > 0)
            return refuse(isHere ? "队伍战斗中" : "队伍城市战斗中");
        auto isAttacked = [](const auto& record) { return record && record->attackCountry() != 0; };
        plan.isThere = !road && isHere;
        if (plan.isThere) return isAttacked(War().City(target)) ? plan : refuse("队伍已在本城");
        if (road && MarchOf(*army).cityId == target) return refuse("部队正在赶往本城");
        if (!isHere && isAttacked(War().City(city))) return refuse("所在城市交战中");
        from = road ? road : city;
        plan.moveEndTime = road ? army->moveEndTime() : 0;
    }
    plan.isTeleport = Offices().isAssembleCity(target);
    std::string reason;
    const auto path = from ? War().GetMovePath(from, target, country, &reason) : std::nullopt;
    if (!path && !plan.isTeleport) return refuse(reason.empty() ? "无法抵达该城" : reason);
    if (path) plan.path = *path;
    const auto real = [](int64_t city) { return WarTutorial().RealCityOf(city); };
    plan.turnsBack =
        plan.moveEndTime && !plan.path.empty() && real(plan.path.front()) != real(GetPathCity(from).second);
    return plan;
}
