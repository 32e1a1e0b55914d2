// Views that show a piece of equipment in full: what it gives, its set, its extra attributes.
#pragma once
#include "app/models/support/records.h"
#include "app/views/bag/equipstars.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class EquipDetails : public ViewBase {
  public:
    void ShowEquip(const RecordPtr& piece);

  private:
    struct SetLine : Scope {
        Member<engine::Text> lbCount{*this, "lbCount"};
        Member<engine::RichText> lbValue{*this, "lbValue"};
    };
    void ShowSet(int64_t set);
    void ShowExtras(int64_t equipId);

    Member<engine::Text> lbName{*this, "lbName"}, lbSympName{*this, "lbSympName"};
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"},
        lbSympEmpty{*this, "lbSympEmpty"}, lbExAttrEmpty{*this, "lbExAttrEmpty"};
    Member<engine::ScrollView> lyScrollSymp{*this, "lyScrollSymp"}, lyScrollExAttr{*this, "lyScrollExAttr"};
    Members<engine::RichText> lbBaseAttr{*this, "lbBaseAttr"}, lbExAttr{*this, "lbExAttr"};
    Members<SetLine> lbSympAttr{*this, "lbSympAttr"};
    EquipStars stars{*this};
    std::string extraTemplate;  // the layout's text for an extra attribute and its maximum
};
