#include "app/views/war/battle/battleground.h"

#include <cmath>

#include "app/controls/layoutlook.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "engine/picture.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr const char* innerGround = "combat/map/background/1007.jpg";

}  // namespace

std::string PictureOfLand(const char* picture, int64_t city) {
    const std::string path = std::string("combat/map/background/") + picture, delivered = path + ".jpg";
    if (ThePictures().Has(delivered)) return delivered;
    return path + War().GetWarMapTmpl(city).ground("meadow") + ".jpg";
}

std::vector<std::string> GroundOfBattle() {
    return {PictureOfLand("1006", Campaign().nextSeen), innerGround};
}

Image& GroundStrip::EnsureTile(Node& holder, const std::string& picture, size_t index) {
    if (index >= tiles_.size()) {
        tiles_.push_back(New<Image>(picture));
        if (square_) tiles_.back()->SetSize({*square_, *square_});
        holder.AddChild(tiles_.back());
    }
    return *tiles_[index];
}

void GroundStrip::PlaceTiles(Node& holder, const std::string& picture, Side side, float apart, float anchor) {
    const float left = holder.ToLocal({}).x / apart + anchor,
                right = holder.ToLocal({TheEngine().VisibleSize().width, 0}).x / apart + anchor;
    int first = static_cast<int>(std::floor(left)), last = static_cast<int>(std::ceil(right)) - 1;
    if (side == Side::Left) last = std::min(last, 0);
    if (side == Side::Right) first = std::max(first, 0);
    size_t index = 0;
    for (int i = first; i <= last; ++i) {
        Image& tile = EnsureTile(holder, picture, index++);
        tile.SetAnchor({anchor, 0.5f});
        tile.SetPosition(static_cast<float>(i) * apart, 0);
        tile.SetVisible(true);
    }
    for (; index < tiles_.size(); ++index) tiles_[index]->SetVisible(false);
}

void GroundStrip::CoverWithTiles(Node& holder, const std::string& picture, Side side) {
    constexpr float square = 1024;
    square_ = square;
    PlaceTiles(holder, picture, side, square, 0.5f);
}

void GroundStrip::CoverWithPictures(Node& holder, const std::string& picture, Side side, float anchor,
                                    float apart) {
    if (apart <= 0) apart = EnsureTile(holder, picture, 0).GetSize().width;
    if (apart > 0) PlaceTiles(holder, picture, side, apart, anchor);
}

BattleGround::BattleGround(Scope& view)
    : ndRoot_(view, "ndRoot"),
      ndOutBg_(view, "ndOutBg"),
      ndInBg_(view, "ndInBg"),
      ndWall_(view, "ndWall"),
      ndVillage_(view, "ndVillage") {}

void BattleGround::Open(int64_t city, bool hasWall, const Node& firstPlace, const Node& lastPlace) {
    hasWall_ = hasWall;
    outsidePicture_ = PictureOfLand("1006", city);
    ndVillage_->SetVisible(!hasWall);
    if (!hasWall) ndVillage_->SetPicture(PictureOfLand("1008", city));
    ndWall_->SetVisible(hasWall);
    ndInBg_->SetVisible(hasWall);
    const float span = OffsetBetween(firstPlace, lastPlace).x, middle = TheEngine().VisibleSize().width / 2;
    camera_ = std::make_unique<MapCamera>(
        *ndRoot_, *ndRoot_, Rect{middle - span / 2, 0, span, 0},
        CameraOptions{.kind = MapKind::Battle, .changed = [this](const CameraViewPort&) { Update(); }});
    camera_->SetCameraViewPort({{middle, 0}});
}

void BattleGround::Update() {
    using Side = GroundStrip::Side;
    outside_.CoverWithTiles(*ndOutBg_, outsidePicture_, hasWall_ ? Side::Left : Side::Both);
    if (hasWall_) inside_.CoverWithTiles(*ndInBg_, innerGround, Side::Right);
}
