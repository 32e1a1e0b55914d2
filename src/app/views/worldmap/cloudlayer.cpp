#include "app/views/worldmap/cloudlayer.h"

#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/musicutil.h"
#include "app/controls/servertimer.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/playernode.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/applifecycle.h"
#include "engine/touch.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

using namespace engine;

namespace {

constexpr double eraseSeconds = 0.1, saveSeconds = 3;

bool IsDiscovered(int64_t map) {
    const auto discovery = Maps().GetDiscoveryInfo(map);
    return discovery && discovery->IsComplete();
}

}  // namespace

CloudLayer::CloudLayer(MapScene& scene)
    : scene_(scene),
      file_(base::TheFiles().WritablePath() +
            base::Format("savedfog_%d_%d.png", PlayerId(), scene.m_nMapId)) {
    SetAnchor({0, 0});
    SetSize({scene.m_tMapConfig->width, scene.m_tMapConfig->height});
    for (const auto& building : AllRecords<record::building>()) known_.insert(building->tmplId());
    if (!IsDiscovered(scene.m_nMapId)) Load();
    ListenPlayerDataChange(*this, {"building"}, [this](const std::string&, const Change& change) {
        HandleDiscoveries(change.records);
    });
    SetUpdate([this](double elapsed) { Update(elapsed); });
    SetFrequenceCall(*this, saveSeconds, [this] { Save(); });
    leaving_ = TheAppLifecycle().OnLeave([this] { Save(); });
    OnCleanup([this] {
        ClearQueuedPlaces();
        Save();
    });
    registerTouch();
}

void CloudLayer::Load() {
    fog_ = std::make_unique<Fog>(GetSize());
    try {
        fog_->Read(file_);
    } catch (const std::exception& error) {  // everything is covered again
        printInfo("can't read the fog of map %d: %s", scene_.m_nMapId, error.what());
    }
    ClearAroundKnown();
    const Pixels& picture = fog_->Picture();
    texture_ = std::make_shared<Texture>(picture);
    image_ = New<Image>(std::make_shared<const Picture>(Picture{
        texture_, {0, 0, 1, 1}, {static_cast<float>(picture.width), static_cast<float>(picture.height)}}));
    image_->SetAnchor({0, 0});
    image_->SetScale(Fog::tileSize);
    AddChild(image_);
}

// Saves the fog if it has changed. If the file can't be written, the next visit starts with the fog that was
// saved last.
void CloudLayer::Save() {
    if (!std::exchange(isDirty_, false) || !fog_) return;
    try {
        fog_->Write(file_);
    } catch (const std::exception& error) {
        if (!std::exchange(hasFailed_, true))
            printInfo("can't save the fog of map %d: %s", scene_.m_nMapId, error.what());
    }
}

void CloudLayer::RemoveFog() {
    base::Files::RemovePath(file_);
    fog_.reset();
    std::exchange(image_, nullptr)->RemoveFromParent();
    texture_ = nullptr;
    for (FogBrush& brush :
         std::exchange(clearingQueue_, {}))  // everything is clear now, so the pending callbacks run
        if (brush.endFunc) brush.endFunc();
}

// Clears the fog around all buildings that the player knows. They may still be covered on this device: they
// were discovered on another one, or the saved picture belongs to a player of another server with the same
// id. Buildings farther away than `sight` clear at once, since there may be a whole map of them. The others
// clear one after the other: first those that the player holds, the farthest first, so that the fog clears
// towards the player, then those that are only discovered.
void CloudLayer::ClearAroundKnown() {
    constexpr float sight = 1000;
    const Vec2 place = scene_.m_groundLayer->sprPlayer->Position();
    std::vector<std::tuple<bool, bool, float, int64_t>> covered;
    for (const int64_t id : known_) {
        const BuildEntry* entry = scene_.m_tMapConfig->Building(id);
        if (!entry || !fog_->Covers(entry->position + entry->anchorPoint)) continue;
        const float distance = place.Distance(entry->position);
        covered.push_back({distance > sight, Buildings().IsBuildingOccupied(id), distance, id});
    }
    std::ranges::sort(covered, std::greater());
    for (const auto& [isFar, isHeld, distance, id] : covered) {
        ClearAround(*scene_.m_tMapConfig->Building(id));
        if (isFar) ClearQueuedPlaces();
    }
}

void CloudLayer::ClearAround(const BuildEntry& building) {
    if (building.undiscover && !Buildings().IsBuildingOccupied(building.id))
        return;  // a switch has opened this building, and the player must find it
    clearingQueue_.push_back(
        {std::min(300.f, building.radius), building.radius, building.position + building.anchorPoint});
}

// Clears all queued places at once. When the player leaves the map, this makes them clear at the next visit.
void CloudLayer::ClearQueuedPlaces() {
    if (!fog_) return;
    isDirty_ = isDirty_ || !clearingQueue_.empty();
    for (FogBrush& brush : std::exchange(clearingQueue_, {}))
        while (const auto size = brush.Step(*brush.center)) fog_->Clear(*brush.center, *size);
}

