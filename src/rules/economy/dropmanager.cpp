#include "rules/economy/dropmanager.h"

#include <algorithm>

#include "rules/army/soldiermanager.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {
const ManagerClass<DropManager> dropManager{"drop.dropmanager"};
}

void DropManager::KeepRemoteDrop(int64_t key, DropList drops) {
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
    auto nameOf = [](const script::Table& row) { return row ? row.Text("name") : std::string(); };
    switch (GetRootDropType(drop.type)) {
        case DROP_TYPE::Currency: return Currencies().GetCurrencyName(drop.param);
        case DROP_TYPE::Item: return nameOf(Items().GetItemOrEquip(drop.param));
        case DROP_TYPE::Soldier:
        case DROP_TYPE::HomeSoldier:
        case DROP_TYPE::TeamSoldier: return nameOf(Soldiers().GetSoldierTemplate(drop.param));
        case DROP_TYPE::PlayerXP: return GetDesc("经验");
        case DROP_TYPE::TeamHeroXP: return GetDesc("英雄经验");
        case DROP_TYPE::Hero: return nameOf(Heroes().GetHeroTemplate(drop.param));
        case DROP_TYPE::HeroSoul: return GetDesc("{1}(魂)", nameOf(Heroes().GetHeroTemplate(drop.param)));
    }
    return GetDesc("掉落类型") + std::to_string(drop.type);
}

// The player's experience leads, then that of heroes, then kinds, what they give, and how much.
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
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"GetDropName",
         [](Object& o, Args a) {
             return Value(static_cast<DropManager&>(o).GetDropName(Drop(a[0].AsTable())));
         }},
        {"GetRootDropType", [](Object&, Args a) { return Value(GetRootDropType(a[0].Int())); }},
    };
    return &methods;
}

script::Value DropManager::ScriptGet(std::string_view name) {
    static const script::Table types = script::Table::New({{"Currency", 1},
                                                           {"Hero", 2},
                                                           {"Soldier", 3},
                                                           {"Item", 4},
                                                           {"HomeSoldier", 5},
                                                           {"Plot", 6},
                                                           {"TeamSoldier", 11},
                                                           {"PlayerXP", 13},
                                                           {"TeamHeroXP", 20},
                                                           {"TeamHeroEXP", 21},
                                                           {"HeroSoul", 23},
                                                           {"WarjoinerDevote", 26},
                                                           {"WarDevote", 1001},
                                                           {"SoldierCost", 1002},
                                                           {"Guwu", 1004}});
    return name == "DROP_TYPE" ? script::Value(types) : script::Value();
}
