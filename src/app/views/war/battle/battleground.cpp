#include "app/views/war/battle/battleground.h"

#include <cmath>

#include "engine/engine.h"

using namespace engine;

void GroundStrip::Cover(Node& holder, const char* picture, float left, float right) {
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
    : ndRoot_(view, "ndRoot"), ndOutBg_(view, "ndOutBg"), ndInBg_(view, "ndInBg"), ndWall_(view, "ndWall") {}

void BattleGround::Open(bool hasWall, const Node& firstPlace, const Node& lastPlace) {
    hasWall_ = hasWall;
    ndWall_->SetVisible(hasWall);
    ndInBg_->SetVisible(hasWall);
    const float span = lastPlace.Position().x - firstPlace.Position().x,
                middle = TheEngine().VisibleSize().width / 2;
    camera_ = std::make_unique<MapCamera>(
        *ndRoot_, *ndRoot_, Rect{middle - span / 2, 0, span, 0},
        CameraOptions{.level = true, .changed = [this](const CameraViewPort&) { Update(); }});
    camera_->SetCameraViewPort({{middle, 0}});
}

void BattleGround::Update() {
    constexpr const char *outside = "combat/map/background/1006.jpg",
                         *inside = "combat/map/background/1007.jpg";
    const float left = ndRoot_->ToLocal({}).x, right = left + TheEngine().VisibleSize().width,
                edge = GroundStrip::tile / 2;
    if (!hasWall_) return outside_.Cover(*ndOutBg_, outside, left, right);
    outside_.Cover(*ndOutBg_, outside, left, std::min(right, ndOutBg_->Position().x + edge));
    inside_.Cover(*ndInBg_, inside, std::max(left, ndInBg_->Position().x - edge), right);
}
