// The static parts of a board: background, tiles, markers for start positions, and obstacles.
#include "app/views/combat/combatboard.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/placement.h"

using namespace engine;

namespace {
constexpr Color freeStart{0, 255, 30}, blockedStart{253, 35, 35};
}  // namespace

Vec2 CombatBoard::Centre(const battle::Hex& hex) const {
    return battle::hex_to_pixel(field_->m_tMap->m_Layout, hex);
}

NodePtr CombatBoard::AddPicture(const std::string& picture, const battle::Hex& hex) {
    auto image = New<Image>(picture);
    image->SetPosition(Centre(hex));
    AddChild(image, 0);
    return image;
}

void CombatBoard::BuildGround(bool scenery) {
    const battle::CombatMap& map = *field_->m_tMap;
    if (scenery && map.m_tConfig->bgimage > 0) AddBackground();
    for (const auto& tile : map.Tiles()) AddPicture("uicombat/bg.png", tile->m_tCoord);
    for (int slot = 1; slot <= static_cast<int>(battle::MAP_INIT_POS.size()); ++slot) {
        const battle::Hex hex = map.GetStartPosCoord(false, slot);
        const battle::HexTile* tile = map.Tile(hex);
        const NodePtr marker = AddPicture("uicombat/bg_green.png", hex);
        marker->SetTint(tile && map.cost(*tile, false) < 0 ? blockedStart : freeStart);
        marker->SetVisible(false);
        markers_.push_back(marker);
    }
    if (scenery) AddObstacles();
}

void CombatBoard::AddBackground() {
    const std::string background = std::to_string(field_->m_tMap->m_tConfig->bgimage);
    const std::string path = "combat/map/background/" + background + ".jpg",
                      effect = "combat/map/effect/" + background;
    const auto add = [this](const NodePtr& node) {
        node->SetPosition(middle);
        AddChild(node, 0);
    };
    if (ThePictures().Find(path)) {
        const auto ground = New<Image>(path);
        GrowToScreen(*ground);
        add(ground);
    } else {
        printFlaw("load background failed: %s", path);
    }
    if (!base::TheFiles().Exists(effect + "/skeleton.json")) return;
    const SkeletonPtr skeleton = NewSkeleton(effect);
    skeleton->Play("Effect", true);
    add(skeleton);
}

// Adds the obstacles from back to front, so that the front ones cover the others.
void CombatBoard::AddObstacles() {
    const battle::CombatMap& map = *field_->m_tMap;
    for (int row = map.m_tConfig->rows - 1; row >= 0; --row)
        for (int col = map.m_tConfig->cols - 1 - ((row + 1) & 1); col >= 0; --col) {
            const battle::Hex hex = battle::roffset_to_cube(battle::EVEN, {col, row});
            const battle::HexTile* tile = map.Tile(hex);
            if (!tile || !tile->m_tObstacle) continue;
            const std::string picture =
                "combat/map/obstacle/" + std::to_string(tile->m_tObstacle->icon) + ".png";
            if (base::TheFiles().Exists(picture)) AddPicture(picture, hex);
        }
}

void CombatBoard::ShowMarkers(bool shown) {
    for (const NodePtr& marker : markers_) marker->SetVisible(shown);
}
