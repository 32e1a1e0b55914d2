#include "app/views/worldmap/groundlayer.h"

#include "app/controls/app.h"
#include "app/controls/portraitutil.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/baseobstacle.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "app/views/worldmap/playernode.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/touch.h"
#include "rules/records/perplayer.h"

using namespace engine;

GroundLayer::GroundLayer(MapScene& scene) : scene(scene), pathfinder(scene.m_tMapConfig) {
    SetAnchor({0, 0});
    SetSize({scene.m_tMapConfig->width, scene.m_tMapConfig->height});
}

GroundLayer::~GroundLayer() = default;

// ---- areas

AreaRange GroundLayer::AreasAround(const CameraViewPort& v, Size screen) {
    constexpr float margin = areaSize / 2.f;
    const Vec2 half{screen.width / 2 / v.scale + margin, screen.height / 2 / v.scale + margin};
    const Vec2 low = (v.pos - half) / areaSize, high = (v.pos + half) / areaSize;
    return {static_cast<int>(std::floor(low.x)), static_cast<int>(std::floor(low.y)),
            static_cast<int>(std::ceil(high.x)), static_cast<int>(std::ceil(high.y))};
}

void GroundLayer::ShowAreas(const AreaRange& range) {
    if (range == shown_) return;
    const AreaRange former = std::exchange(shown_, range);
    former.ForEachOutside(range, [this](int x, int y) {
        UpdateArea(x, y, false);
    });  // hides areas first, so that their objects can be reused
    range.ForEachOutside(former, [this](int x, int y) { UpdateArea(x, y, true); });
}

void GroundLayer::UpdateArea(int x, int y, bool visible) {
    const auto& areas = scene.m_tMapConfig->obsArea;
    const std::string key = AreaKey(x, y);
    const auto area = areas.find(key);
    if (area == areas.end()) return;
    for (size_t i = 0; i < area->second.size(); ++i) {
        const ObstacleEntry& own = area->second[i];
        const ObstacleEntry* meant = scene.m_tMapConfig->ResolveReference(own);
        if (!meant) {
            printFlaw("area %s of map %d has no obstacle %d", own.refAreaTag, scene.m_nMapId, own.refAreaIdx);
            continue;
        }
        ShownObject& thing =
            things_[own.refAreaTag.empty() ? key + "_" + std::to_string(i + 1)
                                           : own.refAreaTag + "_" + std::to_string(own.refAreaIdx)];
        if (visible && thing.areas++ == 0) ShowObject(thing, *meant);
        if (!visible && --thing.areas == 0) HideObject(thing);
    }
}

void GroundLayer::ShowObject(ShownObject& thing, const ObstacleEntry& entry) {
    const WorldMapConfig& map = *scene.m_tMapConfig;
    if (const auto tmpl = map.obsTmpl.find(entry.gid); tmpl != map.obsTmpl.end()) {
        if (tmpl->second.obstype != "base") return;
        if (baseObstacleQueue_.empty()) {
            thing.obstacle = std::make_shared<BaseObstacle>(*this);
        } else {
            thing.obstacle = std::move(baseObstacleQueue_.front());
            baseObstacleQueue_.pop_front();
        }
        thing.obstacle->onUpdate(entry, tmpl->second);
    } else if (const auto build = map.build.find(entry.gid);
               build != map.build.end() && !buildings_.contains(build->second.id)) {
        thing.building = New<Building>(*this, build->second);
        buildings_[build->second.id] = thing.building.get();
        AddChild(thing.building);
    }
}

void GroundLayer::HideObject(ShownObject& thing) {
    if (thing.obstacle) {
        thing.obstacle->Clear();
        baseObstacleQueue_.push_back(std::move(thing.obstacle));
        thing.obstacle = nullptr;
    }
    if (const auto building = std::exchange(thing.building, nullptr)) {
        buildings_.erase(building->tmplId());
        building->doDestroy();
    }
}

void GroundLayer::CheckBuildings(const CameraViewPort& v) {
    const Rect shown = VisibleMapArea(v);
    for (const auto& [id, building] : buildings_)
        if (building->IsReady()) building->changeVisible(shown.Intersects(building->HintBox()));
}

// ---- the player

void GroundLayer::createPlayer() {
    static const PerPlayer<int64_t> curMapId;  // the heroes' trail is reset on another map
    sprPlayer = New<PlayerNode>(scene);
    AddChild(sprPlayer);
    const Vec2 place =
        Maps().GetPlayerPos().value_or(scene.m_tMapConfig->TileCenter(scene.m_tMapConfig->startpos));
    sprPlayer->SetNodePosition(pathfinder.NearestOpenPoint(place));
    sprPlayer->assembleTrain(std::exchange(*curMapId, scene.m_nMapId) != scene.m_nMapId);
}

