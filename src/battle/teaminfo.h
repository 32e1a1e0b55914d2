// Description of a team, from which a fight is set up.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/attributes.h"
#include "battle/skilltmpl.h"

namespace battle {

namespace SOLDIER_TYPE {
enum { GROUND = 1, RANGED = 2, FLYING = 3 };
}

struct SkillEntry {
    SkillTmplPtr tmpl;
    double level = 1;
    int pos = 0;
    int speType = 0;
    std::optional<double> exLevel;  // replaces the level
};

struct SoldierInfo {
    int tmplid = 0;
    int type = SOLDIER_TYPE::GROUND;
    int race = -1, grade = -1, resid = 0;
    bool isfly = false;
    int initpos = 0, moveTarget = 0;
    double baseRange = 0;  // range of its normal attack
    double level = 1, star = 0;
    std::vector<SkillEntry> skills;
    Attributes attributes;
    script::Table tmpl;  // the soldier template

    SoldierInfo() {}
    explicit SoldierInfo(const script::Table& soldierTemplate);  // takes the values of the template
};

struct StackInfo {
    SoldierInfo info;
    double count = 0;
    double sort = 0;
    int initpos = 0;  // start slot, 0: any
};

struct HeroInfo {
    int tmplid = 0;
    double level = 1, star = 0, fightpower = 0;
    std::vector<SkillEntry> skills;
    Attributes attributes;
    script::Table tmpl;
};

struct WeaponInfo {
    double level = 1;
    int resid = 0, pos = 0;
    std::vector<SkillEntry> skills;
};

struct BuffEntry {
    int tmplId = 0;
    double level = 1;
};

struct TeamInfo {
    int64_t teamId = 0, playerId = 0;
    double fightPower = 0;
    std::string name;
    bool isTmpl = false;  // made from a template, not from a player's records
    std::optional<HeroInfo> heroInfo;
    std::vector<StackInfo> soldiers;
    std::vector<WeaponInfo> weapons;
    std::vector<BuffEntry> heroBuffs, soldierBuffs;
    script::Table table;  // the table from which this was read
};
using TeamInfoPtr = std::shared_ptr<TeamInfo>;

class CombatTables;

// Reads the table with which managers, battle records and the editor describe a team. Templates are given as
// tables or ids. Unusable numbers are corrected; a missing template throws.
TeamInfoPtr ReadTeamInfo(const script::Table& table, CombatTables& tables);

}  // namespace battle
