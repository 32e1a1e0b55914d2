// List cell for an item or a piece of equipment, in the bag and in selection popups.
#pragma once
#include "app/views/bag/equipstars.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UIBagNode final : public ViewBase {
  public:
    void Update(const RecordPtr& entry, bool selected);
    void MarkNew(bool isNew) { imgNew->SetVisible(isNew); }
    void HideStars() { stars.Show(0, 0); }
    void SetSelect(bool on) { imgSelect->SetVisible(on); }

  private:
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"},
        imgSelect{*this, "imgSelect"}, imgNew{*this, "imgNew"}, imgWorn{*this, "imgWorn"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
    EquipStars stars{*this};
};
