#include "battle/buff/buffhandle.h"

#include "base/format.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"

namespace battle {
namespace {

// By number. A counter attack is no effect: its skill calls it.
constexpr KindPtr (*makers[])(const KindParams&) = {MakeNormalDamage,
                                                    MakeModifyAttr,
                                                    MakeTrigger,
                                                    MakeDaze,
                                                    MakeStreak,
                                                    MakeCritical,
                                                    MakeCounter,
                                                    MakeJump,
                                                    MakeDamageCorrect,
                                                    MakeDamageByRange,
                                                    MakeDamageByBuff,
                                                    MakeDispel,
                                                    MakeDamageOverTime,
                                                    MakeDamageOverTime,
                                                    MakeKill,
                                                    MakeBuffImmune,
                                                    MakeMagicDamage,
                                                    MakeMagicHeal,
                                                    MakeStop,
                                                    MakeBless,
                                                    MakeDisable,
                                                    MakeDamageByBuffedSoldier,
                                                    MakeSPParams,
                                                    MakeRaiseDead,
                                                    MakeDmgByTargetTmpl,
                                                    MakeAddStreak,
                                                    MakeMark,
                                                    MakeDmgReflection,
                                                    MakeDmgToHeal,
                                                    MakeConfuse,
                                                    MakeSummon,
                                                    MakeSPParamsRef,
                                                    MakeCollide,
                                                    MakeModifyBuffTime,
                                                    MakeBuffGroupTime,
                                                    MakeTrans,
                                                    MakeRevive,
                                                    MakeChangeSkillCold,
                                                    MakeDecay,
                                                    MakeShackles,
                                                    MakeRefuseAction,
                                                    MakePlagueDiffuse,
                                                    MakePursuit,
                                                    MakeDefenceShield,
                                                    MakeInitCountDmg,
                                                    MakeSoldierCount,
                                                    MakeSoldierRevive,
                                                    nullptr,
                                                    MakeMove2Attacker,
                                                    MakeSkillUse};
static_assert(std::size(makers) == 50);

}  // namespace

Formula KindParams::Value(const char* key) const {
    return Formula(params, key, base::Format("effect %d, %s", tmplid, key));
}
std::vector<int> KindParams::Ints(const char* key) const { return Ids(params.Sub(key)); }

std::optional<int> KindParams::MaybeInt(const char* key) const {
    return Has(key) ? std::optional(Int(key)) : std::nullopt;
}

std::unique_ptr<const EffectKind> MakeKind(int type, const KindParams& params) {
    const bool known = type >= 0 && type < static_cast<int>(std::size(makers)) && makers[type];
    return known ? makers[type](params) : nullptr;
}

}  // namespace battle
