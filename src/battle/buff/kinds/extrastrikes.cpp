// Effects that add strikes to an attack, or let another skill follow it (a pursuit).
#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"

namespace battle {
namespace {

struct AddStreak final : EffectKind {
    Formula value, probFunc;
    explicit AddStreak(const KindParams& params)
        : value(params.Value("value")), probFunc(params.Value("probFunc")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType != BUFF_OWNER::SOLDIER && owner.m_nType != BUFF_OWNER::WEAPON) return false;
        std::optional<Streaks>& streaks = owner.m_tSPCondition.STREAK;
        if (when != TRIG_TYPE::EXIT && streaks)
            streaks->streak += probFunc.IsFunction() ? probFunc(effect.m_nLevel, owner) : value.Number();
        return true;
    }
};

struct Pursuit final : EffectKind {
    Formula prob, probFunc;
    int skillid;
    explicit Pursuit(const KindParams& params)
        : prob(params.Value("prob")), probFunc(params.Value("probFunc")), skillid(params.Int("skillid")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Pursuit Buff trigType:%.1f", when);
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType != BUFF_OWNER::SOLDIER) return false;
        const double chance = probFunc.IsFunction() ? probFunc(effect.m_nLevel, owner) : prob.Number();
        std::optional<PursuitChance>& pursuit = owner.m_tSPCondition.PURSUIT;
        if (when != TRIG_TYPE::EXIT) {
            if (!pursuit) pursuit.emplace();
            if (skillid != 0) pursuit->skillid = skillid;
            pursuit->prob += chance;
        } else if (pursuit) {
            if (skillid != 0 && pursuit->skillid == skillid) pursuit->skillid = 0;
            pursuit->prob -= chance;
        }
        return true;
    }
};

}  // namespace

KindPtr MakeAddStreak(const KindParams& params) { return std::make_unique<AddStreak>(params); }
KindPtr MakePursuit(const KindParams& params) { return std::make_unique<Pursuit>(params); }

}  // namespace battle
