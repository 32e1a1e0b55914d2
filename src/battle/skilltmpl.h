// The template of a skill, read once from its table "config/skills/<id>.lua".
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/buff/exbuff.h"
#include "battle/buff/formula.h"
#include "battle/projectile.h"
#include "config/names/skills.h"

namespace battle {

// Kinds of skills; every other number is an active skill.
namespace SKILL_TYPE {
enum {
    ACTIVE = 0,
    PASSIVE = 1,
    SCHOOL_LEVEL = 2,
    HERO_ATTRIBUTES = 3,
    ENTER = 5,
    SOLDIER_LEVEL = 6,
    BASE = 256
};
}

enum class REQUIRE_TYPE { ALLWAYS = 0, ENEMY_IN_RANGE = 1, OWNER_BUFF = 2, DEAD_SOLDIER = 3 };
enum class USAGE_TYPE {
    NORMAL = 1,
    SKILL = 2,
    CHARGE = 3,
    MAGIC = 4,
    MUL_TIMES = 5,
    WEAPON = 6,
    COUNTERATK = 7,
    BUFF_USE = 8
};
enum class TARGET_TYPE {
    SELF = 0,
    NEAREST_ENEMY = 1,
    ADJACENT_ENEMY = 2,
    RANDOM_ENEMY = 3,
    RANDOM_FRIEND = 4,
    LONGRANGE_ENEMY = 5,
    FARTHEST_ENEMY = 6,
    DEADMAX_FRIEND = 7,
    RANDOM_SELFANDFRIENDS = 8,
    SUMMON_ENEMY = 9,
    RANDOM_SELFANDSELFTEAMS = 10,
    RANGE_ENEMY = 11
};

struct SkillTmpl {
    explicit SkillTmpl(const config::skill& row);

    int id, type, priority, school;
    bool passive;  // the skill only applies effects to its owner
    std::optional<double> useprob;
    Formula probFunc;                     // (level, owner)
    double atkcold, anilength, hitdelay;  // ms
    double range;                         // hexes

    struct {
        REQUIRE_TYPE type;
        std::vector<int> grouplist;
        double buffnum;
    } prereq;
    struct {
        TARGET_TYPE type;
        std::optional<double> enemynum, range;
    } target;
    struct {
        USAGE_TYPE type;
        std::vector<double> dmgtimes;
    } usage;

    std::vector<int> bufflist, spebufflist, userbufflist;
    std::vector<ExBuff> exbufflist, speexbufflist, userexbufflist;
    ProjectileTmplPtr projectile;  // may be null

    Formula soldierMatch;     // (soldier template, level, star) -> number or boolean
    Formula soldierMatchMax;  // (level) -> number, or a plain number
    bool hasSoldierMatch;     // whether soldierMatch and soldierMatchMax are set

    std::string name, hitanimate, fielduseeffect, fielduseeffectname;
    int icon, useeffect, useeffanchor, fieldeffect, fieldefftype;
    script::Table table;
};
using SkillTmplPtr = std::shared_ptr<const SkillTmpl>;

}  // namespace battle
