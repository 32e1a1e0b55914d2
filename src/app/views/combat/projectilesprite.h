// A projectile on the board: a picture or a looping skeleton.
#pragma once
#include "engine/node.h"

class ProjectileSprite final : public engine::Node {
  public:
    explicit ProjectileSprite(int resid);
};

void PauseTree(engine::Node& node, bool held);  // pauses or resumes the node and its children
