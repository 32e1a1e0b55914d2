// Hit points of a stack: losses, gains and revival.
#include <algorithm>
#include <cmath>

#include "battle/field.h"

namespace battle {

double CombatSoldier::HpPerSoldier() const { return std::max(1.0, attributes[ATTR_TYPE::HP]); }

void CombatSoldier::Damage(double amount, bool critical, bool noAmplify) {
    if (!std::isfinite(amount)) return Log("soldier", "refused amount %f", amount);
    if (amount > 0 && !noAmplify)
        amount = std::floor(amount + amount * attributes[ATTR_TYPE::HEAL_AMP] / COMBAT_CALC_UNIT);
    m_changes.push_back({amount, critical, enemy});
    constexpr double delay = 0.5;
    if (!m_damageTimer.IsRunning())
        field->m_combatTimers.Start(m_damageTimer, field->m_nCombatTime + delay, [this] { ApplyChanges(); });
}

bool CombatSoldier::CanBeKill(double amount) const {
    return count * attributes[ATTR_TYPE::HP] + hp <= amount;
}

void CombatSoldier::ApplyChanges() {
    m_damageTimer.Stop();  // changes that are caused here get a new timer
    for (const Change& change : std::exchange(m_changes, {})) Apply(change);
}

void CombatSoldier::Apply(const Change& change) {
    if (!Alive()) return;
    const double oldCount = count, oldHp = hp;
    if (change.amount < 0)
        LoseHitPoints(-change.amount);
    else
        GainHitPoints(change.amount);
    Log("soldier", "soldier:%.1f change count from %.1f(hp %.1f) to %.1f(hp %.1f):", id, oldCount, oldHp,
        count, hp);
    if (m_sprSoldier) m_sprSoldier->AddCost(change.critical, count - oldCount);
    if (Alive()) return;
    if (m_sprSoldier) m_sprSoldier->ShowDeath(change.enemy);
    SwitchStatus(UNIT_STATUS::DYING);
    if (change.enemy) change.enemy->CheckTrigger(TRIG_TIMING::UNIT_KILL);
}

void CombatSoldier::LoseHitPoints(double amount) {
    const double whole = HpPerSoldier();
    hp -= amount;
    if (hp > 0) return;
    const double lost = std::floor(-hp / whole) + 1;
    hp = lost < count ? hp + lost * whole : whole;
    count = std::max(0.0, count - lost);
}

void CombatSoldier::GainHitPoints(double amount) {
    const double whole = HpPerSoldier();
    hp += amount;
    if (hp > whole && count < initCount) {
        const double risen = std::min(std::ceil(hp / whole) - 1, std::ceil(initCount - count));
        hp -= risen * whole;
        count = std::min(initCount, count + risen);
    }
    hp = std::min(hp, whole);
}

void CombatSoldier::DoRevive(double amount, HexTile& where) {
    if (!IsDead()) return;
    deadTile = &where;
    ReviveWith(amount);
}

void CombatSoldier::ReviveWith(double amount) {
    SwitchStatus(UNIT_STATUS::WAIT);
    count = 1;
    hp = 0;
    Damage(amount);
    if (!m_sprSoldier) return;
    m_sprSoldier->ShowCount(true);
    m_sprSoldier->PlayEffect("combatappear", 1);
}

}  // namespace battle
