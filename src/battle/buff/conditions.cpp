#include "battle/buff/conditions.h"

#include <algorithm>

namespace battle {

bool NamedNumbers::Has(std::string_view name) const {
    return std::any_of(values_.begin(), values_.end(),
                       [&](const auto& entry) { return entry.first == name; });
}

double& NamedNumbers::FindOrAdd(std::string_view name) {
    for (auto& [held, value] : values_)
        if (held == name) return value;
    return values_.emplace_back(name, 0).second;
}

std::string GroupTimeName(int group) { return SP_PARAMS::BUFF_GROUP_TIME + std::to_string(group); }

void Marks::Add(int group, int soldierType, double range) {
    for (Mark& mark : marks_) {
        if (mark.group != group || mark.soldierType != soldierType || mark.range != range) continue;
        ++mark.count;
        return;
    }
    marks_.push_back({group, soldierType, range, 1});
}

void Marks::Remove(int group, int soldierType, double range) {
    for (auto mark = marks_.begin(); mark != marks_.end(); ++mark) {
        if (mark->group != group || mark->soldierType != soldierType || mark->range != range) continue;
        if (--mark->count <= 0) marks_.erase(mark);
        return;
    }
}

bool Marks::Attracts(int soldierType, double distance, const Immunity& attacker) const {
    return std::any_of(marks_.begin(), marks_.end(), [&](const Mark& mark) {
        return mark.soldierType == soldierType && mark.range >= distance &&
               !attacker.immuneList.contains(mark.group);
    });
}

}  // namespace battle
