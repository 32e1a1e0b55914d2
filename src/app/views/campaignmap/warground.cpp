#include "app/views/campaignmap/warground.h"

#include <numbers>

#include "app/models/campaignmap/warlayers.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/tilemap.h"
#include "rules/tables/jsonfile.h"
#include "script/points.h"

using namespace engine;

namespace {

std::pair<int, int> ParseAreaKey(const std::string& text) {
    const size_t split = text.find('_');
    return {std::atoi(text.c_str()), std::atoi(text.c_str() + split + 1)};
}

}  // namespace

WarGround::WarGround(Node& layer, int64_t mapId) : obstacleLayer_(New<Node>()), roadLayer_(New<Node>()) {
    const std::string name = base::Format("campaignmap/map%d", mapId);
    layer.AddChild(TileMap::Load(name + ".tmx"));
    layer.AddChild(obstacleLayer_);
    layer.AddChild(roadLayer_);
    ReadObstacles(name + ".json");
    ReadRoads(name + "_road.json");
}

void WarGround::ReadObstacles(const std::string& file) {
    const script::Table data = ReadJsonFile(file);
    for (const script::Entry& kind : data.Sub("obsTmpl").Entries())
        for (const script::Entry& image : kind.value.AsTable().Sub("image").Entries()) {
            const script::Table row = image.value.AsTable();
            kinds_[kind.key.Text()].push_back({"campaignobs/" + row.Text("image"), script::ReadPoint(row),
                                               std::atoi(row.Text("image").c_str())});
        }
    // The file describes each object in one square. Other squares that contain the object refer to it by its
    // index in the first square's list.
    std::map<AreaKey, std::vector<Obstacle*>> own;
    const auto each = [&](auto function) {
        for (const script::Entry& area : data.Sub("obsArea").Entries())
            for (const script::Entry& entry : area.value.AsTable().Entries())
                function(ParseAreaKey(area.key.Text()), entry.value.AsTable());
    };
    each([&](AreaKey key, const script::Table& row) {
        Obstacle* obstacle = nullptr;
        if (!row.Has("refAreaTag")) {
            const Size size{static_cast<float>(row.Number("width")),
                            static_cast<float>(row.Number("height"))};
            obstacles_.push_back(
                std::make_unique<Obstacle>(Obstacle{row.Text("gid"), script::ReadPoint(row), size, {}}));
            obstacle = obstacles_.back().get();
        }
        own[key].push_back(obstacle);
    });
    each([&](AreaKey key, const script::Table& row) {
        if (!row.Has("refAreaTag")) return;
        const std::vector<Obstacle*>& named = own[ParseAreaKey(row.Text("refAreaTag"))];
        const auto place = static_cast<size_t>(row.Int("refAreaIdx") - 1);
        if (place >= named.size()) return printFlaw("%s: no obstacle %s", file, row.Text("refAreaTag"));
        if (named[place]) areas_[key].obstacles.push_back(named[place]);
    });
    for (const auto& [key, obstacles] : own)
        for (Obstacle* obstacle : obstacles)
            if (obstacle) areas_[key].obstacles.push_back(obstacle);
}

void WarGround::ReadRoads(const std::string& file) {
    const script::Table data = ReadJsonFile(file);
    for (const script::Entry& road : data.Sub("road").Entries())
        for (const script::Entry& point : road.value.AsTable().Entries()) {
            const script::Table place = point.value.AsTable();
            roads_[road.key.Int()].push_back(
                {static_cast<float>(place[1].Number()), static_cast<float>(place[2].Number())});
        }
    for (const script::Entry& area : data.Sub("area").Entries())
        for (double road : area.value.AsTable().Numbers())
            areas_[ParseAreaKey(area.key.Text())].roads.push_back(static_cast<int64_t>(road));
}

