// Effects on durations: the end of other effects, cooldowns of skills, and skills that are used immediately.
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/skill.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

struct ModifyBuffTime final : EffectKind {
    enum { OWN_SIDE = 1, OTHER_SIDE = 2 };
    int team;
    std::vector<int> groups;
    Formula time;
    explicit ModifyBuffTime(const KindParams& params)
        : team(params.Int("team")), groups(params.Ints("grouplist")), time(params.Value("time")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType == BUFF_OWNER::GRID || when != TRIG_TYPE::EFFECT) return false;
        const double ms = time.ForLevel(effect.m_nLevel);
        const bool confused = owner.AsSoldier() && owner.AsSoldier()->IsConfused();
        const bool side = owner.isDefend != confused;
        for (const auto& [bit, isDefend] : {std::pair(OWN_SIDE, side), std::pair(OTHER_SIDE, !side)}) {
            if (!(team & bit)) continue;
            for (const auto& soldier : owner.field->GetTeam(isDefend)->m_tSoldiers) {
                for (const EffectPtr& held : soldier->Buffs())
                    if (Contains(groups, held->m_tTmpl->group)) held->ShiftEnd(ms);
                for (const TriggerPtr& armed : soldier->Triggers())
                    if (Contains(groups, armed->m_tTmpl->group)) armed->ShiftEnd(ms);
            }
        }
        return true;
    }
};

// Changes the lifetime of effects of certain groups that are created later.
struct BuffGroupTime final : EffectKind {
    std::vector<int> groups;
    Formula time;
    bool absolute;  // false: a share of the current value
    explicit BuffGroupTime(const KindParams& params)
        : groups(params.Ints("grouplist")),
          time(params.Value("time")),
          absolute(params.params.Text("operate") == "absolute") {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (effect.m_tOwner->m_nType == BUFF_OWNER::GRID) return false;
        const double change = time.ForLevel(effect.m_nLevel) * (when == TRIG_TYPE::EXIT ? -1 : 1);
        for (int group : groups) {
            double& value = effect.m_tOwner->m_tSPCondition.SP_PARAMS.FindOrAdd(GroupTimeName(group));
            value += absolute ? change : value * change / COMBAT_CALC_UNIT;
        }
        return true;
    }
};

struct ChangeSkillCold final : EffectKind {
    enum { EVERY = 0, ONE = 1, ALL_BUT_NORMAL = 2 };
    int type, skilltmplid;
    double coldtime;
    explicit ChangeSkillCold(const KindParams& params)
        : type(params.Int("type", -1)),
          skilltmplid(params.Int("skilltmplid")),
          coldtime(params.Number("coldtime")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner || !effect.m_tSource->AsSoldier()) return false;
        effect.Log("ChangeSkillCold");
        effect.Log("trigger buff add skillcold time %d", type);
        for (const auto& skill : owner->skills)
            if (type == EVERY || (type == ONE && skill->m_tTmpl->id == skilltmplid) ||
                (type == ALL_BUT_NORMAL && !skill->isNormal))
                skill->AddColdTimer(coldtime);
        return true;
    }
};

// Uses a skill at once. It runs on its own timers, in parallel to what the owner is doing.
struct SkillUse final : EffectKind {
    int skillId;
    explicit SkillUse(const KindParams& params) : skillId(params.Int("skillId")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        if (when != TRIG_TYPE::EFFECT || (!owner.AsSoldier() && !owner.AsHero())) return false;
        const auto tmpl = owner.field->GetSoldierSkillTmpl(skillId);
        if (!tmpl) return false;
        if (const auto skill = CombatSkill::Create(tmpl, owner, 1)) skill->StartParallelUse();
        return true;
    }
};

}  // namespace

KindPtr MakeModifyBuffTime(const KindParams& params) { return std::make_unique<ModifyBuffTime>(params); }
KindPtr MakeBuffGroupTime(const KindParams& params) { return std::make_unique<BuffGroupTime>(params); }
KindPtr MakeChangeSkillCold(const KindParams& params) { return std::make_unique<ChangeSkillCold>(params); }
KindPtr MakeSkillUse(const KindParams& params) { return std::make_unique<SkillUse>(params); }

}  // namespace battle
