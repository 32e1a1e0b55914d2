// News that the world maps still have to show to the player.
#pragma once
#include <deque>
#include <map>
#include <optional>
#include <set>

#include "base/geometry.h"
#include "rules/records/initialsync.h"
#include "rules/records/perplayer.h"
#include "script/value.h"

class MapNewsList {
  public:
    static MapNewsList& Instance();
    void Start();

    // Lets the player's marker on the map disappear and reappear at the point, then calls the function.
    // Without a point only the function is called.
    struct Blink {
        std::optional<base::Vec2> point;
        Kept<void()> callback;
    };
    void PushBlinkPosition(std::optional<base::Vec2> point, Kept<void()> callback = nullptr);
    std::optional<Blink> PopBlinkPosition();

    // Shows the buildings that the player has taken, one after another, while the map is on the screen.
    script::Value TriggerOccupyBuilding();  // the view of the celebration, if one has started
    bool TriggerOccupyBuildingComplete(int64_t dataId);
    bool PopBuildingOpen(int64_t building);  // true once for a building that has just opened

    // Set by the map scene while it exists: opens the building's hint and enters the building.
    Kept<void(int64_t building)> enterBuilding;

  private:
    void CheckBuildings();

    PerPlayer<std::deque<Blink>> blinks_;
    int64_t blinkMap_ = 0;  // the map for which the blinks were requested
    PerPlayer<InitialSync> initialSync_;
    PerPlayer<std::set<int64_t>> occupied_;  // ids of records that are known to be occupied
    PerPlayer<std::deque<int64_t>> newlyOccupied_;
    PerPlayer<std::map<int64_t, bool>> opened_;  // by building: whether its opening is still to be shown
};
inline MapNewsList& MapNews() { return MapNewsList::Instance(); }
