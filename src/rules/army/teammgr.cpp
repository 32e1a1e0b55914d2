#include "rules/army/teammgr.h"

#include <algorithm>

#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/records/sortby.h"
#include "rules/tables/logicglobaldef.h"

namespace {
const ManagerClass<TeamManager> teamManager{"team.teammgr"};
}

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

int64_t TeamManager::SlotSize(const RecordPtr& team) {
    RecordPtr hero = GetRecord("hero", team->Int("heroId"));
    if (!hero) return 0;
    AttributeMap attrs =
        Heroes().GetHeroAttrs(hero->dataId(), hero->Int("tmplId"), static_cast<int>(hero->Int("star")),
                              static_cast<int>(hero->Int("level")));
    return static_cast<int64_t>(attrs["soldiers"]);
}

int64_t TeamManager::RareLimit(const RecordPtr& team) {
    return City().GetSpRaceLimit() + City().GetTeamSpRaceLimit(team);
}

bool TeamManager::CanTeamAddSoldier(const RecordPtr& team) {
    RecordList slots = AllRecords("teamsoldier", {{"teamId", team->dataId()}});
    bool freeSlot = static_cast<int64_t>(slots.size()) < City().GetTeamSoldierTmplLimit();
    int64_t rare = std::count_if(slots.begin(), slots.end(), [](const RecordPtr& slot) {
        return Soldiers().IsRare(slot->Int("tmplId"));
    });
    int64_t size = -1;  // asked only when a slot of the same kind exists
    for (const RecordPtr& stack : AllRecords("homesoldier")) {
        int64_t tmplId = stack->Int("tmplId");
        if (stack->Int("amount") <= 0) continue;
        auto slot = std::find_if(slots.begin(), slots.end(),
                                 [&](const RecordPtr& s) { return s->Int("tmplId") == tmplId; });
        if (slot == slots.end()) {
            if (freeSlot && (!Soldiers().IsRare(tmplId) || rare < RareLimit(team))) return true;
        } else if ((*slot)->Int("level") == stack->Int("level")) {
            if (size < 0) size = SlotSize(team);
            if ((*slot)->Int("amount") < size) return true;
        }
    }
    return false;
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
        RecordPtr type = Soldiers().GetSoldierDataByTmplId(stack->Int("tmplId"));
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

bool TeamManager::IsRiseDue(const Veteran& group) {
    const auto lacksSoldiers = [this](const RecordPtr& troop) {
        const RecordPtr team = GetRecord("team", troop->Int("teamId"));
        const int64_t amount = troop->Int("amount");
        return team && amount > 0 && amount < SlotSize(team);
    };
    const auto waits = [&group](const RecordPtr& stack) {
        return stack->Int("level") > group.level && stack->Int("amount") > 0;
    };
    const RecordList troops =
        group.teamId ? AllRecords("teamsoldier", {{"teamId", group.teamId}, {"tmplId", group.tmplId}})
                     : AllRecords("teamsoldier", {{"tmplId", group.tmplId}, {"level", group.soldierLv}});
    return std::ranges::any_of(troops, lacksSoldiers) &&
           (!group.teamId ||
            std::ranges::any_of(AllRecords("homesoldier", {{"tmplId", group.tmplId}}), waits)) &&
           CostMgr::CanPay(RisePrice(group.tmplId, group.level, group.soldierLv, group.amount));
}

int TeamManager::OutgrownPlace(const RecordPtr& team) {
    for (const Veteran& group : GetAllVeteranSoldiers())
        if (group.teamId == team->dataId() && IsRiseDue(group))
            return static_cast<int>(
                OneRecord("teamsoldier", {{"teamId", group.teamId}, {"tmplId", group.tmplId}})->Int("pos"));
    return 0;
}

TeamManager::FillPlan TeamManager::PlanAutoAdd(const RecordList& teams) {
    FillPlan all;
    Formation formation;
    formation.Reset();
    for (const RecordPtr& team : teams) {
        const Formation::Plan plan = formation.PlanFill(team);
        // A free place for another type is no shortage.
        all.outcome =
            std::max(all.outcome, plan.additions.empty() ? formation.PlanTopUp(team).outcome : plan.outcome);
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

bool TeamManager::IsNobodyLeft() {
    return std::ranges::none_of(AllRecords("teamsoldier"),
                                [](const RecordPtr& troop) { return troop->Int("amount") > 0; });
}

bool TeamManager::IsHalfFull(const RecordPtr& team) {
    int64_t soldiers = 0, places = 0;
    for (const RecordPtr& stack : AllRecords("teamsoldier", {{"teamId", team->dataId()}}))
        ++places, soldiers += stack->Int("amount");
    return places > 0 && 2 * soldiers >= places * SlotSize(team);
}

bool TeamManager::IsAnyHalfFull() {
    return std::ranges::any_of(GetAllTeams(), [this](const RecordPtr& team) { return IsHalfFull(team); });
}

int64_t TeamManager::MissingType() {
    const RecordPtr team = StrongestOf(GetAllTeams());
    int64_t type = 0, most = 1;
    for (const RecordPtr& stack :
         team ? AllRecords("teamsoldier", {{"teamId", team->dataId()}}) : RecordList()) {
        int64_t gap = SlotSize(team) - stack->Int("amount");
        for (const RecordPtr& waiting : AllRecords("homesoldier", {{"tmplId", stack->Int("tmplId")}}))
            gap -= waiting->Int("amount");
        if (gap >= most) most = gap, type = stack->Int("tmplId");
    }
    return type;
}

int64_t TeamManager::GetReliveCost(int64_t seconds) {
    RecordPtr member = OneRecord("warjoiner", {{"warPlayerId", PlayerId()}});
    int64_t revived =
        member && IsToday(member->Int("transArmyRefreshTime")) ? member->Int("reviveArmyAmt") : 0;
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
