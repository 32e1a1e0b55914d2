// A slot that shows an item or a kind of equipment with its stars, or waits for one.
#pragma once
#include "app/controls/qualityutil.h"
#include "app/views/bag/equipstars.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class PieceSlot : public Scope {
  public:
    void Show(int64_t id, engine::Color empty = GetQualityColor(2));  // an item or equipment; 0: empty

  private:
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Maybe<engine::Node> imgPlus{*this, "imgPlus"};
    Member<engine::Text> lbName{*this, "lbName"};
    EquipStars stars{*this};
};
