#include "rules/army/teammgr.h"

#include <algorithm>

#include "record/season.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/records/sortby.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/raidreport.h"

namespace {

const ManagerClass<TeamManager> teamManager{"team.teammgr"};

// The player's record of a soldier type. Null if the player doesn't have the type, or if this client has no
// template for it.
RecordPtr OwnedSoldierType(int64_t tmplId) {
    return Soldiers().GetSoldierTemplate(tmplId) ? Soldiers().GetSoldierDataByTmplId(tmplId) : nullptr;
}

}  // namespace

RecordList TeamManager::GetAllTeams() {
    RecordList teams = AllRecords("team");
    SortBy(teams, "pos");
    return teams;
}

RecordList TeamManager::GetIdleTeams() {
    RecordList teams = GetAllTeams();
    std::erase_if(teams, [](const RecordPtr& team) { return !IsIdle(*team); });
    return teams;
}

double SoldiersPerSlot(const RecordPtr& hero) {
    if (!hero) return 0;
    return Heroes().GetHeroAttrs(hero->dataId(), hero->Int("tmplId"), static_cast<int>(hero->Int("star")),
                                 static_cast<int>(hero->Int("level")))["soldiers"];
}

int64_t TeamManager::SlotCapacity(const RecordPtr& team) {
    return static_cast<int64_t>(SoldiersPerSlot(GetRecord("hero", team->Int("heroId"))));
}

int64_t TeamManager::RareTypeLimit(const RecordPtr& team) {
    return City().GetSpRaceLimit() + City().GetTeamSpRaceLimit(team);
}

bool TeamManager::CanTeamAddSoldier(const RecordPtr& team) {
    Formation formation;
    formation.LoadFromRecords();
    return !formation.PlanFillingTeam(team).additions.empty();
}

bool TeamManager::HaveTeamAddSoldier() {
    return addDot_([&] {
        for (const RecordPtr& team : AllRecords("team"))
            if (int64_t pos = team->Int("pos"); pos >= 1 && pos <= 3 && CanTeamAddSoldier(team)) return true;
        return false;
    });
}

bool TeamManager::HaveTeamIdle() { return !GetIdleTeams().empty(); }

std::vector<TeamManager::Veteran> TeamManager::GetAllVeteranSoldiers() {
    std::vector<Veteran> veterans;
    auto add = [&](const RecordPtr& stack, int64_t teamId) {
        RecordPtr type = OwnedSoldierType(stack->Int("tmplId"));
        if (type && stack->Int("amount") > 0 && stack->Int("level") < type->Int("level"))
            veterans.push_back({teamId, stack->Int("tmplId"), stack->Int("level"), type->Int("level"),
                                stack->Int("amount")});
    };
    for (const RecordPtr& slot : AllRecords("teamsoldier")) add(slot, slot->Int("teamId"));
    for (const RecordPtr& stack : AllRecords("homesoldier")) add(stack, 0);
    std::stable_sort(veterans.begin(), veterans.end(), [](const Veteran& a, const Veteran& b) {
        return std::make_tuple(a.teamId == 0, -a.level, -a.tmplId) <
               std::make_tuple(b.teamId == 0, -b.level, -b.tmplId);
    });
    return veterans;
}

bool TeamManager::HavaSoldierCanUpgrade() {
    return veteranDot_([&] { return !GetAllVeteranSoldiers().empty(); });
}

bool TeamManager::LacksSoldiers(const RecordPtr& troop) {
    const RecordPtr team = GetRecord("team", troop->Int("teamId"));
    const int64_t amount = troop->Int("amount");
    return team && amount > 0 && amount < SlotCapacity(team);
}

bool TeamManager::ShouldRaiseLevel(const Veteran& group) {
    const auto lacksSoldiers = [this](const RecordPtr& troop) { return LacksSoldiers(troop); };
    const auto waits = [&group](const RecordPtr& stack) {
        return stack->Int("level") > group.level && stack->Int("amount") > 0;
    };
    const RecordList troops =
        group.teamId ? AllRecords("teamsoldier", {{"teamId", group.teamId}, {"tmplId", group.tmplId}})
                     : AllRecords("teamsoldier", {{"tmplId", group.tmplId}, {"level", group.soldierLv}});
    const bool letsJoin =
        std::ranges::any_of(troops, lacksSoldiers) &&
        (!group.teamId || std::ranges::any_of(AllRecords("homesoldier", {{"tmplId", group.tmplId}}), waits));
    return (letsJoin || (group.teamId && AreLastGuardsTooStrong())) &&
           CostMgr::CanPay(LevelRaisePrice(group.tmplId, group.level, group.soldierLv, group.amount));
}

