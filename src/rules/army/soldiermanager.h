// The player's soldier types: templates, attributes, skills, levels, training, fight power, lists and red
// dots.
//
// Each type has one "soldier" record with its level and star. The soldiers themselves are in teams
// ("teamsoldier") and in the reserve ("homesoldier").
#pragma once
#include <array>
#include <limits>
#include <map>
#include <vector>

#include "config/names/skills.h"
#include "config/soldiers.h"
#include "record/names/army.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"
#include "rules/tables/config.h"

class SoldierManager final : public ManagerBase {
  public:
    // Rare types; the number of them in a team is limited.
    static constexpr int SpRace = 5;
    static constexpr int AllRaces = 6;

    void init() override;

    config::soldiertype GetSoldierTemplate(int64_t tmplId) { return Config<config::soldiertype>(tmplId); }
    AttributeMap GetSoldierAttrs(int64_t tmplId, int star, int level, bool withSchool = true);
    bool IsRare(int64_t tmplId) { return GetSoldierTemplate(tmplId).race() == SpRace; }
    PtrTo<record::soldier> GetSoldierDataByTmplId(int64_t tmplId);
    int64_t GetMaxLevel();

    // Skills
    struct Skill {
        int64_t skId, skLv;
        auto operator<=>(const Skill&) const = default;
        operator script::Value() const { return script::Table::New({{"skId", skId}, {"skLv", skLv}}); }
    };
    std::vector<Skill> GetSoldierActiveSkills(int64_t tmplId, int star, bool ignoreConditions = false);
    struct Condition {
        bool isMet;
        // The last condition that was checked: the first one that isn't met, or the last of the list. 0 if
        // there are no conditions.
        int64_t soldier, star;
        operator script::Results() const { return {isMet, soldier, star}; }
    };
    Condition checkUniteSkillCondition(const config::soldierskill& skill);

    // Levels
    ConfigTable<config::soldierlevel> LevelCostRows(int64_t tmplId);
    config::soldierlevel GetSoldierUpLvTmpl(int64_t tmplId, int64_t level) {
        return LevelCostRows(tmplId).Sub(level);
    }
    std::string GetSoldierLevelTag(int64_t tmplId, int64_t level);
    double GetSoldierExLevel(int64_t tmplId, int64_t level, int64_t heroTmplId, int heroStar,
                             int64_t heroId = 0);
    // The hero's first talent that applies to these soldiers; null if none does.
    config::skill GetMatchingTalent(const script::Value& hero, const script::Table& soldier, int64_t level,
                                    int64_t star);
    double GetSoldierLvLimit(int64_t level);  // loot that a soldier of this level can carry

    // Checks of a single type. `soldier` is its record or its entry in GetRaceSoldiers.
    bool CanRaiseLevel(const script::Value& soldier);
    bool DoesNextLevelCost(const PtrTo<record::soldier>& type, int64_t currency);
    bool CanRaiseStar(const script::Value& soldier);
    bool CanSoldierUpgrade(const script::Value& soldier);  // true if the level or the star can be raised
    bool CanSoldierUpgradeUniteSkill(const script::Value& soldier);
    bool CanSoldierUnlock(int64_t tmplId);

    // Barracks. Level -1 stands for their current level.
    config::barracks GetBarrackTmpl(int64_t level = -1);
    ConfigTable<config::barracks> GetAllBarrackTmpl() { return Config<config::barracks>(); }
    int64_t GetSoldierBuildLimit(int64_t level = -1);
    int64_t GetSoldierNeedBarrack(int64_t level) {
        return BarracksLevelNeededFor(&config::barracks::soldierLv, level);
    }
    int64_t GetSoldierStarNeedBarrack(int64_t star) {
        return BarracksLevelNeededFor(&config::barracks::soldierStar, star);
    }
    int64_t GetSoldierBuildNeedBarrack(int64_t level) {
        return BarracksLevelNeededFor(&config::barracks::soldierBuildLv, level);
    }
    int64_t GetSoldierBuildQueue();
    bool HaveSoldierTrain();
    int64_t GetFastTrainCostGold(double seconds);
    int64_t GetSoldierPreBuildAmount(int64_t tmplId);

    // Fight power
    double GetSoldierFightPower(int64_t level, int64_t star);  // 0 if the table has no value
    double GetSoldierStarPower(int64_t star);
    double GetTeamFightPower(int64_t teamId);
    double TeamPowerWithHero(const PtrTo<record::hero>& hero, const PtrTo<record::team>& team,
                             double mostInPlace = std::numeric_limits<double>::infinity());
    // `info` is a TeamInfo. `countOverride` replaces the number of soldiers of every stack.
    double GetTeamInfoFightPower(const script::Table& info, const script::Value& countOverride = {});
    double GetTotalFightPower();  // sum of the first three teams
    double GetLordFightPower();  // sum of all teams

    // Lists
    struct Entry {
        PtrTo<record::soldier> record;  // null if the player doesn't own the type
        config::soldiertype tmpl;
        int64_t tmplId, dataId, level, star, keyId, raceId;
        bool owned() const { return record != nullptr; }
        operator script::Value() const;
    };
    std::vector<Entry> GetRaceSoldiers(int race);
    PtrsTo<record::soldier> GetAllSoldiers();

    // Red dots
    bool SoldierIsOnTeam(int64_t tmplId);
    int GetRaceHaveNewSoldiers(int race);  // -1: all races
    bool HaveSoldierUnlockRare(int race = 0);  // whether a type can be unlocked; 0: of races 1 to 5
    bool HaveSoldierCanUpgrade();
    bool HaveSoldierCanUpgradeUniteSkill();
    bool HaveSoldierNew() { return false; }

    const script::Methods* ScriptMethods() const override;

  private:
    bool AreConditionsMet(const ConfigTable<config::skillcondition>& conditions);
    int64_t BarracksLevelNeededFor(int64_t (config::barracks::*column)(int64_t) const, int64_t value);
    std::vector<int64_t> RaceList(int race);

    std::map<int64_t, double> carry_;
    std::map<int, Cached<int>> raceDots_;
    std::map<int, Cached<bool>> unlockDots_;
    Cached<bool> upgradeDot_, uniteDot_;
};

inline SoldierManager& Soldiers() { return GetManager<SoldierManager>(); }
