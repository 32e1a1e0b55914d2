// What lies on a board: the ground, its tiles, where stacks may start, and obstacles.
#include "app/views/combat/combatboard.h"
#include "app/views/combat/combatresources.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"

using namespace engine;

namespace {
constexpr float obstacleScale = 0.85f;  // less than those who fight between them
constexpr Color freeStart{0, 255, 30}, blockedStart{253, 35, 35};  // given
}  // namespace

Vec2 CombatBoard::Centre(const battle::Hex& hex) const {
    return battle::hex_to_pixel(field_->m_tMap->m_Layout, hex);
}

NodePtr CombatBoard::Place(const std::string& picture, const battle::Hex& hex) {
    auto image = New<Image>(picture);
    image->SetPosition(Centre(hex));
    AddChild(image, 0);
    return image;
}

void CombatBoard::FitTile(Node& picture) const {
    const battle::Layout& layout = field_->m_tMap->m_Layout;
    picture.SetScale(layout.size.x * std::sqrt(3.0f) / picture.GetSize().width,
                     layout.size.y * 2 / picture.GetSize().height);
}

void CombatBoard::BuildGround(bool scenery) {
    const battle::CombatMap& map = *field_->m_tMap;
    if (scenery && map.m_tConfig->bgimage > 0) AddBackground();
    for (const auto& tile : map.Tiles()) FitTile(*Place("uicombat/bg.png", tile->m_tCoord));
    for (int slot = 1; slot <= static_cast<int>(battle::MAP_INIT_POS.size()); ++slot) {
        const battle::Hex hex = map.GetStartPosCoord(false, slot);
        const battle::HexTile* tile = map.Tile(hex);
        const NodePtr marker = Place("uicombat/bg_green.png", hex);
        FitTile(*marker);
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
    if (ThePictures().Find(path)) {
        AddChild(background_ = New<Image>(path), 0);
        const std::string growth = "combat/map/corner/" + background + ".png";
        for (NodePtr& corner : corners_) {
            if (!base::TheFiles().Exists(growth)) break;
            corner = New<Image>(growth);
            corner->SetAnchor({0, 0});
            AddChild(corner, 0);
        }
        FitBackground();
    } else {
        printFlaw("load background failed: %s", path);
    }
    if (!base::TheFiles().Exists(effect + "/skeleton.json")) return;
    const SkeletonPtr skeleton = NewSkeleton(effect);
    SetUpright(*skeleton);
    skeleton->SetPosition(middle);
    skeleton->Play("Effect", true);
    AddChild(skeleton, 0);
}

// What grows in the lower corners frames the screen.
void CombatBoard::FitBackground() {
    if (!background_) return;
    const Size screen = TheEngine().VisibleSize(), size = background_->GetSize();
    background_->SetScale(std::max({1.0f, screen.width / size.width, screen.height / size.height}));
    SetUpright(*background_);
    background_->SetPosition(middle);
    float side = -1;
    for (const NodePtr& corner : corners_) {
        if (!corner) return;
        corner->SetScale(-side, 1);
        SetUpright(*corner);
        corner->SetPosition(middle + Vec2{side * screen.width, -screen.height / ScaleY()} / 2);
        side = 1;
    }
}

// The far ones first. What has a shore lies flat and runs together with its neighbours.
void CombatBoard::AddObstacles() {
    const battle::CombatMap& map = *field_->m_tMap;
    std::vector<std::pair<battle::Hex, std::string>> obstacles;
    for (int row = map.m_tConfig->rows - 1; row >= 0; --row)
        for (int col = map.m_tConfig->cols - 1 - ((row + 1) & 1); col >= 0; --col) {
            const battle::Hex hex = battle::roffset_to_cube(battle::EVEN, {col, row});
            const battle::HexTile* tile = map.Tile(hex);
            if (tile && tile->m_tObstacle)
                obstacles.emplace_back(hex, std::to_string(tile->m_tObstacle->icon));
        }
    const auto layFlat = [this](const std::string& picture, const battle::Hex& hex, float size) {
        const NodePtr flat = Place(picture, hex);
        FitTile(*flat);
        flat->SetScale(flat->ScaleX() * size, flat->ScaleY() * size);
    };
    constexpr float beyondTile = 1.16f, noGap = 1.02f;
    const auto pictureOf = [&map](const std::string& name) {
        const std::string path = CombatResources::ObstaclePicture(map.m_tConfig->bgimage, name);
        return path.empty() ? path : path + ".png";
    };
    for (const auto& [hex, icon] : obstacles)
        if (const std::string shore = pictureOf(icon + "shore"); !shore.empty())
            layFlat(shore, hex, beyondTile);
    for (const auto& [hex, icon] : obstacles) {
        const std::string picture = pictureOf(icon);
        if (picture.empty()) continue;
        if (!pictureOf(icon + "shore").empty()) {
            layFlat(picture, hex, noGap);
            continue;
        }
        const NodePtr obstacle = Place(picture, hex);
        obstacle->SetScale(obstacleScale);
        SetUpright(*obstacle);
    }
}

void CombatBoard::ShowMarkers(bool shown) {
    for (const NodePtr& marker : markers_) marker->SetVisible(shown);
}