void CloudLayer::ClearFog(Vec2 center, float size) {
    const Fog::Part part = fog_->Clear(center, size);
    if (part.width > 0 && part.height > 0) texture_->Update(fog_->PixelsOf(part), part.x, part.y);
    isDirty_ = true;
}

void CloudLayer::Update(double elapsed) {
    waited_ += elapsed;
    if (!fog_ || waited_ <= eraseSeconds) return;
    waited_ = 0;
    const Vec2 marker = scene_.m_groundLayer->sprPlayer->Position();
    if (isMapDiscovered_) cloudEraseInfo_.eraseTarget = GetSize().width;
    if (const auto size = cloudEraseInfo_.Step(marker))
        ClearFog(marker, *size);
    else if (isMapDiscovered_)
        return RemoveFog();
    if (clearingQueue_.empty()) return;
    const Vec2 center = *clearingQueue_.front().center;
    if (const auto size = clearingQueue_.front().Step(center)) return ClearFog(center, *size);
    const auto ended = std::move(clearingQueue_.front().endFunc);
    clearingQueue_.pop_front();
    if (ended) ended();
}

// A tap into the fog only shows the cursor for unreachable places.
void CloudLayer::registerTouch() {
    ListenTouch({[this](const Touch& touch) { return fog_ && fog_->Covers(ToLocal(touch.position)); },
                 nullptr,
                 [this](const Touch& touch) {
                     const bool isTap = !scene_.Camera().m_bTouchMoved;
                     if (isTap) scene_.ShowCursor(ToLocal(touch.position), "TapErr");
                     return isTap;
                 },
                 nullptr, false});
}

// ---- discoveries

void CloudLayer::HandleDiscoveries(const std::map<int64_t, RecordPtr>& buildings) {
    if (!isMapDiscovered_ && IsDiscovered(scene_.m_nMapId)) {
        PlayEffect("audio/sound/outside/mist_explore.mp3");
        isMapDiscovered_ = true;
    }
    // Whether these records follow a login. They arrive together, while the record of a first discovery comes
    // alone.
    const bool isLate = known_.empty() && buildings.size() > 1;
    const BuildEntry* found = nullptr;
    for (const auto& [id, record] : buildings) {
        if (!record || !known_.insert(record->Int("tmplId")).second) continue;
        const BuildEntry* place = scene_.m_tMapConfig->Building(record->Int("tmplId"));
        if (record->Int("status") == 0 && !isLate)
            found = place;
        else if (place)
            ClearAround(*place);
    }
    if (found && !found->undiscover) ShowDiscovery(*found);
}

void CloudLayer::ShowDiscovery(const BuildEntry& building) {
    constexpr int64_t pause = 2;
    const auto clear = [this, &building](std::function<void()> then) {
        if (fog_)  // clears this place first, since the camera shows it now
            clearingQueue_.push_front(
                {std::min(300.f, building.radius), building.radius, building.position, std::move(then)});
        else if (then)
            then();
    };
    const GroundLayer& ground = *scene_.m_groundLayer;
    const bool isBusy =
        ground.sprPlayer->IsWalking() || ground.goal.HasPendingStage() || HintBase::ShownHint();
    if (isBusy || scene_.Camera().Shows(building.position))
        return clear(nullptr);  // doesn't interrupt a player who is on the way somewhere
    // The flight waits until the player has closed what covers the map.
    if (!IsRunning() || !IsScreenFree(ScreenPriority::News)) {
        clear(nullptr);
        return ShowWhenScreenIsFree(ScreenPriority::News, *this,
                                    [this, &building] { ShowDiscovery(building); });
    }
    const CameraViewPort home = scene_.Camera().ViewAfterMotion();
    // Returns how far the marker was moved elsewhere during the flight.
    const auto way = [this, from = scene_.m_groundLayer->sprPlayer->Position()] {
        return scene_.m_groundLayer->sprPlayer->Position() - from;
    };
    flightLock_.emplace(*this);
    const auto goHome = WeakCallback([this, home, way] { FlyBack({home.pos + way(), home.scale}); });
    const auto lookAround = WeakCallback([this, goHome] {
        // A panel covers the map. A timer wouldn't run before the panel is closed.
        if (!IsRunning()) return goHome();
        AddTimer(static_cast<double>(ServerTime() + pause), goHome);
    });
    scene_.Camera().MoveCameraViewPort({building.position, home.scale},
                                       WeakCallback([clear, lookAround] { clear(lookAround); }), true);
}

void CloudLayer::FlyBack(const CameraViewPort& home) {
    scene_.Camera().MoveCameraViewPort(home, WeakCallback([this] { flightLock_.reset(); }), true);
}
