#include "app/views/war/battle/battleground.h"

#include <cmath>

#include "app/controls/layoutlook.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "engine/engine.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr const char* innerGround = "combat/map/background/1007.jpg";

}  // namespace

std::string PictureOfLand(const char* picture, int64_t city) {
    return std::string("combat/map/background/") + picture + War().GetWarMapTmpl(city).Text("ground");
}

std::vector<std::string> GroundOfBattle() {
    return {PictureOfLand("1006", Campaign().nextSeen) + ".jpg", innerGround};
}

void GroundStrip::Cover(Node& holder, const std::string& picture, float left, float right) {
    const float x = holder.Position().x;
    const int first = static_cast<int>(std::floor((left - x + tile / 2) / tile)),
              last = static_cast<int>(std::ceil((right - x - tile / 2) / tile));
    for (int i = first; i <= last; ++i) {
        const auto index = static_cast<size_t>(i - first);
        if (index >= tiles_.size()) {
            tiles_.push_back(New<Image>(picture));
            tiles_.back()->SetSize({tile, tile});
            holder.AddChild(tiles_.back());
        }
        tiles_[index]->SetVisible(true);
        tiles_[index]->SetPosition(static_cast<float>(i) * tile, 0);
    }
    for (auto index = static_cast<size_t>(std::max(0, last - first + 1)); index < tiles_.size(); ++index)
        tiles_[index]->SetVisible(false);
}

BattleGround::BattleGround(Scope& view)
    : ndRoot_(view, "ndRoot"),
      ndOutBg_(view, "ndOutBg"),
      ndInBg_(view, "ndInBg"),
      ndWall_(view, "ndWall"),
      ndVillage_(view, "ndVillage") {}

void BattleGround::Open(int64_t city, bool hasWall, const Node& firstPlace, const Node& lastPlace) {
    hasWall_ = hasWall;
    outsidePicture_ = PictureOfLand("1006", city) + ".jpg";
    ndVillage_->SetVisible(!hasWall);
    if (!hasWall) ndVillage_->SetPicture(PictureOfLand("1008", city) + ".png");
    ndWall_->SetVisible(hasWall);
    ndInBg_->SetVisible(hasWall);
    const float span = StepBetween(firstPlace, lastPlace).x, middle = TheEngine().VisibleSize().width / 2;
    camera_ = std::make_unique<MapCamera>(
        *ndRoot_, *ndRoot_, Rect{middle - span / 2, 0, span, 0},
        CameraOptions{.kind = MapKind::Battle, .changed = [this](const CameraViewPort&) { Update(); }});
    camera_->SetCameraViewPort({{middle, 0}});
}

void BattleGround::Update() {
    const float left = ndRoot_->ToLocal({}).x, right = left + TheEngine().VisibleSize().width,
                edge = GroundStrip::tile / 2;
    if (!hasWall_) return outside_.Cover(*ndOutBg_, outsidePicture_, left, right);
    outside_.Cover(*ndOutBg_, outsidePicture_, left, std::min(right, ndOutBg_->Position().x + edge));
    inside_.Cover(*ndInBg_, innerGround, std::max(left, ndInBg_->Position().x - edge), right);
}
