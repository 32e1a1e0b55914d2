// The forge: what it makes, and the hours of the day that give a bonus.
#pragma once
#include <vector>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class ForgeManager final : public ManagerBase {
  public:
    void init() override { Config("equipforge/equipforge"); }
    int GetTotal() { return Config("equipforge/equipforge").Length(); }
    script::Table GetForgeTemplate(int64_t index) { return Config("equipforge/equipforge").Sub(index); }
    int64_t GetCurSmithLevel();
    int64_t GetSmithLevel(int64_t index);  // that the row needs
    bool CheckAvailable(int64_t index) { return GetSmithLevel(index) <= GetCurSmithLevel(); }

    static int64_t GetSpeedUpGold(int64_t secondsLeft);   // 0: free
    static int64_t GetOpenPosGold(int64_t openPositions);  // of the next one

    script::Table GetUpWeekTemplate(int64_t group, int weekday);  // 1: Sunday
    script::Table GetUpDaytimeTemplate(int64_t key);
    struct Running {
        bool active;
        script::Table row;  // the row of no bonus when none runs
        int64_t endTime;
        operator script::Results() const { return {active, row, endTime}; }
    };
    Running getCurrentUp();
    struct Coming {
        int64_t startTime;
        int day;  // of the month, not wrapped at its end
        script::Table tmpl;
        operator script::Value() const {
            return script::Table::New({{"startTime", startTime}, {"day", day}, {"tmpl", tmpl}});
        }
    };
    std::vector<Coming> getNextUp(size_t count);

    struct Effect {
        int64_t group;  // bonus group that the level opens, 0: none
        int64_t index;  // last forge row that it makes faster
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
