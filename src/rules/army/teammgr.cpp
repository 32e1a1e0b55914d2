#include "rules/army/teammgr.h"

#include <algorithm>

#include "record/army.h"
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
PtrTo<record::soldier> OwnedSoldierType(int64_t tmplId) {
    return Soldiers().GetSoldierTemplate(tmplId) ? Soldiers().GetSoldierDataByTmplId(tmplId) : nullptr;
}

}  // namespace

PtrsTo<record::team> TeamManager::GetAllTeams() {
    auto teams = AllRecords<record::team>();
    SortBy(teams, &record::team::pos);
    return teams;
}

PtrsTo<record::team> TeamManager::GetIdleTeams() {
    PtrsTo<record::team> teams = GetAllTeams();
    std::erase_if(teams, [](const auto& team) { return !IsIdle(*team); });
    return teams;
}

double SoldiersPerSlot(const PtrTo<record::hero>& hero) {
    if (!hero) return 0;
    return Heroes().GetHeroAttrs(hero->dataId(), hero->tmplId(), static_cast<int>(hero->star()),
                                 static_cast<int>(hero->level()))["soldiers"];
}

int64_t TeamManager::SlotCapacity(const PtrTo<record::team>& team) {
    return static_cast<int64_t>(SoldiersPerSlot(GetRecord<record::hero>(team->heroId())));
}

int64_t TeamManager::RareTypeLimit(const PtrTo<record::team>& team) {
    return City().GetSpRaceLimit() + City().GetTeamSpRaceLimit(team);
}

bool TeamManager::CanTeamAddSoldier(const PtrTo<record::team>& team) {
    Formation formation;
    formation.LoadFromRecords();
    return !formation.PlanFillingTeam(team).additions.empty();
}

bool TeamManager::HaveTeamAddSoldier() {
    return addDot_([&] {
        for (const auto& team : AllRecords<record::team>())
            if (int64_t pos = team->pos(); pos >= 1 && pos <= 3 && CanTeamAddSoldier(team)) return true;
        return false;
    });
}

bool TeamManager::HaveTeamIdle() { return !GetIdleTeams().empty(); }

std::vector<TeamManager::Veteran> TeamManager::GetAllVeteranSoldiers() {
    std::vector<Veteran> veterans;
    const auto add = [&](const auto& stack, int64_t teamId) {
        const auto type = OwnedSoldierType(stack->tmplId());
        if (type && stack->amount() > 0 && stack->level() < type->level())
            veterans.push_back({teamId, stack->tmplId(), stack->level(), type->level(), stack->amount()});
    };
    for (const auto& slot : AllRecords<record::teamsoldier>()) add(slot, slot->teamId());
    for (const auto& stack : AllRecords<record::homesoldier>()) add(stack, 0);
    std::stable_sort(veterans.begin(), veterans.end(), [](const Veteran& a, const Veteran& b) {
        return std::make_tuple(a.teamId == 0, -a.level, -a.tmplId) <
               std::make_tuple(b.teamId == 0, -b.level, -b.tmplId);
    });
    return veterans;
}

bool TeamManager::HavaSoldierCanUpgrade() {
    return veteranDot_([&] { return !GetAllVeteranSoldiers().empty(); });
}

bool TeamManager::LacksSoldiers(const PtrTo<record::teamsoldier>& troop) {
    const auto team = GetRecord<record::team>(troop->teamId());
    const int64_t amount = troop->amount();
    return team && amount > 0 && amount < SlotCapacity(team);
}

bool TeamManager::ShouldRaiseLevel(const Veteran& group) {
    const auto lacksSoldiers = [this](const auto& troop) { return LacksSoldiers(troop); };
    const auto waits = [&group](const auto& stack) {
        return stack->level() > group.level && stack->amount() > 0;
    };
    const PtrsTo<record::teamsoldier> troops =
        group.teamId ? AllRecords<record::teamsoldier>({.teamId = group.teamId, .tmplId = group.tmplId})
                     : AllRecords<record::teamsoldier>({.tmplId = group.tmplId, .level = group.soldierLv});
    const bool letsJoin =
        std::ranges::any_of(troops, lacksSoldiers) &&
        (!group.teamId ||
         std::ranges::any_of(AllRecords<record::homesoldier>({.tmplId = group.tmplId}), waits));
    return (letsJoin || (group.teamId && AreLastGuardsTooStrong())) &&
           CostMgr::CanPay(LevelRaisePrice(group.tmplId, group.level, group.soldierLv, group.amount));
}

