#include "rules/economy/dropmanager.h"

#include <algorithm>

#include "config/heroes.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {
const ManagerClass<DropManager> dropManager{"drop.dropmanager"};

script::Table DropTypes() {
    using namespace DROP_TYPE;
    return script::Table::New({{"Currency", Currency},
                               {"Hero", Hero},
                               {"Soldier", Soldier},
                               {"Item", Item},
                               {"HomeSoldier", HomeSoldier},
                               {"Plot", Plot},
                               {"TeamSoldier", TeamSoldier},
                               {"PlayerXP", PlayerXP},
                               {"TeamHeroXP", TeamHeroXP},
                               {"TeamHeroEXP", TeamHeroEXP},
                               {"HeroSoul", HeroSoul},
                               {"WarjoinerDevote", WarjoinerDevote},
                               {"WarDevote", WarDevote},
                               {"SoldierCost", SoldierCost},
                               {"Guwu", Guwu}});
}
}  // namespace

void DropManager::StoreRemoteDrop(int64_t key, DropList drops) {
    std::erase(order_, key);
    order_.push_back(key);
    pushed_[key] = std::move(drops);
    if (order_.size() <= MaxKept) return;
    pushed_.erase(order_.front());
    order_.pop_front();
}

DropList DropManager::PopRemoteDrop(int64_t key) {
    auto found = pushed_.find(key);
    if (found == pushed_.end()) return {};
    DropList drops = std::move(found->second);
    pushed_.erase(found);
    std::erase(order_, key);
    return drops;
}

std::string DropManager::GetDropName(const Drop& drop) {
    switch (GetRootDropType(drop.type)) {
        case DROP_TYPE::Currency: return Currencies().GetCurrencyName(drop.param);
        case DROP_TYPE::Item: return Items().GetItemName(drop.param);
        case DROP_TYPE::Soldier:
        case DROP_TYPE::HomeSoldier:
        case DROP_TYPE::TeamSoldier: return Soldiers().GetSoldierTemplate(drop.param).name();
        case DROP_TYPE::PlayerXP: return GetDesc("经验");
        case DROP_TYPE::TeamHeroXP: return GetDesc("英雄经验");
        case DROP_TYPE::Hero: return Heroes().GetHeroTemplate(drop.param).name();
        case DROP_TYPE::HeroSoul: return GetDesc("{1}(魂)", Heroes().GetHeroTemplate(drop.param).name());
    }
    return GetDesc("掉落类型") + std::to_string(drop.type);
}

// Player experience comes first, then hero experience, then all others by type, param and amount.
void DropManager::SortDropList(DropList& drops) {
    auto place = [](const Drop& drop) {
        int64_t kind = drop.type == DROP_TYPE::PlayerXP      ? -2
                       : drop.type == DROP_TYPE::TeamHeroEXP ? -1
                                                             : drop.type;
        return std::make_tuple(kind, drop.param, drop.amount);
    };
    std::sort(drops.begin(), drops.end(), [&](const Drop& a, const Drop& b) { return place(a) < place(b); });
}

bool DropManager::isDropCanMerge(int64_t type) {
    switch (GetRootDropType(type)) {
        case DROP_TYPE::Currency:
        case DROP_TYPE::Item:
        case DROP_TYPE::Soldier:
        case DROP_TYPE::HomeSoldier:
        case DROP_TYPE::TeamSoldier:
        case DROP_TYPE::PlayerXP:
        case DROP_TYPE::TeamHeroXP:
        case DROP_TYPE::TeamHeroEXP:
        case DROP_TYPE::HeroSoul:
        case DROP_TYPE::WarDevote: return true;
    }
    return false;
}

DropList DropManager::MergeDropAry(const std::vector<DropList>& lists) {
    DropList merged;
    std::map<std::pair<int64_t, int64_t>, double> sums;
    for (const DropList& drops : lists) {
        for (const Drop& drop : drops) {
            if (isDropCanMerge(drop.type))
                sums[{drop.type, drop.param}] += drop.amount;
            else
                merged.push_back(drop);
        }
    }
    for (const auto& [what, amount] : sums) merged.emplace_back(what.first, what.second, amount);
    return merged;
}

const script::Methods* DropManager::ScriptMethods() const {
    using script::Args;
    using script::Field;
    using script::ListMethod;
    using script::Method;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"DROP_TYPE", Field<&DropTypes>},
        {"GetRootDropType", Method<&GetRootDropType>},
        {"GetSubDropType", Method<&GetSubDropType>},
        {"GetDropName", Method<&DropManager::GetDropName>},
        {"SortDropList", ListMethod<&DropManager::SortDropList>},
        {"isDropCanMerge", Method<&DropManager::isDropCanMerge>},
        {"MergeDropAry",  // takes any number of lists
         [](Object&, Args a) {
             std::vector<DropList> lists;
             for (const Value& list : a) lists.push_back(ReadDrops(list.AsTable()));
             return ToValue(MergeDropAry(lists));
         }},
        {"PopRemoteDrop",  // nil if there is no such list
         Method<[](int64_t key) {
             const DropList drops = Drops().PopRemoteDrop(key);
             return drops.empty() ? Value() : ToValue(drops);
         }>},
    };
    return &methods;
}