bool TeamManager::AreLastGuardsTooStrong() {
    const RecordPtr team = *lastGuardsPower > 0 ? MainTeam() : nullptr;
    return team && !ForecastFight(PowerWhenFilled(team), *lastGuardsPower).warning.empty();
}

int TeamManager::PlaceWithVeteransToRaise(const RecordPtr& team) {
    for (const Veteran& group : GetAllVeteranSoldiers())
        if (group.teamId == team->dataId() && ShouldRaiseLevel(group))
            return static_cast<int>(
                OneRecord("teamsoldier", {{"teamId", group.teamId}, {"tmplId", group.tmplId}})->Int("pos"));
    return 0;
}

std::optional<Formation::Kind> TeamManager::ReserveVeteransToRaise(const RecordPtr& team) {
    for (const Veteran& group : GetAllVeteranSoldiers()) {
        if (group.teamId || !ShouldRaiseLevel(group)) continue;
        const RecordPtr troop =
            OneRecord("teamsoldier",
                      {{"teamId", team->dataId()}, {"tmplId", group.tmplId}, {"level", group.soldierLv}});
        if (troop && LacksSoldiers(troop)) return Formation::Kind{group.tmplId, group.level};
    }
    return {};
}

TeamManager::FillPlan TeamManager::PlanAutoAdd(RecordList teams) {
    FillPlan all;
    Formation formation;
    formation.LoadFromRecords();
    // Fill teams that gather or raid last, because the server may skip them. Soldiers that were planned for
    // them would then be missing in the other teams.
    std::ranges::stable_partition(teams, [](const RecordPtr& team) {
        const int64_t doing = TeamState::Of(*team).doing;
        return doing == TEAM_STATUS_IDLE || doing == TEAM_STATUS_DEAD || doing == TeamState::atWar;
    });
    for (const RecordPtr& team : teams) {
        const Formation::Plan plan = formation.PlanFillingTeam(team);
        // If nothing can be added, only the team's existing stacks decide the outcome. A free place for
        // another type doesn't count as a lack of soldiers.
        all.outcome = std::max(
            all.outcome, plan.additions.empty() ? formation.PlanFillingStacks(team).outcome : plan.outcome);
        for (const auto& [kind, place] : plan.additions) {
            formation.Add(team, kind, place);
            all.fills.push_back({team->dataId(), kind.tmplId, kind.level, place});
        }
    }
    return all;
}

RecordPtr TeamManager::StrongestOf(const RecordList& teams) {
    const auto power = [](const RecordPtr& team) { return Soldiers().GetTeamFightPower(team->dataId()); };
    const auto strongest = std::ranges::max_element(teams, {}, power);
    return strongest == teams.end() ? nullptr : *strongest;
}

TeamManager::Reserve TeamManager::CurrentReserve() {
    Reserve reserve;
    for (const RecordPtr& soldiers : AllRecords("homesoldier"))
        reserve[{soldiers->Int("tmplId"), soldiers->Int("level")}] +=
            static_cast<double>(soldiers->Int("amount"));
    return reserve;
}

double TeamManager::PowerWhenFilled(const RecordPtr& team, Reserve& reserve) {
    const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId(), true);
    if (!info) return 0;
    const double full = info.Sub("heroInfo").Sub("attributes").Number("soldiers");
    for (const script::Entry& entry : info.Sub("soldiers").Entries()) {
        script::Table stack = entry.value.AsTable();
        // Take the level from the record, since the level in `info` includes the hero's bonus.
        const RecordPtr troop =
            OneRecord("teamsoldier", {{"teamId", team->dataId()}, {"pos", stack.Int("sort")}});
        double& waiting = reserve[{troop->Int("tmplId"), troop->Int("level")}];
        const double joining = std::clamp(full - stack.Number("count"), 0.0, waiting);
        stack.Set("count", stack.Number("count") + joining);
        waiting -= joining;
    }
    return Soldiers().GetTeamInfoFightPower(info);
}

double TeamManager::PowerWhenFilled(const RecordPtr& team) {
    Reserve all = CurrentReserve();
    return PowerWhenFilled(team, all);
}

RecordPtr TeamManager::StrongestIdleTeam() {
    const RecordList idle = Teams().GetIdleTeams();
    const auto best =
        std::ranges::max_element(idle, {}, [](const RecordPtr& team) { return PowerWhenFilled(team); });
    return best == idle.end() ? nullptr : *best;
}

bool TeamManager::AreAllTeamsEmpty() {
    return std::ranges::none_of(AllRecords("teamsoldier"),
                                [](const RecordPtr& troop) { return troop->Int("amount") > 0; });
}

