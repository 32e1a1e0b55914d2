// Kinds of buff effects. Each one is a class that is created from a template's parameters.
#pragma once
#include <memory>
#include <optional>

#include "battle/buff/formula.h"

namespace battle {

class BuffEffect;

enum class BUFFDEFINES {
    NORMAL_DAMAGE = 0,
    MODIFY_ATTR = 1,
    TRIGGER = 2,
    DAZE = 3,
    STREAK = 4,
    CRITICAL = 5,
    COUNTER = 6,
    JUMP = 7,
    DMG_CORRECT = 8,
    DMG_BY_RANGE = 9,
    DMG_BY_BUFF = 10,
    DISPEL = 11,
    DOT = 12,
    HOT = 13,
    KILL = 14,
    BUFF_IMMUNE = 15,
    MAGIC_DAMAGE = 16,
    MAGIC_HEAL = 17,
    STOP = 18,
    BLESS = 19,
    DISABLE = 20,
    DMG_BY_BUFFED_SOLDIER = 21,
    SP_PARAMS = 22,
    RAISE_DEAD = 23,
    DMG_BY_TARGET_TEMPLATE = 24,
    ADD_STREAK = 25,
    MARK = 26,
    DMG_REFLECTION = 27,
    DMG_TO_HEAL = 28,
    CONFUSE = 29,
    SUMMON = 30,
    SP_PARAMS_REF = 31,
    COLLIDE = 32,
    MODIFY_BUFF_TIME = 33,
    BUFF_GROUP_TIME = 34,
    TRANS = 35,
    REVIVE = 36,
    CHANGECOLD = 37,
    DECAY = 38,
    SHACKLES = 39,
    REFUSE_ACTION = 40,
    PLAGUE_DIFFUSE = 41,
    PURSUIT = 42,
    DEFENCESHIELD = 43,
    INITCOUNTDMG = 44,
    SOLDIERCOUNT = 45,
    SOLDIER_REVIVE = 46,
    COUNTER_ATK = 47,
    MOVE2ATTACKER = 48,
    SKILL_USE = 49
};

// The event for which an effect calls its kind.
enum class TRIG_TYPE {
    EFFECT = 1,  // the effect starts; its owner's list doesn't contain it yet
    EXIT = 2,    // the effect ends; its owner's list still contains it
    STACK = 3    // the effect is applied again
};

// The side that an effect looks at, relative to its owner.
enum class TEAM_TYPE { SAME = 1, DIFFERENT = 2 };

class EffectKind {
  public:
    virtual ~EffectKind() = default;
    // Returns whether the effect did something, which only matters for animations.
    virtual bool Run(BuffEffect& effect, TRIG_TYPE type) const = 0;
    virtual bool SurvivesDeath() const { return false; }
};

// A template's parameters as an effect kind reads them.
struct KindParams {
    script::Table params;
    int tmplid, group;

    Formula Value(const char* key) const;
    double Number(const char* key, double fallback = 0) const { return params.Number(key, fallback); }
    int Int(const char* key, int fallback = 0) const {
        return static_cast<int>(params.Number(key, fallback));
    }
    std::vector<int> Ints(const char* key) const;
    bool Has(const char* key) const { return params.Has(key); }
    std::optional<int> MaybeInt(const char* key) const;
    KindParams Nested(const script::Table& table) const { return {table, tmplid, group}; }
};

// Returns null when there is no kind with that number.
std::unique_ptr<const EffectKind> MakeEffectKind(int type, const KindParams& params);

}  // namespace battle
