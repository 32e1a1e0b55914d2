#include "app/views/combat/deploydrag.h"

#include "app/models/guide/guidemgr.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/touch.h"

using namespace engine;
using battle::CombatSoldier;
using battle::HexTile;

namespace {

constexpr int highlightZ = 99, draggedUnitZ = 100;
constexpr float leastDrag = 5, unitWidth = 60, unitHeight = 90;

void Pulse(Node& node) {
    node.Run(Forever(Sequence({FadeTo(0.5, 128), Wait(0.2), FadeTo(0.5, 255), Wait(0.2)})));
}

}  // namespace

DeployDrag::DeployDrag(CombatBoard& board) : board_(board) {
    listener_ = board.ListenTouch({.began = [this](const Touch& touch) { return Began(touch); },
                                   .moved = [this](const Touch& touch) { Moved(touch); },
                                   .ended = [this](const Touch& touch) { return Ended(touch), false; },
                                   .cancelled = [this](const Touch&) { Cancel(); },
                                   .swallow = false,
                                   .enabled = false});
}

void DeployDrag::SetEnabled(bool on) { listener_->enabled = on; }

// The unit whose figure is at that point (the front one if several
// overlap), otherwise the unit on the tile there.
CombatSoldier* DeployDrag::UnitAtPoint(Vec2 point) const {
    CombatSoldier* found = nullptr;
    for (const SoldierSpritePtr& sprite : board_.Units()) {
        CombatSoldier* soldier = sprite->m_tSoldier;
        if (!soldier || soldier->isDefend || !soldier->tile) continue;
        const Vec2 place = sprite->Position();
        const bool hit = std::abs(point.x - place.x) < unitWidth / 2 && point.y >= place.y &&
                         point.y < place.y + unitHeight;
        if (hit && (!found || place.y < found->position.y)) found = soldier;
    }
    if (found) return found;
    const battle::CombatMap& map = *board_.Field()->m_tMap;
    const HexTile* tile = map.Tile(battle::pixel_to_hex(map.m_Layout, point));
    return tile && tile->m_tSoldier && !tile->m_tSoldier->isDefend ? tile->m_tSoldier : nullptr;
}

bool DeployDrag::Began(const Touch& touch) {
    if (selected_ || !board_.Field()) return false;
    const Vec2 point = board_.ToLocal(touch.position);
    selected_ = UnitAtPoint(point);
    if (!selected_) return false;
    from_ = point;
    unitFrom_ = selected_->GetPosition();
    moved_ = false;
    if (const SoldierSpritePtr sprite = board_.UnitAt(*selected_->tile)) sprite->SetZ(draggedUnitZ);
    HighlightStartTiles(true);
    highlight_ = New<Image>("uicombat/bg_over.png");
    highlight_->SetPosition(board_.Centre(selected_->tile->m_tCoord));
    highlight_->SetVisible(false);
    board_.AddChild(highlight_, highlightZ);
    return true;
}

// Highlights the start tiles: empty tiles pulse, and the units on the other tiles blink.
void DeployDrag::HighlightStartTiles(bool shown) {
    const battle::CombatMap& map = *board_.Field()->m_tMap;
    int slot = 0;
    for (const NodePtr& marker : board_.Markers()) {
        const HexTile* tile = map.Tile(map.GetStartPosCoord(false, ++slot));
        marker->StopActions();
        marker->SetOpacity(255);
        if (!tile) continue;
        const SoldierSpritePtr unit = board_.UnitAt(*tile);
        if (!shown) {
            if (unit) unit->StopBlink();
        } else if (unit && unit->m_tSoldier != selected_) {
            unit->StartBlink();
        } else {
            Pulse(*marker);
        }
    }
}

DeployDrag::Target DeployDrag::FindTarget(Vec2 way) const {
    const battle::CombatMap& map = *board_.Field()->m_tMap;
    const Vec2 point = board_.Centre(selected_->tile->m_tCoord) + way;
    HexTile* tile = map.Tile(battle::pixel_to_hex(map.m_Layout, point));
    if (!tile || map.cost(*tile, selected_->isfly) < 0) return {};
    return {tile, map.GetInitPosByCoord(false, point)};
}

void DeployDrag::Moved(const Touch& touch) {
    if (!selected_) return;
    const Vec2 way = board_.ToLocal(touch.position) - from_;
    if (!moved_ && way.Length() < leastDrag) return;
    moved_ = true;
    selected_->SetPosition(unitFrom_ + way, false);
    const Target target = FindTarget(way);
    highlight_->SetVisible(target.slot > 0);
    if (target.slot) highlight_->SetPosition(board_.Centre(target.tile->m_tCoord));
}

void DeployDrag::Ended(const Touch& touch) {
    if (!selected_) return;
    if (moved_) {
        const Target target = FindTarget(board_.ToLocal(touch.position) - from_);
        const CombatSoldier* other = target.tile ? target.tile->m_tSoldier : nullptr;
        if (target.slot && target.slot != selected_->initPos &&
            (!other || board_.Field()->m_tMap->cost(*selected_->tile, other->isfly) >= 0)) {
            printInfo("Change soldier init pos from %.1f to %.1f", selected_->initPos, target.slot);
            board_.Field()->GetTeam(false)->ChangeSoldierInitPos(selected_->initPos, target.slot, true);
            hasMoved_ = true;
            Guides().Trigger();
        } else {
            printInfo("return soldier to orig pos");
            ReturnToTile();
        }
    }
    EndDrag();
}

void DeployDrag::ReturnToTile() { selected_->SetPosition(board_.Centre(selected_->tile->m_tCoord), true); }

void DeployDrag::Cancel() {
    if (!selected_) return;
    if (board_.Field()) ReturnToTile();
    EndDrag();
}

void DeployDrag::EndDrag() {
    highlight_->RemoveFromParent();
    selected_ = nullptr;
    if (board_.Field()) HighlightStartTiles(false);
}