void GroundLayer::registerTouch() {
    constexpr float tapDistance = 10;
    auto isTap = std::make_shared<bool>(false);
    ListenTouch({[isTap](const Touch&) { return *isTap = true; },
                 [isTap](const Touch& touch) {
                     if (touch.position.Distance(touch.start) > tapDistance) *isTap = false;
                 },
                 [this, isTap](const Touch& touch) {
                     if (*isTap && !scene.Camera().m_bTouchMoved)
                         movePlayerTo(ToLocal(touch.position), nullptr, "TapNor");
                     return false;
                 },
                 [isTap](const Touch&) { *isTap = false; }, false});
}

void GroundLayer::movePlayerTo(Vec2 target, Kept<void()> arrived, const char* cursor, int64_t building) {
    // The marker may be on the blocked ground of a building to which it was walking. No path can begin there,
    // so the new one begins at the nearest open place.
    auto path = pathfinder.FindPath(pathfinder.NearestOpenPoint(sprPlayer->Position()), target, building);
    if (!path) return scene.ShowCursor(target, "TapErr");
    march_ = std::make_shared<March>(March{std::move(*path), std::move(arrived)});
    if (cursor) scene.ShowCursor(target, cursor);
    // The camera doesn't follow a marker in the lower left corner of the screen: the player has moved the
    // view on purpose.
    const Size screen = TheEngine().VisibleSize();
    const Vec2 place = sprPlayer->ToWorld({});
    const bool isInCorner = Rect{0, 0, screen.width * 0.3f, screen.height * 0.3f}.Contains(place);
    WalkLeg({sprPlayer->Position(), 0}, !isInCorner);
}

void GroundLayer::WalkLeg(PathFinder::Leg from, std::optional<bool> follow) {
    const PathFinder::Leg to = pathfinder.FindNextWayPoint(from.wayPoint, from.cell, march_->path);
    std::vector<Vec2> points{from.wayPoint};
    if (!shapes::vec_equal(from.wayPoint, to.wayPoint, 1)) points.push_back(to.wayPoint);
    sprPlayer->MoveTo(
        std::move(points),
        [this, to](bool reached) {
            if (reached && !shapes::vec_equal(to.wayPoint, march_->path.end)) return WalkLeg(to, {});
            auto arrived = std::move(march_->arrived);
            march_.reset();
            scene.HideCursor();
            if (reached && arrived) arrived();
        },
        follow);
}

void GroundLayer::ResetPlayerPos() {
    if (Maps().GetMapID() != scene.m_nMapId) {
        AppStatic->enterScene("worldmap.mapscene");
        return;
    }
    const auto place = Maps().GetPlayerPos();
    if (!place) return;
    sprPlayer->MoveTo({});
    sprPlayer->SetNodePosition(pathfinder.NearestOpenPoint(*place));
    sprPlayer->assembleTrain(true);
    sprPlayer->ForgetSyncedPosition();
    scene.Camera().MoveCameraViewPort({*place, MapScene::usualScale}, nullptr, false);
}

// ---- lookups

Building* GroundLayer::FindBuilding(int64_t id) const {
    const auto found = buildings_.find(id);
    return found == buildings_.end() ? nullptr : found->second;
}

const BuildEntry* GroundLayer::GetBuildingProperty(int64_t id) const {
    const Building* building = FindBuilding(id);
    if (!building) printInfo("building %d not in sight", id);
    return building ? &building->Entry() : nullptr;
}

bool GroundLayer::OpenBuildingHint(int64_t id, Kept<void(ViewBase&)> opened) {
    Building* building = FindBuilding(id);
    if (!building || !building->IsReady()) {
        printInfo("building %d not in sight", id);
        return false;
    }
    building->OpenHint(std::move(opened));
    return true;
}

void GroundLayer::SetPlayerTarget(std::optional<Vec2> point) {
    sprPlayer->m_playerTarget = point;
    if (!point) {
        if (auto old = std::exchange(skeletonTarget_, nullptr)) old->RemoveFromParent();
        return;
    }
    if (!skeletonTarget_) {
        auto skeleton = SetSimpleSkeleton(*this, "skeleton/ui/maptarget/above");
        skeleton->Play("animation", true);
        skeleton->SetZ(static_cast<int>(scene.m_tMapConfig->height));
        skeletonTarget_ = skeleton;
    }
    skeletonTarget_->SetPosition(*point);
}
