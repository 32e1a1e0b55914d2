// A monsters' lair on a tile map. The player walks there and fights it with a team from the lair's table.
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
