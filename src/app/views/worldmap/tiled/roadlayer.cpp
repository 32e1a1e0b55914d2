#include <numbers>

#include "app/views/worldmap/tiled/tiledlayers.h"
#include "base/log.h"

using namespace engine;

namespace {

bool IsGround(const std::string& group) {
    return group.find("ground") != std::string::npos || group == "road" || group == "shadow";
}

// The bounding box of an object that is rotated about its lower left corner.
Rect BoxOf(const TileMapData::Object& object) {
    const float turn = -object.turn * std::numbers::pi_v<float> / 180;
    Vec2 low = object.position, high = low;
    for (const Vec2 corner : {Vec2{object.size.width, 0}, Vec2{0, object.size.height},
                              Vec2{object.size.width, object.size.height}}) {
        const Vec2 point = object.position + Vec2{corner.x * std::cos(turn) - corner.y * std::sin(turn),
                                                  corner.x * std::sin(turn) + corner.y * std::cos(turn)};
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float NumberProperty(const std::map<std::string, std::string>& properties, const char* name) {
    const auto found = properties.find(name);
    return found == properties.end() ? 0 : std::strtof(found->second.c_str(), nullptr);
}

}  // namespace

void RoadLayer::initByMap(const TiledGround& ground) {
    ground_ = ground;
    int z = 0;
    for (const TileMapData::ObjectGroup& group : ground.m_tiledMap->groups) {
        if (!IsGround(group.name)) continue;
        auto layer = New<Node>();
        layer->SetPosition(group.offset);
        AddChild(layer, ++z);
        for (const TileMapData::Object& object : group.objects) {
            const Rect box = BoxOf(object);
            const auto area = [](float at) {
                return std::max(0, static_cast<int>(std::floor(at / TiledGround::areaSize)));
            };
            for (int x = area(box.x); x <= area(box.x + box.width); ++x)
                for (int y = area(box.y); y <= area(box.y + box.height); ++y)
                    areas_[{x, y}].push_back(things_.size());
            things_.push_back({&object, layer.get(), nullptr});
        }
    }
    printInfo("total object %.1f", static_cast<double>(things_.size()));
}

void RoadLayer::UpdateArea(int x, int y, bool isShown) {
    const auto area = areas_.find({x, y});
    if (area == areas_.end()) return;
    for (const size_t index : area->second) {
        Thing& thing = things_[index];
        if (isShown) {
            if (!thing.node) {
                thing.node = Make(thing);
                ++visible_;
            }
            ++thing.areas;
        } else if (thing.node && --thing.areas <= 0) {
            std::exchange(thing.node, nullptr)->RemoveFromParent();
            --visible_;
        }
    }
}

NodePtr RoadLayer::Make(const Thing& thing) const {
    const TileMapData::Object& object = *thing.object;
    const auto properties = ground_.m_tiledMap->PropertiesOf(object.tile);
    auto node = New<Node>();
    node->SetPosition(object.position);
    node->SetRotation(object.turn);
    const auto picture = properties.find("image");
    if (picture != properties.end()) {
        auto sprite = New<Image>(picture->second);
        const float width = NumberProperty(properties, "tilewidth"),
                    height = NumberProperty(properties, "tileheight");
        const float mirrorX = object.tile & TileMapData::mirroredX ? -1.f : 1.f,
                    mirrorY = object.tile & TileMapData::mirroredY ? -1.f : 1.f;
        if (width > 0 && height > 0)
            sprite->SetScale(mirrorX * object.size.width / width, mirrorY * object.size.height / height);
        sprite->SetPosition(object.size.width / 2, object.size.height / 2);
        node->AddChild(sprite);
    }
    thing.layer->AddChild(node, static_cast<int>(-object.position.y));
    return node;
}

namespace {
const ViewClass roadLayerView{"worldmap.roadlayer", {}, Make<RoadLayer>};
}
