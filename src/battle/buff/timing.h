// The events at which units check their triggers, and the conditions that triggers can have.
#pragma once

namespace battle {

// "..._DEF" is checked on the target, right after its counterpart on the attacker.
enum class TRIG_TIMING {
    UPDATE = 1,     // fired by the trigger's own timer
    IMMEDIATE = 2,  // once, when the trigger is created
    COMBAT_START = 3,
    COMBAT_END = 4,
    BEFORE_HIT = 5,
    AFTER_HIT = 6,
    AFTER_ACCURACY = 7,
    AFTER_DAMAGE = 8,
    AFTER_CRITICAL = 9,
    BEFORE_HIT_DEF = 10,
    AFTER_HIT_DEF = 11,
    AFTER_ACCURACY_DEF = 12,
    AFTER_DAMAGE_DEF = 13,
    AFTER_CRITICAL_DEF = 14,
    DEAD = 15,
    STREAK = 16,
    BEFORE_SKILL_USE = 17,
    DODGE = 18,
    BEFORE_ACCURACY = 19,
    BEFORE_ACCURACY_DEF = 20,
    UNIT_DYING = 21,
    DYING = 22,
    PURSUIT = 23,
    COMBAT_ACTION = 24,
    CATK_BEFORE_HIT = 25,
    CATK_AFTER_HIT = 26,
    CATK_BEFORE_HIT_DEF = 27,
    CATK_AFTER_HIT_DEF = 28,
    CATK_AFTER_DAMAGE = 29,
    CATK_AFTER_DAMAGE_DEF = 30,
    UNIT_KILL = 31
};
constexpr int TRIG_TIMING_COUNT = 31;

enum class TRIG_DEFINES {
    DEFAULT = 0,
    OWNER_BUFF = 1,
    OWNER_SKILL = 2,
    ENEMY_SKILL = 3,
    ENEMY_BUFF = 4,
    HERO_FUNC = 5,
    ENERMAY_HERO_HASMAGIC = 6,
    TEAM_HAS_SOLDIER = 7
};

}  // namespace battle
