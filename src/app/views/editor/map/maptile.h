#pragma once
#include "battle/hex.h"
#include "engine/image.h"
#include "engine/shapes.h"
#include "script/value.h"

// A hex of the board with its obstacle. Impassable tiles are red; the selected tile has the inverse colour.
class MapTile final : public engine::Node {
  public:
    explicit MapTile(const battle::Hex& coord);
    void Show(const battle::Layout& outline, const script::Table& obstacle, bool selected);
    const battle::Hex coord;

  private:
    std::shared_ptr<engine::Shapes> shape_;
    std::shared_ptr<engine::Image> icon_;
};
