// The forge: the items it can make, and the daily hours with a bonus.
#pragma once
#include <vector>

#include "config/equipment.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ForgeManager final : public ManagerBase {
  public:
    void init() override { Config<config::forging>(); }
    int GetTotal() { return Config<config::forging>().Length(); }
    config::forging GetForgeTemplate(int64_t index) { return Config<config::forging>().Sub(index); }
    int64_t GetCurSmithLevel();
    int64_t GetSmithLevel(int64_t index);  // smithy level that the row requires
    bool CheckAvailable(int64_t index) { return GetSmithLevel(index) <= GetCurSmithLevel(); }

    static int64_t GetSpeedUpGold(int64_t secondsLeft);    // 0 if free
    static int64_t GetOpenPosGold(int64_t openPositions);  // price of the next position

    config::forgingday GetUpWeekTemplate(int64_t group, int weekday);  // `weekday` 1 is Sunday
    ConfigTable<config::forginghours> GetUpDaytimeTemplate(int64_t key);
    struct CurrentBonus {
        bool active;
        config::forginghours row;  // if no bonus is active, the row for that case
        int64_t endTime;
        operator script::Results() const { return {active, row, endTime}; }
    };
    CurrentBonus getCurrentUp();
    struct UpcomingBonus {
        int64_t startTime;
        int day;  // day of the month; may exceed the month's last day
        config::forginghours tmpl;
        operator script::Value() const {
            return script::Table::New({{"startTime", startTime}, {"day", day}, {"tmpl", tmpl}});
        }
    };
    std::vector<UpcomingBonus> getNextUp(size_t count);

    struct Effect {
        int64_t group;  // bonus group that this level unlocks, 0 if none
        int64_t index;  // last forge row that this level speeds up
        double reduction;
        operator script::Results() const {
            return {group ? script::Value(group) : script::Value(), index, reduction};
        }
    };
    Effect getSmithUpgradeEffect(int64_t level);

    const script::Methods* ScriptMethods() const override;

  private:
    int64_t BonusGroup();
};

inline ForgeManager& Forge() { return GetManager<ForgeManager>(); }
