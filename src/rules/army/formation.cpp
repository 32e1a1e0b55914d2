#include "rules/army/formation.h"

#include <algorithm>
#include <set>

#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"

void Formation::LoadFromRecords() {
    teams_.clear();
    reserve_.clear();
    for (const auto& slot : AllRecords<record::teamsoldier>())
        teams_[slot->teamId()][static_cast<int>(slot->pos())] = {{slot->tmplId(), slot->level()},
                                                                 slot->amount()};
    // Skip soldier types that this client doesn't know. A newer server may send some.
    for (const auto& stack : AllRecords<record::homesoldier>())
        if (stack->amount() > 0 && Soldiers().GetSoldierTemplate(stack->tmplId()))
            reserve_[{stack->tmplId(), stack->level()}] += stack->amount();
}

const Formation::Troops& Formation::Of(const PtrTo<record::team>& team) const {
    static const Troops none;
    auto found = team ? teams_.find(team->dataId()) : teams_.end();
    return found == teams_.end() ? none : found->second;
}

int64_t Formation::AmountInReserve(const Kind& kind) const {
    auto found = reserve_.find(kind);
    return found == reserve_.end() ? -1 : found->second;
}

std::vector<Formation::Troop> Formation::TroopsInReserve() const {
    std::set<int64_t> used;
    for (const auto& [team, troops] : teams_)
        for (const auto& [place, troop] : troops) used.insert(troop.kind.tmplId);
    std::vector<Troop> stacks;
    for (const auto& [kind, amount] : reserve_) stacks.push_back({kind, amount});
    auto order = [&](const Troop& stack) {
        auto [tmplId, level] = stack.kind;
        return std::make_tuple(!used.contains(tmplId), -level, -Soldiers().GetSoldierTemplate(tmplId).grade(),
                               tmplId);
    };
    std::sort(stacks.begin(), stacks.end(),
              [&](const Troop& a, const Troop& b) { return order(a) < order(b); });
    return stacks;
}

std::string Formation::WhyNotAdd(const PtrTo<record::team>& team, const Kind& kind, int place) const {
    if (!team || AmountInReserve(kind) < 0) return "尚未添加英雄";
    int64_t others = 0, rareOthers = 0;
    bool isRare = Soldiers().IsRare(kind.tmplId), isFull = false;
    for (const auto& [at, troop] : Of(team)) {
        bool isSame = troop.kind.tmplId == kind.tmplId;
        if (isSame && troop.kind.level != kind.level) return "队伍中有同类型不同等级的兵";
        if (isSame && at != place) return "队伍已经满了";
        if (at == place) {
            isFull = isSame && troop.amount >= Teams().SlotCapacity(team);
            continue;
        }
        ++others;
        rareOthers += isRare && Soldiers().IsRare(troop.kind.tmplId);
    }
    if (isRare && Teams().RareTypeLimit(team) <= rareOthers)
        return "您可上阵的稀有兵种种类已满，请提升校场等级";
    if (City().GetTeamSoldierTmplLimit() <= others) return "您可上阵的兵种种类已满，请提升校场等级";
    return isFull ? "无法再带更多的这个兵种了" : "";
}

void Formation::ReturnToReserve(const Troop& troop) {
    if (troop.amount > 0 || reserve_.contains(troop.kind)) reserve_[troop.kind] += troop.amount;
}

void Formation::Add(const PtrTo<record::team>& team, const Kind& kind, int place) {
    Troops& troops = teams_[team->dataId()];
    if (auto former = troops.find(place); former != troops.end() && former->second.kind != kind) {
        ReturnToReserve(former->second);
        troops.erase(former);
    }
    Troop& troop = troops[place];
    troop.kind = kind;
    int64_t& stack = reserve_[kind];
    int64_t moved = std::min(stack, std::max<int64_t>(0, Teams().SlotCapacity(team) - troop.amount));
    troop.amount += moved;
    stack -= moved;
    if (stack <= 0) reserve_.erase(kind);
}

