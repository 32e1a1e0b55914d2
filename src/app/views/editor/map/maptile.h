#pragma once
#include "battle/hex.h"
#include "engine/image.h"
#include "engine/shapes.h"
#include "script/value.h"

// A hex of the board with what lies on it. Red ones can't be walked on; the selected one has the opposite
// colour.
class MapTile final : public engine::Node {
  public:
    explicit MapTile(const battle::Hex& coord);
    void Show(const battle::Layout& outline, const script::Table& obstacle, bool selected);
    const battle::Hex coord;

  private:
    std::shared_ptr<engine::Shapes> shape_;
    std::shared_ptr<engine::Image> icon_;
};
