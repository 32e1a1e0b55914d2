// Effects that move a stack to another tile at once.
#include <cmath>

#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/places.h"
#include "battle/buff/kinds/strike.h"
#include "battle/field.h"
#include "battle/map.h"
#include "battle/soldier.h"

namespace battle {
namespace {

// The stacks of an effect that moves its owner relative to its source. Both are null when one of them can't
// take part.
struct OwnerAndSource {
    CombatSoldier *owner, *source;
    OwnerAndSource(BuffEffect& effect, TRIG_TYPE when)
        : owner(effect.m_tOwner->AsSoldier()), source(effect.m_tSource->AsSoldier()) {
        if (when != TRIG_TYPE::EFFECT || !owner || !source || !owner->Alive() || !source->Alive() ||
            !owner->tile || !source->tile)
            owner = source = nullptr;
    }
    explicit operator bool() const { return owner; }
};

struct Collide final : EffectKind {
    double power, powermax;
    explicit Collide(const KindParams& params)
        : power(params.Number("power")), powermax(params.Number("powermax")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Trig Buff Collide! trigType:%.1f", when);
        const OwnerAndSource pair(effect, when);
        if (!pair) return false;
        CombatField& field = *pair.owner->field;
        const CombatMap& map = *field.m_tMap;
        const HexTile &from = *pair.source->tile, &to = *pair.owner->tile;

        double push = power;
        if (0 < push && push < powermax)
            push += field.RandomNum(powermax - push + 1);
        else if (powermax < push && push < 0)
            push -= field.RandomNum(std::abs(powermax) - std::abs(push) + 1);
        const int direction =
            push > 0 ? get_direction(from.m_tCoord, to.m_tCoord) : get_direction(to.m_tCoord, from.m_tCoord);
        if (direction == 0) return false;

        // Finds the tile at a distance of the push plus one step from the source. Stacks on the way are
        // ignored.
        const HexTile* end = &from;
        for (double steps = std::abs(push) + 1; steps >= 1; --steps) {
            const HexTile* next = map.Tile(hex_neighbor(end->m_tCoord, direction));
            if (!next) break;
            end = next;
        }
        if (map.cost(*end, pair.owner->isfly) <= 0) return true;
        const int apart = hex_distance(from.m_tCoord, to.m_tCoord);
        for (HexTile* tile : map.neighbors(*end))
            if (!tile->m_tSoldier && hex_distance(tile->m_tCoord, from.m_tCoord) > apart) {
                PlaceOnTile(*pair.owner, *tile);
                break;
            }
        return true;
    }
};

// Moves the owner next to the stack that it would walk to.
struct Trans final : EffectKind {
    int moveTarget, fieldEffect;
    explicit Trans(const KindParams& params)
        : moveTarget(params.Int("moveTarget")), fieldEffect(params.Int("effect")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (when != TRIG_TYPE::EFFECT || !owner || !owner->Alive()) return false;
        const CombatSoldier* target = owner->FindMoveTarget(moveTarget);
        if (!target || !target->tile) return false;
        HexTile* tile = FindFreeNeighbour(*target->tile, owner->isfly, true, *owner->field->m_tMap);
        if (!tile) return false;
        if (fieldEffect > 0)
            owner->field->PlayFieldEffect(fieldEffect, owner->position, FIELD_EFF_ZORDER::BOTTOM);
        PlaceOnTile(*owner, *tile);
        if (fieldEffect > 0)
            owner->field->PlayFieldEffect(fieldEffect, owner->position, FIELD_EFF_ZORDER::BOTTOM);
        return true;
    }
};

// Pulls the owner onto the first free tile between its source and itself.
struct Move2Attacker final : EffectKind {
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Trig Buff Collide! trigType:%.1f", when);  // sic: the server logs the same text
        const OwnerAndSource pair(effect, when);
        if (!pair) return false;
        CombatSoldier& owner = *pair.owner;
        const CombatMap& map = *owner.field->m_tMap;
        HexTile* tile = pair.source->tile;
        while (tile && hex_distance(tile->m_tCoord, owner.tile->m_tCoord) > 1) {
            const int direction = get_direction(tile->m_tCoord, owner.tile->m_tCoord);
            if (direction == 0) break;
            tile = map.Tile(hex_neighbor(tile->m_tCoord, direction));
            if (tile && !tile->m_tSoldier) break;
        }
        if (!tile || tile == pair.source->tile) return false;

        const base::Vec2 from = hex_to_pixel(map.m_Layout, owner.tile->m_tCoord);
        const base::Vec2 to = hex_to_pixel(map.m_Layout, tile->m_tCoord);
        tile->SetSoldier(&owner);
        owner.field->ShapeChange();
        owner.SetPosition(to, false);
        constexpr double speed = 150;  // points per 100 ms
        owner.SwitchStatus(UNIT_STATUS::WAIT);  // cancels the owner's current step
        owner.Glide(from, to, std::floor(point_distance(from, to) / speed * 100));
        return true;
    }
};

}  // namespace

KindPtr MakeCollide(const KindParams& params) { return std::make_unique<Collide>(params); }
KindPtr MakeTrans(const KindParams& params) { return std::make_unique<Trans>(params); }
KindPtr MakeMove2Attacker(const KindParams&) { return std::make_unique<Move2Attacker>(); }

}  // namespace battle