void Formation::Move(const PtrTo<record::team>& team, int from, int to) {
    Troops& troops = teams_[team->dataId()];
    auto moved = troops.extract(from), other = troops.extract(to);
    if (moved) moved.key() = to;
    if (other) other.key() = from;
    troops.insert(std::move(moved));
    troops.insert(std::move(other));
}

void Formation::Remove(const PtrTo<record::team>& team, int place) {
    Troops& troops = teams_[team->dataId()];
    auto found = troops.find(place);
    if (found == troops.end()) return;
    ReturnToReserve(found->second);
    troops.erase(found);
}

std::vector<int64_t> Formation::PlaceUnlockLevels(const PtrTo<record::team>& team) const {
    const Troops& troops = Of(team);
    auto types = static_cast<int64_t>(troops.size());
    std::vector<int64_t> locks;
    for (int place = 1; place <= places; ++place) {
        if (troops.contains(place)) {
            locks.push_back(0);
            continue;
        }
        bool open = ++types <= City().GetTeamSoldierTmplLimit();
        int64_t level = open ? 0 : City().GetTeamSoldierTmplLimitLv(types);
        locks.push_back(open || level > 0 ? level : -1);
    }
    return locks;
}

Formation::Plan Formation::PlanFillingStacks(const PtrTo<record::team>& team) const {
    Plan plan;
    int64_t size = Teams().SlotCapacity(team);
    for (const auto& [place, troop] : Of(team)) {
        if (troop.amount >= size) continue;
        const bool isWaiting = AmountInReserve(troop.kind) > 0;
        if (isWaiting) plan.additions.emplace_back(troop.kind, place);
        plan.outcome = std::max(plan.outcome, isWaiting ? Outcome::Added : Outcome::Lacking);
    }
    return plan;
}

double Formation::PowerOfFittingSoldiers(const Troop& stack, int64_t size) {
    const auto type = Soldiers().GetSoldierDataByTmplId(stack.kind.tmplId);
    const double one = Soldiers().GetSoldierFightPower(stack.kind.level, type ? type->star() : 0);
    return one * static_cast<double>(std::min(size, stack.amount));
}

// Chooses soldier types that the team doesn't have yet, strongest first. If the reserve has several stacks of
// a type, the one that would give a single position the most fight power is chosen.
std::vector<Formation::Kind> Formation::ChooseStrongestTypes(const Troops& troops, int64_t size,
                                                             int64_t rareLimit, size_t most) const {
    std::set<int64_t> present;
    int64_t rare = 0;
    for (const auto& [place, troop] : troops) {
        present.insert(troop.kind.tmplId);
        rare += Soldiers().IsRare(troop.kind.tmplId);
    }
    std::vector<std::pair<double, Kind>> order;
    for (const auto& [kind, amount] : reserve_) {
        if (!present.contains(kind.tmplId))
            order.emplace_back(PowerOfFittingSoldiers({kind, amount}, size), kind);
    }
    std::sort(order.rbegin(), order.rend());
    std::vector<Kind> chosen;
    for (const auto& [power, kind] : order) {
        if (chosen.size() >= most) break;
        if (present.contains(kind.tmplId) || (Soldiers().IsRare(kind.tmplId) && rare >= rareLimit)) continue;
        present.insert(kind.tmplId);
        rare += Soldiers().IsRare(kind.tmplId);
        chosen.push_back(kind);
    }
    return chosen;
}

Formation::Plan Formation::PlanFillingTeam(const PtrTo<record::team>& team) const {
    Plan plan = PlanFillingStacks(team);
    const Troops& troops = Of(team);
    int64_t free = City().GetTeamSoldierTmplLimit() - static_cast<int64_t>(troops.size());
    if (free <= 0) return plan;
    std::vector<Kind> chosen = ChooseStrongestTypes(troops, Teams().SlotCapacity(team),
                                                    Teams().RareTypeLimit(team), static_cast<size_t>(free));
    auto next = chosen.begin();
    for (int place = 1; place <= places && next != chosen.end(); ++place)
        if (!troops.contains(place)) plan.additions.emplace_back(*next++, place);
    plan.outcome = std::max(plan.outcome, next != chosen.begin() ? Outcome::Added : Outcome::Lacking);
    return plan;
}
