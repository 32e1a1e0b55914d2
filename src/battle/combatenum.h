// Numbers that all battle code shares with the game server's own simulation. None may be changed.
#pragma once

namespace battle {

// The unit of all chances, shares and corrections. A chance succeeds when a random number from 0 to 9999 is
// below it.
constexpr int COMBAT_CALC_UNIT = 10000;

enum class UNIT_STATUS { DEAD = 0, USESKILL = 1, WAIT = 2, MOVE = 3, DYING = 5, USEENTERSKILL = 6 };

// Bits of an effect's owner mask.
enum class BUFF_OWNER { SOLDIER = 1, HERO = 2, GRID = 4, WEAPON = 8 };

// From the attacking side's view.
enum class RESULT { NONE = 0, WIN = 1, LOSE = 2, DRAW = 3, GIVEUP = 4 };

// A unit's role in a strike.
enum class ROLE { NONE = 0, ATK = 1, DEF = 2 };

// A damage type code has the kind in bit 0 and a mask of sub-types above it. 30 covers all physical hits, 31
// all magic hits.
enum class DAMAGE_TYPE { PHYSIC = 0, MAGIC = 1 };
namespace PHYSIC_TYPE {
enum { MELEE_NORMAL = 1, RANGE_NORMAL = 2, MELEE_SKILL = 4, RANGE_SKILL = 8 };
}
namespace MAGIC_TYPE {
enum { LIGHT = 1, DARK = 2, NATURE = 4, WARCRY = 8 };
}

// Special conditions of a unit. The numbers are used in log lines and correction keys.
enum class SP_CONDITION {
    SHIELD = 1,
    DISABLE = 2,
    DAZE = 3,
    SLOW = 4,
    DMG_ADD = 5,
    DMG_MUL = 6,
    COUNTER = 7,
    CRITICAL = 9,
    STREAK = 10,
    MAX_DMG = 11,
    MIN_DMG = 12,
    DOT_ADD = 13,
    HEAL_ADD = 14,
    BUFF_IMMUNE = 15,
    STOP = 16,
    SP_PARAMS = 17,
    MARKED = 18,
    CONFUSED = 19,
    SP_PARAMS_REF = 20,
    DECAY = 21,
    SHACKLES = 22,
    REFUSE_ACTION = 23,
    PLAGUE_DIFFUSE = 24,
    PURSUIT = 25
};

// Names of summed special parameters.
namespace SP_PARAMS {
constexpr const char* SKILL_PROB = "SKILL_PROB";
constexpr const char* SKILL_COLDTIME = "SKILL_COLDTIME";
constexpr const char* BASE_SKILL_COLDTIME = "BASE_SKILL_COLDTIME";
constexpr const char* SKILL_CRITICALPROB = "SKILL_CRITICALPROB";
constexpr const char* BASE_SKILL_CRITICALPROB = "BASE_SKILL_CRITICALPROB";
constexpr const char* SKILL_RANGE = "SKILL_RANGE";
constexpr const char* BUFF_GROUP_TIME = "BUFF_GROUP_TIME_";  // followed by the group's number

// Returns the name of the parameter that changes the chance of skills of this magic school, or "" if the
// school has none.
constexpr const char* SkillProbSchool(int school) {
    return school == 1   ? "SKILL_PROB_SCHOOL1"
           : school == 2 ? "SKILL_PROB_SCHOOL2"
           : school == 4 ? "SKILL_PROB_SCHOOL4"
           : school == 8 ? "SKILL_PROB_SCHOOL8"
                         : "";
}
}  // namespace SP_PARAMS

// Names of flags that are set while an effect holds them.
namespace SP_PARAMS_REF {
constexpr const char* NO_SKILL = "NO_SKILL";
constexpr const char* NO_BASE_SKILL = "NO_BASE_SKILL";
constexpr const char* NO_PURSUIT = "NO_PURSUIT";
constexpr const char* NO_HEAL = "NO_HEAL";
}  // namespace SP_PARAMS_REF

// Encoding of a skill's field effect: timing above bit 3, target in bits 2 and 3, drawing order in bits 0 and
// 1.
enum class FIELD_EFF_TIMING { HIT = 0, USE = 1 };
enum class FIELD_EFF_TARGET { EACH = 0, SINGLE = 1 };
enum class FIELD_EFF_ZORDER { BOTTOM = 0, TOP = 1 };

enum class RULES { NORMAL = 0, BO3 = 1, ALLWIN = 2 };

// The effect that starts the escalation of long rounds, and the effect whose level shows how far it went.
namespace TIMEOUT_BUFF {
enum { TRIGGER_BUFF = 110000, EFFECT_BUFF = 110007 };
}

}  // namespace battle
