// Effects on other effects: removing them and preventing new ones.
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"

namespace battle {
namespace {

struct Dispel final : EffectKind {
    std::vector<int> groups;
    double buffnum;
    explicit Dispel(const KindParams& params)
        : groups(params.Ints("grouplist")), buffnum(params.Number("buffnum")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType == BUFF_OWNER::GRID) return false;
        if (when != TRIG_TYPE::EFFECT) return true;
        struct Candidate {
            EffectPtr effect;
            TriggerPtr trigger;
        };
        std::vector<Candidate> candidates;
        for (const EffectPtr& held : owner.Buffs())
            if (Contains(groups, held->m_tTmpl->group)) candidates.push_back({held, nullptr});
        for (const TriggerPtr& armed : owner.Triggers())
            if (Contains(groups, armed->m_tTmpl->group)) candidates.push_back({nullptr, armed});
        for (double left = buffnum; left > 0 && !candidates.empty(); --left) {
            const Candidate drawn = owner.field->TakeRandomElement(candidates);
            if (drawn.effect)
                owner.EndBuff(*drawn.effect);
            else
                owner.RemoveTrigger(*drawn.trigger);
        }
        return true;
    }
};

struct BuffImmune final : EffectKind {
    std::vector<int> groups;
    double prob;
    explicit BuffImmune(const KindParams& params)
        : groups(params.Ints("grouplist")), prob(params.Number("prob")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (effect.m_tOwner->m_nType == BUFF_OWNER::GRID) return false;
        Immunity& immunity = effect.m_tOwner->m_tSPCondition.BUFF_IMMUNE;
        immunity.prob = prob;  // the latest effect sets the chance, also when it ends
        if (when == TRIG_TYPE::EFFECT)
            for (int group : groups) ++immunity.immuneList[group];
        if (when == TRIG_TYPE::EXIT)
            for (int group : groups) {
                auto held = immunity.immuneList.find(group);
                if (held != immunity.immuneList.end() && --held->second <= 0) immunity.immuneList.erase(held);
            }
        return true;
    }
};

}  // namespace

KindPtr MakeDispel(const KindParams& params) { return std::make_unique<Dispel>(params); }
KindPtr MakeBuffImmune(const KindParams& params) { return std::make_unique<BuffImmune>(params); }

}  // namespace battle
