#include "app/controls/listening.h"
#include "app/views/worldmap/tiled/tiledlayers.h"
#include "base/log.h"
#include "engine/action.h"

using namespace engine;

namespace {
constexpr float cellSize = 32, sight = 450;
}

void TiledClouds::initByMap(const TiledGround& ground) {
    ground_ = ground;
    const Size size = ground.m_tiledMap->Pixels();
    columns_ = static_cast<int>(std::ceil(size.width / cellSize));
    rows_ = static_cast<int>(std::ceil(size.height / cellSize));
    SetFrequenceCall(*this, 0.3, [this] {
        if (const std::optional<Vec2> player = ground_.player()) HideCloudsAround(*player);
    });
}

TiledClouds::Range TiledClouds::RangeOf(const Rect& box) const {
    const auto cell = [](float at, int count) { return std::clamp(static_cast<int>(at), 0, count - 1); };
    return {cell(std::floor(box.x / cellSize), columns_),
            cell(std::ceil((box.x + box.width) / cellSize), columns_),
            cell(std::floor(box.y / cellSize), rows_),
            cell(std::ceil((box.y + box.height) / cellSize), rows_)};
}

void TiledClouds::HideCloudsAround(Vec2 around) {
    const Range range = RangeOf({around.x - sight, around.y - sight, 2 * sight, 2 * sight});
    for (int row = range.bottom; row <= range.top; ++row)
        for (int column = range.left; column <= range.right; ++column) {
            const Vec2 point{static_cast<float>(column) * cellSize, static_cast<float>(row) * cellSize};
            const int cell = row * columns_ + column;
            if (point.Distance(around) >= sight || !cleared_.insert(cell).second) continue;
            const auto cloud = shown_.find(cell);
            if (cloud == shown_.end()) continue;
            cloud->second->Run(Sequence({FadeOut(0.5), Call([this, sprite = cloud->second.get()] {
                                             sprite->SetVisible(false);
                                             idle_.push_back(std::static_pointer_cast<Image>(sprite->Self()));
                                         })}));
            shown_.erase(cloud);
        }
}

void TiledClouds::HideCloud(int cell) {
    const auto cloud = shown_.find(cell);
    if (cloud == shown_.end()) return;
    cloud->second->SetVisible(false);
    idle_.push_back(cloud->second);
    shown_.erase(cloud);
}

void TiledClouds::UpdateArea(int x, int y, bool isShown) {
    constexpr float area = TiledGround::areaSize;
    const Range range = RangeOf({static_cast<float>(x) * area, static_cast<float>(y) * area, area, area});
    printInfo("%s pos %d,%d: cells %d,%d to %d,%d", isShown ? "show" : "hide", x, y, range.left, range.bottom,
              range.right, range.top);
    for (int row = range.bottom; row <= range.top; ++row)
        for (int column = range.left; column <= range.right; ++column) {
            const int cell = row * columns_ + column;
            if (!isShown || cleared_.contains(cell)) {
                HideCloud(cell);
                continue;
            }
            std::shared_ptr<Image>& cloud = shown_[cell];
            if (!cloud && !idle_.empty()) {
                cloud = idle_.back();
                idle_.pop_back();
            } else if (!cloud) {
                AddChild(cloud = New<Image>("campaign/cloud1.png"));
            }
            cloud->SetVisible(true);
            cloud->SetOpacity(255);
            cloud->SetPosition(static_cast<float>(column) * cellSize, static_cast<float>(row) * cellSize);
        }
}

namespace {
const ViewClass tiledCloudsView{"worldmap.cloudlayer",
                                {.resources = {{"campaign", "spritesheet", "spritesheets/campaign.plist",
                                                "spritesheets/campaign.pvr.ccz"}}},
                                Make<TiledClouds>};
}
