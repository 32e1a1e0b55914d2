// Effects that only set conditions, which other code reads.
#include "battle/buff/conditions.h"

#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/soldier.h"

namespace battle {
namespace {

// A condition that applies while at least one effect holds it.
struct CountedCondition final : EffectKind {
    int Conditions::* count;
    int owners;  // mask of BUFF_OWNER
    const char* line;
    CountedCondition(int Conditions::* count, int owners, const char* line = nullptr)
        : count(count), owners(owners), line(line) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (line) effect.Log(line);
        if (!(owners & static_cast<int>(effect.m_tOwner->m_nType))) return false;
        int& held = effect.m_tOwner->m_tSPCondition.*count;
        if (when != TRIG_TYPE::EXIT)
            ++held;
        else if (held > 0)
            --held;
        return true;
    }
};

struct Streak final : EffectKind {
    int streakKey;
    Formula prob;
    double times;
    explicit Streak(const KindParams& params)
        : streakKey(params.Int("streakKey", 1)), prob(params.Value("prob")), times(params.Number("times")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Streak Buff trigType:%.1f", when);
        const BUFF_OWNER owner = effect.m_tOwner->m_nType;
        if (owner != BUFF_OWNER::SOLDIER && owner != BUFF_OWNER::WEAPON) return false;
        const double chance = prob.ForLevel(effect.m_nLevel);
        std::optional<Streaks>& streaks = effect.m_tOwner->m_tSPCondition.STREAK;
        if (when != TRIG_TYPE::EXIT) {
            if (!streaks) streaks.emplace();
            ChanceTimes& record = streaks->byKey[streakKey];
            record.prob += chance;
            record.times += times;
        } else if (streaks && streaks->byKey.contains(streakKey)) {
            ChanceTimes& record = streaks->byKey[streakKey];
            record.prob -= chance;
            record.times -= times;
        }
        return true;
    }
};

// The chance of counter attacks or of critical hits. All effects of one kind add to the same record.
struct Chance final : EffectKind {
    std::optional<ChanceTimes> Conditions::* record;
    SP_CONDITION number;
    Formula prob, probFunc, times;
    Chance(std::optional<ChanceTimes> Conditions::* record, SP_CONDITION number, const KindParams& params)
        : record(record),
          number(number),
          prob(params.Value("prob")),
          probFunc(params.Value("probFunc")),
          times(params.Value("times")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        effect.Log("Counter Buff trigType:%.1f", when);  // the server logs this line for both kinds
        effect.Log("SP Condition %.1f Buff trigType:%.1f", number, when);
        if (owner.m_nType != BUFF_OWNER::SOLDIER) return false;
        const double chance = probFunc.IsFunction() ? probFunc(effect.m_nLevel, owner) : prob.Number();
        const double extra = times(effect.m_nLevel, owner);
        std::optional<ChanceTimes>& held = owner.m_tSPCondition.*record;
        if (when != TRIG_TYPE::EXIT) {
            if (!held) held.emplace();
            held->prob += chance;
            held->times += extra;
            effect.Log("SP Condition %.1f buff added prob %.1f times %.1f", number, chance, extra);
        } else if (held) {
            held->prob -= chance;
            held->times -= extra;
        }
        return true;
    }
};

constexpr int soldiers = static_cast<int>(BUFF_OWNER::SOLDIER);
constexpr int everyone = soldiers | static_cast<int>(BUFF_OWNER::HERO) | static_cast<int>(BUFF_OWNER::WEAPON);

}  // namespace

KindPtr MakeDaze(const KindParams&) {
    return std::make_unique<CountedCondition>(&Conditions::DAZE, soldiers);
}
KindPtr MakeStop(const KindParams&) {
    return std::make_unique<CountedCondition>(&Conditions::STOP, soldiers);
}
KindPtr MakeBless(const KindParams&) {
    return std::make_unique<CountedCondition>(&Conditions::MAX_DMG, soldiers);
}
KindPtr MakeDisable(const KindParams&) {
    return std::make_unique<CountedCondition>(&Conditions::DISABLE, everyone, "trig buff effect disable");
}
KindPtr MakeStreak(const KindParams& params) { return std::make_unique<Streak>(params); }
KindPtr MakeCounter(const KindParams& params) {
    return std::make_unique<Chance>(&Conditions::COUNTER, SP_CONDITION::COUNTER, params);
}
KindPtr MakeCritical(const KindParams& params) {
    return std::make_unique<Chance>(&Conditions::CRITICAL, SP_CONDITION::CRITICAL, params);
}

}  // namespace battle
