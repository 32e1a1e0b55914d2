// Runs the use of a skill: its strikes, their hits and its end.
#include <algorithm>
#include <cmath>

#include "battle/buff/kinds/counterattack.h"
#include "battle/field.h"

namespace battle {
namespace {

constexpr double defaultMultiplier = COMBAT_CALC_UNIT;  // default damage multiplier of a strike
constexpr double mostStrikes = 64;

// Returns the only kind of unit that can strike with this usage. When another kind of unit uses the skill,
// nothing is hit and the use just ends after its time.
BUFF_OWNER OwnerOf(USAGE_TYPE usage) {
    if (usage == USAGE_TYPE::MAGIC) return BUFF_OWNER::HERO;
    if (usage == USAGE_TYPE::WEAPON) return BUFF_OWNER::WEAPON;
    return BUFF_OWNER::SOLDIER;
}

bool CanBeHit(BuffOwner& target) {
    const CombatSoldier* soldier = target.AsSoldier();
    return !soldier || soldier->Alive();
}

}  // namespace

void CombatSkill::StartUse() {
    m_state = State::OWNERS_USE;
    owner->CheckTrigger(TRIG_TIMING::BEFORE_SKILL_USE);
    if (!IsInUse()) return;  // a trigger moved the owner, which ended the use
    if (owner->AsSoldier())
        m_coldAdded =
            owner->GetSPParam(isNormal ? SP_PARAMS::BASE_SKILL_COLDTIME : SP_PARAMS::SKILL_COLDTIME);
    for (int id : m_tTmpl->userbufflist) owner->CreateBuff(*owner, id, m_nLevel);
    owner->ExCreate(*owner, m_tTmpl->userexbufflist, m_nLevel);
    if (IsInUse()) PlanStrikes();
}

void CombatSkill::StartCounter(std::vector<CounterTarget> targets) {
    m_state = State::COUNTER;
    m_counterTargets = std::move(targets);
    owner->CheckTrigger(TRIG_TIMING::BEFORE_SKILL_USE);
    if (!IsInUse()) return;
    m_strikes = {defaultMultiplier};
    AddStep(Step::END, m_tTmpl->anilength);
    AddStep(Step::HIT, std::min(m_tTmpl->hitdelay, m_tTmpl->anilength));
    ShowUse();
    WaitForStep();
}

void CombatSkill::StartParallelUse() {
    m_state = State::PARALLEL;
    owner->field->KeepSkillAlive(shared_from_this());
    PlanStrikes();
}

void CombatSkill::PlanStrikes() {
    const USAGE_TYPE usage = m_tTmpl->usage.type;
    const bool runs =
        usage != USAGE_TYPE::CHARGE && usage != USAGE_TYPE::COUNTERATK && owner->m_nType == OwnerOf(usage);
    if (runs && !m_targets.Main()) m_targets = SelectTargets(*this);
    m_strikes.assign(runs ? 1 : 0, defaultMultiplier);
    if (runs && (usage == USAGE_TYPE::NORMAL || usage == USAGE_TYPE::WEAPON)) RollStreaks();
    if (!IsInUse()) return;

    // Each hit is planned for the skill's end at the latest, because the end cancels pending hits.
    const double length = m_tTmpl->anilength,
                 count = static_cast<double>(std::max<size_t>(1, m_strikes.size()));
    AddStep(Step::END, length);
    for (size_t strike = m_strikes.size(); strike-- > 0;) {
        const double start = static_cast<double>(strike) * length / count;
        AddStep(Step::HIT, std::floor(start + std::min(m_tTmpl->hitdelay, length) / count), strike);
        if (strike > 0) AddStep(Step::SWING, std::floor(start), strike);
    }
    std::stable_sort(m_steps.begin(), m_steps.end(),
                     [](const Step& a, const Step& b) { return a.time > b.time; });
    if (runs) ShowUse();
    WaitForStep();
}

// Draws extra strikes. The owner may have several chances of extra strikes. For each of them, every strike so
// far can add another one.
void CombatSkill::RollStreaks() {
    std::optional<Streaks>& streaks = owner->m_tSPCondition.STREAK;
    if (!streaks || streaks->byKey.empty()) return;
    for (int key = streaks->byKey.rbegin()->first; key >= 1; --key) {
        const auto held = streaks->byKey.find(key);
        if (held == streaks->byKey.end()) continue;
        const ChanceTimes chance = held->second;
        streaks->streak = static_cast<double>(m_strikes.size());
        for (size_t strike = m_strikes.size(); strike > 0; --strike) {
            if (!(owner->field->RandomNum(COMBAT_CALC_UNIT) < chance.prob - owner->m_tSPCondition.SHACKLES))
                continue;
            ++streaks->streak;
            owner->CheckTrigger(TRIG_TIMING::STREAK);
            if (!IsInUse() || !streaks) return;
        }
        // The effects of STREAK triggers can change the number of strikes.
        const double count = std::clamp(std::ceil(streaks->streak), 1.0, mostStrikes);
        m_strikes.resize(static_cast<size_t>(count), chance.times);
    }
}

void CombatSkill::AddStep(Step::Kind kind, double ms, size_t strike) {
    m_steps.push_back({kind, owner->field->m_nCombatTime + ms, strike});
}

void CombatSkill::WaitForStep() {
    if (!m_steps.empty() && m_pausedAt < 0)
        owner->field->m_combatTimers.Start(m_timer, m_steps.back().time, [this] { RunNextStep(); });
}

void CombatSkill::RunNextStep() {
    const SkillPtr alive = shared_from_this();
    const Step step = m_steps.back();
    m_steps.pop_back();
    if (step.kind == Step::END) {
        if (owner->AsHero() && owner->field->editerTestCombat) owner->field->editerTestCombat->isEnd = true;
        if (m_state == State::PARALLEL || !owner->AsSoldier()) return StopUse();
        return owner->AsSoldier()->OnSkillEnded();
    }
    if (step.kind == Step::SWING)
        ShowSwing(step.strike);
    else
        Strike(step.strike);
    if (IsInUse()) WaitForStep();
}

void CombatSkill::Strike(size_t number) {
    if (m_state == State::COUNTER) {
        for (const CounterTarget& counter : std::vector<CounterTarget>(m_counterTargets))
            if (counter.target->Alive()) CounterAtkHit(*counter.target, counter.times);
        return;
    }
    HitAll(m_strikes[number]);
    if (isNormal) Pursue();
}

void CombatSkill::HitAll(double times) {
    const std::vector<double>& byTarget = m_tTmpl->usage.dmgtimes;
    const bool each = m_tTmpl->usage.type == USAGE_TYPE::MUL_TIMES && !byTarget.empty();
    size_t number = 0;
    for (BuffOwner* target : std::vector<BuffOwner*>(m_targets.list)) {
        const double rate = each ? byTarget[std::min(number, byTarget.size() - 1)] : times;
        ++number;
        if (!CanBeHit(*target)) continue;
        RunOnArrival(*target, [this, target, rate, first = number == 1] {
            if (!CanBeHit(*target)) return;
            if (first || !ShowsOnMainTargetOnly()) ShowFieldEffect(FIELD_EFF_TIMING::HIT, *target);
            const bool counts = owner->AsSoldier();
            if (counts) owner->attributes.Set(ATTR_TYPE::DMGTIMES, rate);
            Hit(*target);
            if (counts) owner->attributes.Set(ATTR_TYPE::DMGTIMES, defaultMultiplier);
        });
    }
}

// After each strike, the owner may follow up on the same targets with the skill that a pursuit effect names.
void CombatSkill::Pursue() {
    const std::optional<PursuitChance>& chance = owner->m_tSPCondition.PURSUIT;
    if (!chance || owner->IsSPParamRef(SP_PARAMS_REF::NO_PURSUIT)) return;
    if (!(owner->field->RandomNum(COMBAT_CALC_UNIT) < chance->prob)) return;
    owner->CheckTrigger(TRIG_TIMING::PURSUIT);
    if (!chance || chance->skillid <= 0) return;
    const SkillTmplPtr tmpl = owner->field->GetSoldierSkillTmpl(chance->skillid);
    const SkillPtr pursuit = tmpl ? Create(tmpl, *owner, 1) : nullptr;
    if (!pursuit) return;
    pursuit->m_targets = m_targets;
    pursuit->ShowName();
    pursuit->HitAll(defaultMultiplier);
}

void CombatSkill::CounterAtkHit(CombatSoldier& target, double times) {
    ShowFieldEffect(FIELD_EFF_TIMING::HIT, target);
    RunOnArrival(target, [this, &target, times] {
        CombatSkill* const before = std::exchange(owner->m_curSkill, this);
        owner->CheckTrigger(TRIG_TIMING::CATK_BEFORE_HIT);
        target.CheckTrigger(TRIG_TIMING::CATK_BEFORE_HIT_DEF);
        CounterAtk(*this, target, times);
        owner->CheckTrigger(TRIG_TIMING::CATK_AFTER_HIT);
        target.CheckTrigger(TRIG_TIMING::CATK_AFTER_HIT_DEF);
        owner->m_curSkill = before;
    });
}

// Calls `arrive` immediately or, for a skill with a projectile, when the projectile reaches the target.
void CombatSkill::RunOnArrival(BuffOwner& target, std::function<void()> arrive) {
    const CombatSoldier *from = owner->AsSoldier(), *to = target.AsSoldier();
    if (!m_tTmpl->projectile || !to) return arrive();
    std::optional<double> flight;
    // Flight time in seconds for projectiles of heroes and weapons, which stand beside the board. It doesn't
    // depend on the distance, because their place depends on the display, which must not change the fight.
    constexpr double fromBeside = 0.5;
    if (!from && !m_tTmpl->projectile->time) flight = fromBeside;
    Projectile::Launch(
        from ? from->GetPosition() : ProjectileStartPoint(), to->GetPosition(), *m_tTmpl->projectile,
        *owner->field, owner->isDefend, [self = shared_from_this(), arrive = std::move(arrive)] { arrive(); },
        flight);
}

void CombatSkill::StopUse() {
    const State state = std::exchange(m_state, State::IDLE);
    m_timer.Stop();
    m_steps.clear();
    m_targets = {};
    m_counterTargets.clear();
    m_pausedAt = -1;
    if (state == State::OWNERS_USE) StartCooldown();
}

void CombatSkill::StartCooldown() {
    if (m_tTmpl->atkcold > 0) m_nCold = owner->field->m_nCombatLogicTime + m_tTmpl->atkcold + m_coldAdded;
}

void CombatSkill::PauseUse() {
    if (!IsInUse() || m_pausedAt >= 0) return;
    m_pausedAt = owner->field->m_nCombatTime;
    m_timer.Stop();
}

void CombatSkill::ResumeUse() {
    if (!IsInUse() || m_pausedAt < 0) return;
    const double lost = owner->field->m_nCombatTime - std::exchange(m_pausedAt, -1);
    for (Step& step : m_steps) step.time += lost;
    WaitForStep();
}

}  // namespace battle
