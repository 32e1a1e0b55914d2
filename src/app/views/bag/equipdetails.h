// Full description of a piece of equipment: its attributes, set bonuses and extra attributes.
#pragma once
#include "app/views/bag/equiplines.h"
#include "app/views/bag/equipstars.h"
#include "engine/scrollview.h"
#include "packages/mvc/viewbase.h"
#include "record/names/goods.h"

class EquipDetails {
  public:
    explicit EquipDetails(Scope& scope)
        : imgQuality(scope, "imgQuality"),
          lbSympEmpty(scope, "lbSympEmpty"),
          lbExAttrEmpty(scope, "lbExAttrEmpty"),
          ndExtras(scope, "ndExtras"),
          lyScrollSymp(scope, "lyScrollSymp"),
          lyScrollExAttr(scope, "lyScrollExAttr"),
          lines(scope),
          stars(scope) {}
    void ShowEquip(const PtrTo<record::equip>& piece);

  private:
    Member<engine::Node> imgQuality, lbSympEmpty, lbExAttrEmpty;
    Maybe<engine::Node> ndExtras;
    Member<engine::ScrollView> lyScrollSymp, lyScrollExAttr;
    EquipLines lines;
    EquipStars stars;
};

class EquipView : public ViewBase {
  public:
    void ShowEquip(const PtrTo<record::equip>& piece) { details.ShowEquip(piece); }

  private:
    EquipDetails details{*this};
};
