#pragma once
#include "engine/image.h"
#include "rules/economy/droptypes.h"
#include "rules/world/mapconfig.h"

class GroundLayer;

// A treasure box that the player hasn't taken yet. A tap sends the marker there, and the box is opened on
// arrival.
class Treasure final : public engine::Node {
  public:
    Treasure(GroundLayer& ground, int64_t id, const TreasureEntry& entry);

    static void TakeTreasure(int64_t id, int64_t choice);  // `choice` 0: all rewards

  private:
    void WalkToTreasure();
    static void Open(GroundLayer& ground, int64_t id);  // called when the marker has arrived

    GroundLayer& ground_;
    int64_t id_;
    std::shared_ptr<engine::Image> sprite_;
};

// Lets a reward fly from the node to its counter on the bars.
void AnimaTreasure(const Drop& drop, const engine::Node& from, bool feedsBar = true);
