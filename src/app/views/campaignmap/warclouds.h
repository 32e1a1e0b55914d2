// Clouds over the parts of the war map that the player's city can't reach because of closed barriers.
#pragma once
#include "engine/image.h"
#include "rules/war/warmapconfig.h"

class WarClouds {
  public:
    WarClouds(engine::Node& layer, std::shared_ptr<const WarMapConfig> map);
    void ShowArea(const WarMapConfig::Area& area,
                  bool shown);  // when a square of the map enters or leaves the view
    void Refresh();  // finds out which parts can be reached now

    // Cloud groups (areas and roads) that are open, which means free of
    // clouds. Compare with a copy to find new ones.
    using Open = std::map<int64_t, bool>;
    const Open& OpenGroups() const { return open_; }
    // Copies of all clouds that have opened since `before`, in a new node
    // without a parent; null if there are none.
    engine::NodePtr CopyOpenedClouds(const Open& before) const;

  private:
    struct Patch {
        int areas = 0;  // number of visible squares that it covers
        bool isThere = false;
        std::shared_ptr<engine::Image> sprite;
    };
    void Update(const WarMapConfig::Cloud& cloud, Patch& patch);

    engine::Node& layer_;
    std::shared_ptr<const WarMapConfig> map_;
    std::map<const WarMapConfig::Cloud*, Patch> patches_;
    Open open_;
};
