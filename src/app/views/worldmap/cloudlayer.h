// The fog over the map. It clears around the marker and around what the player discovers, and stays cleared.
#pragma once
#include <deque>

#include "app/controls/mapcamera.h"
#include "app/controls/screenturn.h"
#include "app/views/worldmap/fog.h"
#include "engine/image.h"
#include "rules/records/records.h"

class MapScene;
struct BuildEntry;

class CloudLayer final : public engine::Node {
  public:
    explicit CloudLayer(MapScene& scene);

  private:
    void Load();
    void Save();
    void RemoveFog();  // removes the fog, after everything has been discovered
    void ClearAroundKnown();
    void ClearAround(const BuildEntry& building);
    void ClearQueuedPlaces();
    void registerTouch();
    void Update(double elapsed);
    void ClearFog(engine::Vec2 center, float size);
    void HandleDiscoveries(const std::map<int64_t, RecordPtr>& buildings);
    void ShowDiscovery(const BuildEntry& building);
    void FlyBack(const CameraViewPort& home);

    MapScene& scene_;
    std::string file_;
    std::unique_ptr<Fog> fog_;
    engine::TexturePtr texture_;
    std::shared_ptr<engine::Image> image_;
    FogBrush cloudEraseInfo_;  // follows the marker
    std::deque<FogBrush> clearingQueue_;  // cleared one after the other
    std::set<int64_t> known_;  // discovered buildings
    bool isMapDiscovered_ = false, isDirty_ = false, hasFailed_ = false;
    double waited_ = 0.1;
    std::shared_ptr<void> leaving_;
    std::optional<ScreenLock> flightLock_;  // holds the screen during the flight to a discovery and back
};
