// Fills several teams from one reserve: full slots first, then free places with the strongest stacks.
#include <algorithm>
#include <map>
#include <set>

#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/records/records.h"

namespace {

using Reserve = std::map<std::pair<int64_t, int64_t>, int64_t>;  // type and level -> soldiers

void Take(Reserve& reserve, Reserve::iterator stack, int64_t amount) {
    stack->second -= amount;
    if (stack->second <= 0) reserve.erase(stack);
}

// What the reserve offers a slot of this size, strongest first.
std::vector<Reserve::key_type> Candidates(const Reserve& reserve, int64_t size) {
    std::vector<std::tuple<double, int64_t, int64_t>> order;
    for (const auto& [kind, amount] : reserve) {
        RecordPtr type = Soldiers().GetSoldierDataByTmplId(kind.first);
        double power = Soldiers().GetSoldierFightPower(kind.second, type ? type->Int("star") : 0);
        order.emplace_back(power * std::min(size, amount), kind.first, kind.second);
    }
    std::sort(order.rbegin(), order.rend());
    std::vector<Reserve::key_type> kinds;
    for (const auto& [power, tmplId, level] : order) kinds.emplace_back(tmplId, level);
    return kinds;
}

}  // namespace

TeamManager::FillPlan TeamManager::PlanAutoAdd(const RecordList& teams) {
    FillPlan plan;
    Reserve reserve;
    for (const RecordPtr& stack : AllRecords("homesoldier"))
        reserve[{stack->Int("tmplId"), stack->Int("level")}] += stack->Int("amount");

    for (const RecordPtr& team : teams) {
        int64_t size = SlotSize(team), rare = 0;
        std::set<int64_t> types, taken;
        for (const RecordPtr& slot : AllRecords("teamsoldier", {{"teamId", team->dataId()}})) {
            int64_t tmplId = slot->Int("tmplId"), amount = slot->Int("amount");
            types.insert(tmplId);
            taken.insert(slot->Int("pos"));
            script::Table tmpl = Soldiers().GetSoldierTemplate(tmplId);
            rare += tmpl && tmpl.Int("race") == SoldierManager::SpRace;
            if (amount >= size) continue;
            auto stack = reserve.find({tmplId, slot->Int("level")});
            if (stack == reserve.end()) {
                plan.noReserve = true;
                continue;
            }
            plan.fills.push_back({team->dataId(), tmplId, slot->Int("level"), slot->Int("pos")});
            Take(reserve, stack, std::min(stack->second, size - amount));
        }

        std::vector<int64_t> places;
        for (int64_t pos = 1; pos <= City().GetTeamSoldierTmplLimit(); ++pos)
            if (!taken.contains(pos)) places.push_back(pos);
        auto place = places.begin();
        for (const auto& kind :
             place == places.end() ? std::vector<Reserve::key_type>() : Candidates(reserve, size)) {
            if (place == places.end()) break;
            script::Table tmpl = Soldiers().GetSoldierTemplate(kind.first);
            bool isRare = tmpl && tmpl.Int("race") == SoldierManager::SpRace;
            if ((isRare && rare >= RareLimit(team)) || types.contains(kind.first)) continue;
            plan.fills.push_back({team->dataId(), kind.first, kind.second, *place++});
            auto stack = reserve.find(kind);
            Take(reserve, stack, std::min(size, stack->second));
            types.insert(kind.first);
            rare += isRare;
        }
    }
    return plan;
}
