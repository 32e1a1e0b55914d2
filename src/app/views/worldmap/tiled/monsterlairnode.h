// Where monsters live on a tile map: the player walks there and fights with a team of its table.
#pragma once
#include "engine/image.h"

class GroundLayer;

class MonsterLairNode final : public engine::Node {
  public:
    MonsterLairNode(GroundLayer& ground, const std::string& picture, int64_t lair);

  private:
    void Fight();

    GroundLayer& ground_;
    int64_t lair_;
};
