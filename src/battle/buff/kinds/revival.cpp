// Effects that bring dead or dying stacks back.
#include <cmath>

#include "base/log.h"
#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/places.h"
#include "battle/field.h"
#include "battle/map.h"
#include "battle/soldier.h"

namespace battle {
namespace {

double RevivedHitPoints(const Formula& value, const BuffEffect& effect, const CombatSoldier& owner) {
    if (!value.IsFunction()) return 0;
    return std::floor(value(effect.m_nLevel, owner.count, owner.initCount) * owner.attributes[ATTR_TYPE::HP]);
}

// Returns the tile on which a dead stack can be revived: where it died, or a neighbour of that tile. Returns
// null when the stack was never on the board.
HexTile* FindRevivalTile(const CombatSoldier& soldier, bool overDead) {
    if (!soldier.deadTile || !soldier.deadTile->m_tSoldier) return soldier.deadTile;
    return FindFreeNeighbour(*soldier.deadTile, soldier.isfly, overDead, *soldier.field->m_tMap);
}

// Adds hit points that count towards the revival of a dying stack.
struct Revive final : EffectKind {
    Formula value;
    explicit Revive(const KindParams& params) : value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner || owner->Status() != UNIT_STATUS::DYING) return false;
        if (when != TRIG_TYPE::EFFECT || owner->m_tSPCondition.DECAY > 0) return true;
        const double amount = RevivedHitPoints(value, effect, *owner);
        if (amount > 0) {
            owner->revive += amount;
            effect.EditorLog("edtCbt:Revive damage=%f", amount);
        }
        return true;
    }
};

struct SoldierRevive final : EffectKind {
    Formula value;
    explicit SoldierRevive(const KindParams& params) : value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT) return true;
        if (!owner->IsDead()) return false;
        if (owner->m_tSPCondition.DECAY > 0) return true;
        const double amount = RevivedHitPoints(value, effect, *owner);
        if (!(amount > 0)) return false;
        HexTile* tile = FindRevivalTile(*owner, true);
        if (!tile) {
            printInfo("can't find empty tile for revive");
            return false;
        }
        owner->DoRevive(amount, *tile);
        effect.EditorLog("edtCbt:Soldier Revive damage=%f", amount);
        return true;
    }
};

// Raises the dead stack's soldiers as a new stack on the side of the effect's source.
struct RaiseDead final : EffectKind {
    double percent;
    explicit RaiseDead(const KindParams& params) : percent(params.Number("percent")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT) return true;
        const double count = owner->initCount * percent / COMBAT_CALC_UNIT;
        HexTile* tile = count > 0 ? FindRevivalTile(*owner, true) : nullptr;
        if (!tile) return false;
        const auto info = owner->field->GetSoldierInfo(owner->tmplid, owner->star, owner->level);
        return info && owner->field->CreateSummonCreature(*info, effect.m_tSource->isDefend, count, *tile);
    }
};

}  // namespace

KindPtr MakeRevive(const KindParams& params) { return std::make_unique<Revive>(params); }
KindPtr MakeSoldierRevive(const KindParams& params) { return std::make_unique<SoldierRevive>(params); }
KindPtr MakeRaiseDead(const KindParams& params) { return std::make_unique<RaiseDead>(params); }

}  // namespace battle
