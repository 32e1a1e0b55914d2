// Clouds over the parts of the war map that closed barriers cut off from the player's city.
#pragma once
#include "engine/image.h"
#include "rules/war/warmapconfig.h"

class WarClouds {
  public:
    WarClouds(engine::Node& layer, std::shared_ptr<const WarMapConfig> map);
    void ShowArea(const WarMapConfig::Area& area,
                  bool shown);  // a square of the map enters or leaves the view
    void Refresh();             // which parts can be reached now

    // Cloud groups: areas and roads that are free of clouds. A copy tells later what has opened.
    using Open = std::map<int64_t, bool>;
    const Open& OpenGroups() const { return open_; }
    // All clouds of groups that were closed then and are open now, in one node that belongs to nobody; null
    // when there are none.
    engine::NodePtr Opened(const Open& before) const;

  private:
    struct Patch {
        int areas = 0;  // squares in view that it covers
        bool isThere = false;
        std::shared_ptr<engine::Image> sprite;
    };
    void Update(const WarMapConfig::Cloud& cloud, Patch& patch);

    engine::Node& layer_;
    std::shared_ptr<const WarMapConfig> map_;
    std::map<const WarMapConfig::Cloud*, Patch> patches_;
    Open open_;
};