bool TeamManager::AreLastGuardsTooStrong() {
    const auto team = *lastGuardsPower > 0 ? MainTeam() : nullptr;
    return team && !ForecastFight(PowerWhenFilled(team), *lastGuardsPower).warning.empty();
}

int TeamManager::PlaceWithVeteransToRaise(const PtrTo<record::team>& team) {
    for (const Veteran& group : GetAllVeteranSoldiers())
        if (group.teamId == team->dataId() && ShouldRaiseLevel(group))
            return static_cast<int>(
                OneRecord<record::teamsoldier>({.teamId = group.teamId, .tmplId = group.tmplId})->pos());
    return 0;
}

std::optional<Formation::Kind> TeamManager::ReserveVeteransToRaise(const PtrTo<record::team>& team) {
    for (const Veteran& group : GetAllVeteranSoldiers()) {
        if (group.teamId || !ShouldRaiseLevel(group)) continue;
        const auto troop = OneRecord<record::teamsoldier>(
            {.teamId = team->dataId(), .tmplId = group.tmplId, .level = group.soldierLv});
        if (troop && LacksSoldiers(troop)) return Formation::Kind{group.tmplId, group.level};
    }
    return {};
}

TeamManager::FillPlan TeamManager::PlanAutoAdd(PtrsTo<record::team> teams) {
    FillPlan all;
    Formation formation;
    formation.LoadFromRecords();
    // Fill teams that gather or raid last, because the server may skip them. Soldiers that were planned for
    // them would then be missing in the other teams.
    std::ranges::stable_partition(teams, [](const auto& team) {
        const int64_t doing = TeamState::Of(*team).doing;
        return doing == TEAM_STATUS_IDLE || doing == TEAM_STATUS_DEAD || doing == TeamState::atWar;
    });
    for (const auto& team : teams) {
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

PtrTo<record::team> TeamManager::StrongestOf(const PtrsTo<record::team>& teams) {
    const auto power = [](const RecordPtr& team) { return Soldiers().GetTeamFightPower(team->dataId()); };
    const auto strongest = std::ranges::max_element(teams, {}, power);
    return strongest == teams.end() ? nullptr : *strongest;
}

TeamManager::Reserve TeamManager::CurrentReserve() {
    Reserve reserve;
    for (const auto& soldiers : AllRecords<record::homesoldier>())
        reserve[{soldiers->tmplId(), soldiers->level()}] += static_cast<double>(soldiers->amount());
    return reserve;
}

double TeamManager::PowerWhenFilled(const PtrTo<record::team>& team, Reserve& reserve) {
    const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId(), true);
    if (!info) return 0;
    const double full = info.Sub("heroInfo").Sub("attributes").Number("soldiers");
    for (const script::Entry& entry : info.Sub("soldiers").Entries()) {
        script::Table stack = entry.value.AsTable();
        // Take the level from the record, since the level in `info` includes the hero's bonus.
        const auto troop =
            OneRecord<record::teamsoldier>({.teamId = team->dataId(), .pos = stack.Int("sort")});
        double& waiting = reserve[{troop->tmplId(), troop->level()}];
        const double joining = std::clamp(full - stack.Number("count"), 0.0, waiting);
        stack.Set("count", stack.Number("count") + joining);
        waiting -= joining;
    }
    return Soldiers().GetTeamInfoFightPower(info);
}

double TeamManager::PowerWhenFilled(const PtrTo<record::team>& team) {
    Reserve all = CurrentReserve();
    return PowerWhenFilled(team, all);
}

PtrTo<record::team> TeamManager::StrongestIdleTeam() {
    const PtrsTo<record::team> idle = Teams().GetIdleTeams();
    const auto best =
        std::ranges::max_element(idle, {}, [](const auto& team) { return PowerWhenFilled(team); });
    return best == idle.end() ? nullptr : *best;
}

bool TeamManager::AreAllTeamsEmpty() {
    return std::ranges::none_of(AllRecords<record::teamsoldier>(),
                                [](const auto& troop) { return troop->amount() > 0; });
}

bool TeamManager::IsHalfFull(const PtrTo<record::team>& team) {
    int64_t soldiers = 0, places = 0;
    for (const auto& stack : AllRecords<record::teamsoldier>({.teamId = team->dataId()}))
        ++places, soldiers += stack->amount();
    return places > 0 && 2 * soldiers >= places * SlotCapacity(team);
}

bool TeamManager::IsAnyTeamHalfFull() {
    return std::ranges::any_of(GetAllTeams(),
                               [this](const auto& team) { return !WallPostOf(*team) && IsHalfFull(team); });
}

PtrTo<record::team> TeamManager::MainTeam() {
    PtrsTo<record::team> teams = GetAllTeams();
    const auto isPosted = [](const auto& team) { return WallPostOf(*team) != nullptr; };
    if (!std::ranges::all_of(teams, isPosted)) std::erase_if(teams, isPosted);
    const auto strongest = std::ranges::max_element(teams, {}, [](const auto& team) {
        const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId(), true);
        if (!info) return 0.0;
        FillAllStacks(info);
        return info.Number("fightPower");
    });
    return strongest == teams.end() ? nullptr : *strongest;
}