bool TeamManager::IsHalfFull(const RecordPtr& team) {
    int64_t soldiers = 0, places = 0;
    for (const RecordPtr& stack : AllRecords("teamsoldier", {{"teamId", team->dataId()}}))
        ++places, soldiers += stack->Int("amount");
    return places > 0 && 2 * soldiers >= places * SlotCapacity(team);
}

bool TeamManager::IsAnyTeamHalfFull() {
    return std::ranges::any_of(
        GetAllTeams(), [this](const RecordPtr& team) { return !WallPostOf(*team) && IsHalfFull(team); });
}

RecordPtr TeamManager::MainTeam() {
    RecordList teams = GetAllTeams();
    const auto isPosted = [](const RecordPtr& team) { return WallPostOf(*team) != nullptr; };
    if (!std::ranges::all_of(teams, isPosted)) std::erase_if(teams, isPosted);
    const auto strongest = std::ranges::max_element(teams, {}, [](const RecordPtr& team) {
        const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId(), true);
        if (!info) return 0.0;
        FillAllStacks(info);
        return info.Number("fightPower");
    });
    return strongest == teams.end() ? nullptr : *strongest;
}

int64_t TeamManager::MissingSoldierType() {
    const RecordPtr team = MainTeam();
    if (!team) return 0;
    // If several types lack the same number, the first one wins: archers before riders.
    int64_t missing = 0, most = 0;
    const auto count = [&](int64_t type, int64_t amount, int64_t level) {
        int64_t gap = SlotCapacity(team) - amount;
        for (const RecordPtr& waiting : AllRecords("homesoldier", {{"tmplId", type}}))
            if (waiting->Int("level") >= level) gap -= waiting->Int("amount");
        if (gap > most && OwnedSoldierType(type)) most = gap, missing = type;
        return gap <= 0;
    };
    const RecordList stacks = AllRecords("teamsoldier", {{"teamId", team->dataId()}});
    for (const RecordPtr& stack : stacks)
        count(stack->Int("tmplId"), stack->Int("amount"), stack->Int("level"));
    int64_t places = City().GetTeamSoldierTmplLimit() - static_cast<int64_t>(stacks.size());
    if (missing || places <= 0) return missing;
    for (const RecordPtr& type : AllRecords("soldier"))
        if (const int64_t id = type->Int("tmplId");
            !Soldiers().IsRare(id) && !OneRecord("teamsoldier", {{"teamId", team->dataId()}, {"tmplId", id}}))
            places -= count(id, 0, 0);  // count() is true if the reserve can fill a place with this type
    return places > 0 ? missing : 0;
}

bool TeamManager::HasTooFewSoldierTypes() {
    const RecordPtr team = MainTeam();
    if (!team) return false;
    std::map<int64_t, int64_t> all;
    for (const RecordList& list :
         {AllRecords("teamsoldier", {{"teamId", team->dataId()}}), AllRecords("homesoldier")})
        for (const RecordPtr& stack : list) all[stack->Int("tmplId")] += stack->Int("amount");
    const int64_t half = SlotCapacity(team) / 2;
    return std::ranges::count_if(all, [half](const auto& kind) { return kind.second >= half; }) < 2;
}

int64_t TeamManager::SoldierTypeToRaise(int64_t reservedCurrency) {
    if (!RunningTrainings().empty()) return 0;
    for (const RecordPtr& type : AllRecords("soldier"))
        if (Soldiers().SoldierIsOnTeam(type->Int("tmplId")) && Soldiers().CanRaiseLevel(type) &&
            !Soldiers().DoesNextLevelCost(type, reservedCurrency))
            return type->Int("tmplId");
    return 0;
}

int64_t TeamManager::GetReliveCost(int64_t seconds) {
    auto member = OneRecord<record::warjoiner>({.warPlayerId = PlayerId()});
    int64_t revived = member && IsToday(member->transArmyRefreshTime()) ? member->reviveArmyAmt() : 0;
    return LogicGlobalDef.All().Func("GetReliveCost")(revived + 1, seconds).Int();
}

const script::Methods* TeamManager::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetAllTeams", Method<&TeamManager::GetAllTeams>},
        {"CanTeamAddSoldier", Method<&TeamManager::CanTeamAddSoldier>},
        {"HaveTeamAddSoldier", Method<&TeamManager::HaveTeamAddSoldier>},
        {"HavaSoldierCanUpgrade", Method<&TeamManager::HavaSoldierCanUpgrade>},
        {"GetAllVeteranSoldiers", Method<&TeamManager::GetAllVeteranSoldiers>},
        {"HaveTeamIdle", Method<&TeamManager::HaveTeamIdle>},
        {"GetReliveCost", Method<&TeamManager::GetReliveCost>},
    };
    return &methods;
}
