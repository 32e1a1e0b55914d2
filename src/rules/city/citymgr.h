// The home city: building templates, the player's buildings, and the effects of each building.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "config/names/city.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"
#include "rules/tables/config.h"

class CityMgr final : public ManagerBase {
  public:
    enum Kind : int { Normal = 0, Storage = 1, Ore = 2, OreIncrease = 3 };
    enum Func : int {
        BuildingFunc_Hall = 1,
        BuildingFunc_Tavern,
        BuildingFunc_Barrack,
        BuildingFunc_Hero,
        BuildingFunc_Academy,
        BuildingFunc_Soldier,
        BuildingFunc_Team,
        BuildingFunc_Storage,
        BuildingFunc_HeadQuarter,
        BuildingFunc_Church,
        BuildingFunc_SoldierSchoolTp1,
        BuildingFunc_SoldierSchoolTp2,
        BuildingFunc_SoldierSchoolTp3,
        BuildingFunc_CurrencyIncrease2,
        BuildingFunc_CurrencyIncrease3,
        BuildingFunc_CurrencyIncrease4,
        BuildingFunc_CurrencyIncrease5,
        BuildingFunc_Embassy = 19,
        BuildingFunc_Vault,
        BuildingFunc_Wall,
        BuildingFunc_MagicTower,
        BuildingFunc_Recruit,
        BuildingFunc_Blacksmith,
        BuildingFunc_Turret
    };
    // As an argument, this stands for the current level of the building with the requested function.
    static constexpr int64_t CurrentLevel = -1;

    // Templates and levels. In a record, `tmplId` is the template's `id`. In a template, `tmplId` is the key
    // of its yield table in "home/ore".
    ConfigTable<config::building> GetBuildingTmpls();
    config::building GetBuildingTmpl(int64_t id);
    config::building GetBuildingTmplOne(const script::Table& filter);
    config::building BuildingOfFunc(int func);
    int64_t GetBuildingLevel(int64_t id);  // throws if there is no such building
    // The level for use in conditions: a building that exists from the start has at least level 1, even if
    // its record says 0.
    int64_t LevelForConditions(const config::building& building);
    int64_t LevelOfFunc(int func);  // 0 if there is no such building
    static bool IsProducer(const config::building& building);

    int GetWorkingAmount();
    static int64_t GetFastBuildCostGold(double seconds);
    config::hireoffer GetBuyWorkerTmpl();
    config::hireoffer GetBuyTrainerTmpl();
    bool HaveBuildingCanBuild(int64_t mask = 0);  // `mask` 0: all buildings

    // Effects of buildings at a level.
    AttributeMap GetHeadQuarterAttrs(int64_t level = CurrentLevel);
    double GetChurchProtect(int64_t level = CurrentLevel);
    double GetChurchProtectSource(int64_t source, bool isAttacker);
    int64_t GetChurchSoldierLv() { return 65535; }
    int64_t GetMaxTeam(int64_t level = CurrentLevel);
    int64_t GetSpRaceLimit(int64_t level = CurrentLevel);
    int64_t GetTeamSoldierTmplLimit(int64_t level = CurrentLevel);
    int64_t GetHeroExp(int64_t level = CurrentLevel);
    int64_t WithHeroExpBonus(int64_t promised);  // adds the drill ground's bonus
    int64_t GetTeamSpRaceLimit(const RecordPtr& teamOrHero);
    std::optional<int64_t> GetTeamBuildinglv(int64_t teams);
    int64_t GetTeamSoldierTmplLimitLv(int64_t slots);
    double GetCurrencyIncrease(int currency, int64_t level = CurrentLevel);
    const AttributeMap& GetSoldierSchoolAttr(int func, int64_t level = CurrentLevel);
    script::Table GetSoldierSchoolTmpl(int func, int64_t level);
    std::string GetWallDesc(int64_t level = CurrentLevel);
    config::embassy GetEmbassyTmpl(int64_t level = CurrentLevel);
    config::vault GetVaultTmpl(int64_t level = CurrentLevel);
    config::recruitingoffice GetRecruitTmpl(int64_t level = CurrentLevel);
    config::wall GetWallTmpl(int64_t level = CurrentLevel);
    config::turret GetTurretTmpl(int64_t level = CurrentLevel);
    config::herohall GetHeroTowerTmpl(int64_t level = CurrentLevel);
    config::magictower GetMagicTowerTmpl(int64_t level = CurrentLevel);
    int64_t GetSkillLevelLimit(int64_t level = CurrentLevel);
    double GetMagicTowerMagic(int64_t level = CurrentLevel);
    config::storehouse GetStorageTmpl(int64_t level);
    ConfigTable<config::producer> GetOreTmpl(int64_t kind);  // by level
    ConfigTable<config::wallprotection> GetWallProtectTmplAll();
    struct WallProtect {
        script::Table row;
        int64_t used;  // protections used today
        operator script::Results() const { return {row, used}; }
    };
    WallProtect GetWallProtectTmpl(int64_t used = -1);  // -1: the number used today
    double PreCalcOreAmount(int currency);
    // `booked` is an amount that already takes up storage.
    double OreAmountThatFits(int currency, double booked);

    const script::Methods* ScriptMethods() const override;

  private:
    bool CanBuild(const config::building& building, int64_t mask);

    std::map<int, script::Table> byFunc_;
    std::map<std::pair<int, int64_t>, AttributeMap> schools_;
    std::map<int64_t, int64_t> slotLevels_;
    std::map<int64_t, Cached<bool>> canBuild_;  // by mask
};

inline CityMgr& City() { return GetManager<CityMgr>(); }
