#include "app/views/campaignmap/warclouds.h"

#include "app/models/campaignmap/campaigncourse.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

std::shared_ptr<Image> CreateCloud(const WarMapConfig::Cloud& cloud, Node& layer) {
    auto sprite = New<Image>(cloud.icon);
    sprite->SetAnchor({0, 0});
    sprite->SetSize({cloud.rect.width, cloud.rect.height});
    sprite->SetPosition(cloud.rect.x, cloud.rect.y);
    layer.AddChild(sprite, static_cast<int>(-cloud.rect.y));
    return sprite;
}

}  // namespace

WarClouds::WarClouds(Node& layer, std::shared_ptr<const WarMapConfig> map)
    : layer_(layer), map_(std::move(map)) {
    Refresh();
}

void WarClouds::ShowArea(const WarMapConfig::Area& area, bool shown) {
    for (const WarMapConfig::Cloud* cloud : area.clouds) {
        Patch& patch = patches_[cloud];
        patch.areas += shown ? 1 : -1;
        Update(*cloud, patch);
    }
}

void WarClouds::Refresh() {
    const int64_t home = War().GetPlayerHomeCityId();
    open_.clear();
    for (const auto& [city, area] : map_->cityCloudMap)
        if (!open_.contains(area)) open_[area] = !Campaign().IsCityCantReachByBarrier(home, city);
    const auto isOpen = [this](int64_t city) {
        const auto area = map_->cityCloudMap.find(city);
        return area != map_->cityCloudMap.end() && open_[area->second];
    };
    for (const WarMapConfig::Cloud& cloud : map_->clouds) {
        if (IsPathKey(cloud.areaId)) {
            const auto [from, to] = GetPathCity(cloud.areaId);
            if (isOpen(from) || isOpen(to)) open_[cloud.areaId] = true;
        }
        const auto group = open_.find(cloud.areaId);
        Patch& patch = patches_[&cloud];
        patch.isThere = group == open_.end() || !group->second;
        Update(cloud, patch);
    }
}

void WarClouds::Update(const WarMapConfig::Cloud& cloud, Patch& patch) {
    const bool shown = patch.isThere && patch.areas > 0;
    if (shown == (patch.sprite != nullptr)) return;
    if (shown)
        patch.sprite = CreateCloud(cloud, layer_);
    else
        std::exchange(patch.sprite, nullptr)->RemoveFromParent();
}

NodePtr WarClouds::CopyOpenedClouds(const Open& before) const {
    NodePtr group;
    for (const WarMapConfig::Cloud& cloud : map_->clouds) {
        const auto was = before.find(cloud.areaId), now = open_.find(cloud.areaId);
        const bool wasOpen = was != before.end() && was->second, isOpen = now != open_.end() && now->second;
        if (wasOpen || !isOpen) continue;
        if (!group) group = New<Node>();
        CreateCloud(cloud, *group);
    }
    if (group) group->SetCascadeOpacity(true);
    return group;
}
