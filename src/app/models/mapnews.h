// What is still to be shown to the player on the world maps.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "base/geometry.h"
#include "rules/records/firstlook.h"
#include "script/value.h"

class MapNewsList {
  public:
    static MapNewsList& Instance();
    void Start();

    // The marker vanishes and appears at the point, then the function runs. Without a point it only runs.
    struct Blink {
        std::optional<base::Vec2> point;
        std::function<void()> callback;
    };
    void PushBlinkPosition(std::optional<base::Vec2> point, std::function<void()> callback = nullptr);
    std::optional<Blink> PopBlinkPosition();

    // Buildings that the player has taken are shown one after the other while the map is on the screen.
    script::Value TriggerOccupyBuilding();  // the celebration's view, if one has begun
    bool TriggerOccupyBuildingComplete(int64_t dataId);
    bool PopBuildingOpen(int64_t building);  // true once for a building that has just opened

    // The map scene's, while there is one: opens the building's hint and goes on into the building.
    std::function<void(int64_t building)> enterBuilding;

  private:
    void Scan();

    std::deque<Blink> blinks_;
    int64_t blinkMap_ = 0;  // on which the blinks were asked for
    FirstLook firstLook_;
    std::set<int64_t> occupied_;  // records known to be
    std::deque<int64_t> newlyOccupied_;
    std::map<int64_t, bool> opened_;  // by building: still to be shown
};
inline MapNewsList& MapNews() { return MapNewsList::Instance(); }
