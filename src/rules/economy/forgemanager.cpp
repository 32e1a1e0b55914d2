#include "rules/economy/forgemanager.h"

#include <algorithm>
#include <cmath>

#include "config/equipment.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"

namespace {
const ManagerClass<ForgeManager> forgeManager{"item.forgemanager"};
}

int64_t ForgeManager::GetCurSmithLevel() { return City().LevelOfFunc(CityMgr::BuildingFunc_Blacksmith); }

int64_t ForgeManager::GetSmithLevel(int64_t index) { return GetForgeTemplate(index).smithlevel(); }

int64_t ForgeManager::GetSpeedUpGold(int64_t secondsLeft) {
    int64_t paid = std::max<int64_t>(0, secondsLeft - LogicGlobalDef.Int("War_Forege_FreeTime"));
    return static_cast<int64_t>(
        std::ceil(static_cast<double>(paid) / 60 / LogicGlobalDef.Number("War_Forege_SpeedForgeEquip")));
}

int64_t ForgeManager::GetOpenPosGold(int64_t openPositions) {
    return LogicGlobalDef.List("War_Forege_SloxOpen").Int(openPositions + 1);
}

config::forgingday ForgeManager::GetUpWeekTemplate(int64_t group, int weekday) {
    return Config("equipforgeitem", group).Sub("week").Sub(weekday);
}

ConfigTable<config::forginghours> ForgeManager::GetUpDaytimeTemplate(int64_t key) {
    return Config("equipforgedrop", key).Sub("daytime");
}

// The bonus group of the highest listed level that the smithy has reached.
int64_t ForgeManager::BonusGroup() {
    const int64_t smith = GetCurSmithLevel();
    int64_t group = 0;
    // Sorted by level.
    for (const script::Entry& entry : LogicGlobalDef.List("War_Forege_ForgelvGrpId").Entries())
        if (entry.key.Int() <= smith) group = entry.value.Int();
    return group;
}

ForgeManager::CurrentBonus ForgeManager::getCurrentUp() {
    Calendar now = ServerDate();
    const config::forgingday week = GetUpWeekTemplate(BonusGroup(), now.weekday);
    if (!week) return {false, {}, 0};
    const auto day = GetUpDaytimeTemplate(week.key());
    CurrentBonus running{false, day.Sub(-1), 0};
    for (const config::forginghours& row : day.Rows())
        if (row.from() >= 0 && row.from() <= now.hour && row.to() > now.hour)
            running = {true, row, TodayAt(static_cast<int>(row.to()))};
    return running;
}

std::vector<ForgeManager::UpcomingBonus> ForgeManager::getNextUp(size_t count) {
    Calendar now = ServerDate();
    int64_t group = BonusGroup();
    std::vector<UpcomingBonus> coming;
    for (int offset = 0; offset <= 7 && coming.size() < count; ++offset) {
        const config::forgingday week = GetUpWeekTemplate(group, (now.weekday - 1 + offset) % 7 + 1);
        if (!week) continue;
        for (const config::forginghours& row : GetUpDaytimeTemplate(week.key()).Rows()) {
            int from = static_cast<int>(row.from());
            if (from == -1 || (offset == 0 && now.hour >= from)) continue;
            coming.push_back({TodayAt(from) + offset * secondsPerDay, now.day + offset, row});
        }
    }
    std::sort(coming.begin(), coming.end(),
              [](const UpcomingBonus& a, const UpcomingBonus& b) { return a.startTime < b.startTime; });
    if (coming.size() > count) coming.resize(count);
    return coming;
}

ForgeManager::Effect ForgeManager::getSmithUpgradeEffect(int64_t level) {
    Effect effect{LogicGlobalDef.List("War_Forege_ForgelvGrpId").Int(level), 0, 0};
    script::Table reductions = LogicGlobalDef.List("War_Forege_buildlvReduceTime");
    script::Table before = reductions.Sub(level - 1), after = reductions.Sub(level);
    for (int index = 1; before && after && index <= GetTotal(); ++index) {
        if (before[index].IsNil() || after.Number(index) <= before.Number(index)) continue;
        effect.index = index;
        effect.reduction = after.Number(index);
    }
    return effect;
}

const script::Methods* ForgeManager::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetTotal", Method<&ForgeManager::GetTotal>},
        {"GetForgeTemplate", Method<&ForgeManager::GetForgeTemplate>},
        {"GetCurSmithLevel", Method<&ForgeManager::GetCurSmithLevel>},
        {"GetSmithLevel", Method<&ForgeManager::GetSmithLevel>},
        {"CheckAvailable", Method<&ForgeManager::CheckAvailable>},
        {"GetUpWeekTemplate", Method<&ForgeManager::GetUpWeekTemplate>},
        {"GetUpDaytimeTemplate", Method<&ForgeManager::GetUpDaytimeTemplate>},
        {"getCurrentUp", Method<&ForgeManager::getCurrentUp>},
        {"getNextUp", Method<&ForgeManager::getNextUp>},
        {"getSmithUpgradeEffect", Method<&ForgeManager::getSmithUpgradeEffect>},
    };
    return &methods;
}
