// The ground under a wide battle line, outside and inside the wall, or outside with a village: tiles side by side,
// as many as the screen shows.
#pragma once
#include "app/controls/mapcamera.h"
#include "engine/image.h"
#include "packages/mvc/scope.h"

class GroundStrip {
  public:
    enum class Side { Both, Left, Right };
    // From the holder on to that side, as far as the screen shows it: squares around their places.
    void Cover(engine::Node& holder, const std::string& picture, Side side);
    // Pictures of their own size, side by side unless it is said how far apart. `anchor`: what of the first stands at the holder.
    void CoverWithPictures(engine::Node& holder, const std::string& picture, Side side, float anchor,
                           float apart = 0);

  private:
    void Lay(engine::Node& holder, const std::string& picture, Side side, float apart, float anchor);
    engine::Image& Tile(engine::Node& holder, const std::string& picture, size_t index);
    std::vector<std::shared_ptr<engine::Image>> tiles_;
    std::optional<float> square_;
};

// The ground outside ("1006") or a village there ("1008"): one that somebody has delivered for all lands, else as that city's is drawn.
std::string PictureOfLand(const char* picture, int64_t city);
// Of the city that the player is about to see: read before its battle shows (PrepareArt).
std::vector<std::string> GroundOfBattle();

class BattleGround {
  public:
    explicit BattleGround(Scope& view);
    // The field slides as far as the two lines reach. Without a wall it is all outside.
    void Open(int64_t city, bool hasWall, const engine::Node& firstPlace, const engine::Node& lastPlace);
    const MapCamera& Camera() const { return *camera_; }

  private:
    void Update();
    bool hasWall_ = false;
    std::string outsidePicture_;
    Member<engine::Node> ndRoot_, ndOutBg_, ndInBg_, ndWall_;
    Maybe<engine::Image> ndVillage_;
    GroundStrip outside_, inside_;
    std::unique_ptr<MapCamera> camera_;
};
