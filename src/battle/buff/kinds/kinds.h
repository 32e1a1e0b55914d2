// Factory functions of the effect kinds. The table in buffhandle.cpp refers to them.
#pragma once
#include "battle/buff/buffhandle.h"

namespace battle {

using KindPtr = std::unique_ptr<const EffectKind>;

KindPtr MakeNormalDamage(const KindParams& params);
KindPtr MakeModifyAttr(const KindParams& params);
KindPtr MakeTrigger(const KindParams& params);
KindPtr MakeDaze(const KindParams& params);
KindPtr MakeStreak(const KindParams& params);
KindPtr MakeCritical(const KindParams& params);
KindPtr MakeCounter(const KindParams& params);
KindPtr MakeJump(const KindParams& params);
KindPtr MakeDamageCorrect(const KindParams& params);
KindPtr MakeDamageByRange(const KindParams& params);
KindPtr MakeDamageByBuff(const KindParams& params);
KindPtr MakeDispel(const KindParams& params);
KindPtr MakeDamageOverTime(const KindParams& params);
KindPtr MakeKill(const KindParams& params);
KindPtr MakeBuffImmune(const KindParams& params);
KindPtr MakeMagicDamage(const KindParams& params);
KindPtr MakeMagicHeal(const KindParams& params);
KindPtr MakeStop(const KindParams& params);
KindPtr MakeBless(const KindParams& params);
KindPtr MakeDisable(const KindParams& params);
KindPtr MakeDamageByBuffedSoldier(const KindParams& params);
KindPtr MakeSPParams(const KindParams& params);
KindPtr MakeRaiseDead(const KindParams& params);
KindPtr MakeDmgByTargetTmpl(const KindParams& params);
KindPtr MakeAddStreak(const KindParams& params);
KindPtr MakeMark(const KindParams& params);
KindPtr MakeDmgReflection(const KindParams& params);
KindPtr MakeDmgToHeal(const KindParams& params);
KindPtr MakeConfuse(const KindParams& params);
KindPtr MakeSummon(const KindParams& params);
KindPtr MakeSPParamsRef(const KindParams& params);
KindPtr MakeCollide(const KindParams& params);
KindPtr MakeModifyBuffTime(const KindParams& params);
KindPtr MakeBuffGroupTime(const KindParams& params);
KindPtr MakeTrans(const KindParams& params);
KindPtr MakeRevive(const KindParams& params);
KindPtr MakeChangeSkillCold(const KindParams& params);
KindPtr MakeDecay(const KindParams& params);
KindPtr MakeShackles(const KindParams& params);
KindPtr MakeRefuseAction(const KindParams& params);
KindPtr MakePlagueDiffuse(const KindParams& params);
KindPtr MakePursuit(const KindParams& params);
KindPtr MakeDefenceShield(const KindParams& params);
KindPtr MakeInitCountDmg(const KindParams& params);
KindPtr MakeSoldierCount(const KindParams& params);
KindPtr MakeSoldierRevive(const KindParams& params);
KindPtr MakeMove2Attacker(const KindParams& params);
KindPtr MakeSkillUse(const KindParams& params);

}  // namespace battle