int64_t TeamManager::MissingSoldierType() {
    const auto team = MainTeam();
    if (!team) return 0;
    // If several types lack the same number, the first one wins: archers before riders.
    int64_t missing = 0, most = 0;
    const auto count = [&](int64_t type, int64_t amount, int64_t level) {
        int64_t gap = SlotCapacity(team) - amount;
        for (const auto& waiting : AllRecords<record::homesoldier>({.tmplId = type}))
            if (waiting->level() >= level) gap -= waiting->amount();
        if (gap > most && OwnedSoldierType(type)) most = gap, missing = type;
        return gap <= 0;
    };
    const auto stacks = AllRecords<record::teamsoldier>({.teamId = team->dataId()});
    for (const auto& stack : stacks) count(stack->tmplId(), stack->amount(), stack->level());
    int64_t places = City().GetTeamSoldierTmplLimit() - static_cast<int64_t>(stacks.size());
    if (missing || places <= 0) return missing;
    for (const auto& type : AllRecords<record::soldier>())
        if (const int64_t id = type->tmplId();
            !Soldiers().IsRare(id) &&
            !OneRecord<record::teamsoldier>({.teamId = team->dataId(), .tmplId = id}))
            places -= count(id, 0, 0);  // count() is true if the reserve can fill a place with this type
    return places > 0 ? missing : 0;
}

bool TeamManager::HasTooFewSoldierTypes() {
    const auto team = MainTeam();
    if (!team) return false;
    std::map<int64_t, int64_t> all;
    const auto count = [&all](const auto& stacks) {
        for (const auto& stack : stacks) all[stack->tmplId()] += stack->amount();
    };
    count(AllRecords<record::teamsoldier>({.teamId = team->dataId()}));
    count(AllRecords<record::homesoldier>());
    const int64_t half = SlotCapacity(team) / 2;
    return std::ranges::count_if(all, [half](const auto& kind) { return kind.second >= half; }) < 2;
}

int64_t TeamManager::SoldierTypeToRaise(int64_t reservedCurrency) {
    if (!RunningTrainings().empty()) return 0;
    for (const auto& type : AllRecords<record::soldier>())
        if (Soldiers().SoldierIsOnTeam(type->tmplId()) && Soldiers().CanRaiseLevel(type) &&
            !Soldiers().DoesNextLevelCost(type, reservedCurrency))
            return type->tmplId();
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
