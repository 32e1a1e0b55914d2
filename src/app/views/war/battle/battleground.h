// The ground under a wide battle line: outside and inside the wall, or outside with a village. It consists of
// adjacent tiles, as many as the screen shows.
#pragma once
#include "app/controls/mapcamera.h"
#include "engine/image.h"
#include "packages/mvc/scope.h"

class GroundStrip {
  public:
    enum class Side { Both, Left, Right };
    // Covers the ground on the given side of the holder with square tiles, as far as the screen shows it.
    // Each tile is centered on its place.
    void CoverWithTiles(engine::Node& holder, const std::string& picture, Side side);
    // Covers the ground with pictures of their own size, adjacent unless `apart` is given. `anchor` is the
    // point of the first picture that stands at the holder.
    void CoverWithPictures(engine::Node& holder, const std::string& picture, Side side, float anchor,
                           float apart = 0);

  private:
    void PlaceTiles(engine::Node& holder, const std::string& picture, Side side, float apart, float anchor);
    engine::Image& EnsureTile(engine::Node& holder, const std::string& picture, size_t index);
    std::vector<std::shared_ptr<engine::Image>> tiles_;
    std::optional<float> square_;
};

// Returns the picture of the ground outside the wall ("1006") or of a village there ("1008"). A picture that
// was delivered for all landscapes takes precedence over that of the city's landscape.
std::string PictureOfLand(const char* picture, int64_t city);
// The pictures for the city that the player is about to see. They are loaded before the battle is shown
// (PreloadViewPictures).
std::vector<std::string> GroundOfBattle();

class BattleGround {
  public:
    explicit BattleGround(Scope& view);
    // Shows the ground of a city's battle. The player can scroll from `firstPlace` to `lastPlace`. Without a
    // wall, all of the ground counts as outside.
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