void WarGround::ShowAreas(const AreaRange& range) {
    const AreaRange former = std::exchange(shown_, range);
    former.ForEachOutside(range, [this](int x, int y) {
        std::erase(waiting_, AreaKey{x, y});
        if (const auto area = areas_.find({x, y}); area != areas_.end()) Show(area->second, false);
    });
    range.ForEachOutside(former, [this](int x, int y) {
        const auto area = areas_.find({x, y});
        if (area == areas_.end()) return;
        if (area->second.points)
            Show(area->second, true);
        else
            waiting_.push_back({x, y});
    });
}

bool WarGround::BuildNearestArea() {
    if (waiting_.empty()) return false;
    const int x = shown_.left + shown_.right, y = shown_.bottom + shown_.top;
    const auto distance = [&](AreaKey key) {
        return std::abs(2 * key.first - x) + std::abs(2 * key.second - y);
    };
    const auto nearest = std::min_element(waiting_.begin(), waiting_.end(),
                                          [&](AreaKey a, AreaKey b) { return distance(a) < distance(b); });
    const AreaKey key = *nearest;
    waiting_.erase(nearest);
    BuildRoads(key, areas_[key]);
    Show(areas_[key], true);
    return true;
}

void WarGround::Show(Area& area, bool shown) {
    if (!area.points || area.isShown == shown) return;
    area.isShown = shown;
    area.points->SetVisible(shown && IsWarLayerShown(WarLayer::Roads));
    ShowObstacles(area, shown);
}

void WarGround::ShowObstacles(Area& area, bool shown) {
    for (Obstacle* obstacle : area.obstacles) {
        const bool wasShown = obstacle->areas > 0;
        obstacle->areas += shown ? 1 : -1;
        if (obstacle->sprites.empty())
            for (const Piece& piece : kinds_[obstacle->kind]) {
                auto sprite = New<Image>(piece.frame);
                sprite->SetAnchor({0, 0});
                sprite->SetSize(obstacle->size);
                sprite->SetPosition(obstacle->place + piece.offset);
                // Within a layer, objects that are lower on the screen cover those behind them.
                constexpr int highest = 1 << 16;
                obstacleLayer_->AddChild(sprite, piece.z * highest - static_cast<int>(obstacle->place.y));
                sprite->SetVisible(IsWarLayerShown(WarLayer::Obstacles));
                obstacle->sprites.push_back(sprite);
            }
        else if (const bool isShown = obstacle->areas > 0; isShown != wasShown)
            for (const auto& sprite : obstacle->sprites)
                sprite->SetVisible(isShown && IsWarLayerShown(WarLayer::Obstacles));
    }
}

// Creates a square's part of the roads. A segment belongs to the square that contains its middle, a point of
// the road to the square that contains the point.
void WarGround::BuildRoads(AreaKey key, Area& area) {
    constexpr float pictureLength = 40;
    const auto isInside = [key](Vec2 point) {
        return AreaKey{static_cast<int>(std::floor(point.x / areaSize)),
                       static_cast<int>(std::floor(point.y / areaSize))} == key;
    };
    area.points = New<Node>();
    area.points->SetVisible(false);
    roadLayer_->AddChild(area.points, 1);
    if (!IsWarLayerShown(WarLayer::Roads)) return;
    for (int64_t road : area.roads) {
        const std::vector<Vec2>& way = roads_[road];
        for (size_t i = 1; i < way.size(); ++i) {
            if (i + 1 < way.size() && isInside(way[i])) {
                auto point = New<Image>("campaign/road_point.png");
                point->SetPosition(way[i]);
                area.points->AddChild(point);
            }
            const Vec2 along = way[i] - way[i - 1], middle = (way[i] + way[i - 1]) * 0.5f;
            if (!isInside(middle)) continue;
            auto line = New<Image>("campaign/road_line.png");
            line->SetPosition(middle);
            line->SetScale(1, along.Length() / pictureLength);
            line->SetRotation(90 - std::atan2(along.y, along.x) * 180 / std::numbers::pi_v<float>);
            roadLayer_->AddChild(line);
        }
    }
}
