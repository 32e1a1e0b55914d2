#include "battle/buff/buffhandle.h"

#include "base/format.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"

namespace battle {
namespace {

// Functions that create the effect kinds, indexed by effect number. Number 47, the counter attack, isn't an
// effect: the skill calls CounterAtk itself.
// clang-format off
constexpr KindPtr (*makers[])(const KindParams&) = {
    /*  0 */ MakeNormalDamage, MakeModifyAttr, MakeTrigger, MakeDaze, MakeStreak,
    /*  5 */ MakeCritical, MakeCounter, MakeJump, MakeDamageCorrect, MakeDamageByRange,
    /* 10 */ MakeDamageByBuff, MakeDispel, MakeDamageOverTime, MakeDamageOverTime, MakeKill,
    /* 15 */ MakeBuffImmune, MakeMagicDamage, MakeMagicHeal, MakeStop, MakeBless,
    /* 20 */ MakeDisable, MakeDamageByBuffedSoldier, MakeSPParams, MakeRaiseDead, MakeDmgByTargetTmpl,
    /* 25 */ MakeAddStreak, MakeMark, MakeDmgReflection, MakeDmgToHeal, MakeConfuse,
    /* 30 */ MakeSummon, MakeSPParamsRef, MakeCollide, MakeModifyBuffTime, MakeBuffGroupTime,
    /* 35 */ MakeTrans, MakeRevive, MakeChangeSkillCold, MakeDecay, MakeShackles,
    /* 40 */ MakeRefuseAction, MakePlagueDiffuse, MakePursuit, MakeDefenceShield, MakeInitCountDmg,
    /* 45 */ MakeSoldierCount, MakeSoldierRevive, nullptr, MakeMove2Attacker, MakeSkillUse
};
// clang-format on
static_assert(std::size(makers) == 50);

}  // namespace

Formula KindParams::Value(const char* key) const {
    return Formula(params, key, base::Format("effect %d, %s", tmplid, key));
}
std::vector<int> KindParams::Ints(const char* key) const { return ReadIds(params.Sub(key)); }

std::optional<int> KindParams::MaybeInt(const char* key) const {
    return Has(key) ? std::optional(Int(key)) : std::nullopt;
}

std::unique_ptr<const EffectKind> MakeEffectKind(int type, const KindParams& params) {
    const bool known = type >= 0 && type < static_cast<int>(std::size(makers)) && makers[type];
    return known ? makers[type](params) : nullptr;
}

}  // namespace battle
