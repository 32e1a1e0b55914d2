// Views that show a piece of equipment in full: what it gives, its set, its extra attributes.
#pragma once
#include "app/views/bag/equiplines.h"
#include "app/views/bag/equipstars.h"
#include "engine/scrollview.h"
#include "packages/mvc/viewbase.h"

class EquipDetails : public ViewBase {
  public:
    void ShowEquip(const RecordPtr& piece);

  private:
    Member<engine::Node> imgQuality{*this, "imgQuality"}, lbSympEmpty{*this, "lbSympEmpty"},
        lbExAttrEmpty{*this, "lbExAttrEmpty"}, ndExtras{*this, "ndExtras"};
    Member<engine::ScrollView> lyScrollSymp{*this, "lyScrollSymp"}, lyScrollExAttr{*this, "lyScrollExAttr"};
    EquipLines lines{*this};
    EquipStars stars{*this};
};
