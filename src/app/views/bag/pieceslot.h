// A slot that is empty or shows an item or equipment template with its stars.
#pragma once
#include "app/controls/qualityutil.h"
#include "app/views/bag/equipstars.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class PieceSlot : public Scope {
  public:
    // `id`: an item or equipment template, 0 for an empty slot.
    void Show(int64_t id, engine::Color empty = GetQualityColor(2));

  private:
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Maybe<engine::Node> imgPlus{*this, "imgPlus"};
    Member<engine::Text> lbName{*this, "lbName"};
    EquipStars stars{*this};
};
