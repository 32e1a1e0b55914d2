// Movement of stacks.
#include <algorithm>
#include <cmath>

#include "battle/field.h"

namespace battle {
namespace {

// Returns a stack's delay before its first step, in ms. All stacks start to act in the same frame. Without
// different delays, attackers would always strike first, and equal stacks would strike in the same frame,
// where only one of the strikes counts. The delay depends on the seed, but doesn't draw a random number.
double FirstStepDelay(const CombatSoldier& soldier) {
    constexpr uint32_t spread = 2654435761u, longest = 100;  // ms
    return Random::NextSeed(soldier.field->m_random.m_nSeed + spread * static_cast<uint32_t>(soldier.id)) %
           longest;
}

}  // namespace

const std::vector<SoldierPtr>& CombatSoldier::Enemies() const {
    return field->GetTeam(isDefend == IsConfused())->m_tSoldiers;
}

int CombatSoldier::ResolveMoveRule(int rule) const {
    if (rule == 0) rule = info.moveTarget;
    const bool known = rule >= static_cast<int>(MOVE_TARGET::NEAREST_ENEMY) &&
                       rule <= static_cast<int>(MOVE_TARGET::FARTHEST_ENEMY);
    return known ? rule : static_cast<int>(MOVE_TARGET::NEAREST_ENEMY);
}

bool CombatSoldier::HasEnemyInReach() const {
    const double reach = BaseReach();
    for (const SoldierPtr& enemyStack : Enemies())
        if (enemyStack.get() != this && enemyStack->Alive() && enemyStack->tile &&
            hex_distance(tile->m_tCoord, enemyStack->tile->m_tCoord) <= reach)
            return true;
    return false;
}

CombatSoldier* CombatSoldier::FindMoveTarget(int rule) {
    rule = ResolveMoveRule(rule);
    if (!tile || (rule != static_cast<int>(MOVE_TARGET::FARTHEST_ENEMY) && HasEnemyInReach())) return nullptr;
    return PickMoveTarget(rule);
}

CombatSoldier* CombatSoldier::PickMoveTarget(int rule) const {
    CombatSoldier* chosen = nullptr;
    int best = 0;
    for (const SoldierPtr& other : Enemies()) {
        if (other.get() == this || !other->Alive() || !other->tile) continue;
        if (other->IsMarkedFor(*this)) return other.get();
        // Chooses the stack with the lowest value. The value is the distance, or the negative distance for
        // FARTHEST_ENEMY. RANGED_FIRST adds `after` to all types that aren't ranged, so that they come last.
        constexpr int after = 1000;
        int value = hex_distance(tile->m_tCoord, other->tile->m_tCoord);
        if (rule == static_cast<int>(MOVE_TARGET::FARTHEST_ENEMY)) value = -value;
        if (rule == static_cast<int>(MOVE_TARGET::RANGED_FIRST) && other->type != SOLDIER_TYPE::RANGED)
            value += after;
        if (chosen && value >= best) continue;
        best = value;
        chosen = other.get();
    }
    return chosen;
}

void CombatSoldier::TryMove() {
    if (!tile || m_tSPCondition.DAZE > 0 || m_tSPCondition.STOP > 0 || !(attributes[ATTR_TYPE::SPEED] > 0))
        return;
    const int rule = ResolveMoveRule(0);
    const bool farthest = rule == static_cast<int>(MOVE_TARGET::FARTHEST_ENEMY);
    if (!farthest && HasEnemyInReach()) return;
    if (m_shapeSeen != field->m_nShapeCount || !m_moveTarget || !m_moveTarget->Alive() ||
        !m_moveTarget->tile) {
        m_moveTarget = PickMoveTarget(rule);
        m_shapeSeen = field->m_nShapeCount;
    }
    if (!m_moveTarget) return;
    if (farthest && hex_distance(tile->m_tCoord, m_moveTarget->tile->m_tCoord) <= BaseReach()) return;
    if (HexTile* step = field->m_tMap->FindNextStep(*tile, *m_moveTarget->tile, isfly)) StartMove(*step);
}

void CombatSoldier::StartMove(HexTile& step) {
    constexpr double unit = 500;  // ms for a cost of 1 at speed 1
    constexpr double least = 2;  // ms; a step must not end in the frame in which it began
    const double cost = field->m_tMap->cost(step, isfly);
    const Point from = position, to = hex_to_pixel(field->m_tMap->m_Layout, step.m_tCoord);
    if (!step.SetSoldier(this)) return;
    SwitchStatus(UNIT_STATUS::MOVE);
    const double duration = std::max(least, std::floor(unit * cost / attributes[ATTR_TYPE::SPEED])) +
                            (moveEndTime < 0 ? FirstStepDelay(*this) : 0);
    position = to;
    m_way = {from, to, field->m_nCombatTime, duration};
    if (m_sprSoldier) {
        m_sprSoldier->SetDirection(to.x - from.x);
        m_sprSoldier->PlayAnimation("walk", true);
    }
    field->m_combatTimers.Start(m_statusTimer, field->m_nCombatTime + duration, [this] { Arrive(); });
}

void CombatSoldier::Arrive() {
    moveEndTime = field->m_nCombatTime;
    SwitchStatus(UNIT_STATUS::WAIT);
}

}  // namespace battle
