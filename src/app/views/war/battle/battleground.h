// The ground under a wide battle line, outside and inside the wall: tiles side by side, as many as the screen
// shows.
#pragma once
#include "app/controls/mapcamera.h"
#include "engine/image.h"
#include "packages/mvc/scope.h"

class GroundStrip {
  public:
    static constexpr float tile = 1024;
    // From one place of the holder's parent to another; whole tiles.
    void Cover(engine::Node& holder, const char* picture, float left, float right);

  private:
    std::vector<std::shared_ptr<engine::Image>> tiles_;
};

class BattleGround {
  public:
    explicit BattleGround(Scope& view);
    // The field slides as far as the two lines reach. Without a wall it is all outside.
    void Open(bool hasWall, const engine::Node& firstPlace, const engine::Node& lastPlace);
    const MapCamera& Camera() const { return *camera_; }

  private:
    void Update();
    bool hasWall_ = false;
    Member<engine::Node> ndRoot_, ndOutBg_, ndInBg_, ndWall_;
    GroundStrip outside_, inside_;
    std::unique_ptr<MapCamera> camera_;
};
