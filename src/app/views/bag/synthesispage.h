// Base class of the workshop's pages that craft something from materials and
// stones. Each recipe is a row of the vendor table.
#pragma once
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "message/smithy.h"
#include "rules/economy/vendormgr.h"

class SynthesisPage : public ViewBase {
  protected:
    struct Material : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Member<engine::Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
        Maybe<engine::Node> imgPlus{*this, "imgPlus"};
    };

    void onCreate(CallArgs) override;
    virtual int64_t VendorKind() const = 0;  // kind of the rows that the page lists
    virtual void OnRowChosen() {}
    // The layout group that shows a row's materials (0 for none), and the table columns that contain them.
    struct Columns {
        int group = 0, first = 0, last = 0;
    };
    virtual Columns MaterialColumns(const config::exchange&) const { return {1, 2, VendorMgr::columns}; }
    // Shows a material that the player has to select, and returns whether it suffices. Returns nullopt for
    // materials that only have to be available in the needed number.
    virtual std::optional<bool> ShowSpecialMaterial(Material&, const Cost&) { return {}; }
    // Shows how much of a material the player owns and needs. Returns whether it suffices.
    static bool ShowMaterialCount(Material& place, int64_t owned, const Cost& cost);
    virtual const char* MissingMaterialText() const = 0;
    virtual const char* MissingSpecialText() const { return MissingMaterialText(); }
    virtual request::Vendor_Buy MakeRequest(const config::exchange& row) const {
        return {.tmplId = row.id(), .hasArtifact = false};
    }
    virtual void OnMade() {}

    void Refresh();
    config::exchange SelectedRow() const { return rows_.empty() ? nullptr : rows_[selected_].AsTable(); }

  private:
    struct Group : Scope {
        PlacesInOrder<Material> material{*this, "material"};
    };

    void Show(const config::exchange& row);
    void ShowMaterials(Group& group, const config::exchange& row, const Columns& columns);
    void Make();

    Member<engine::Node> lyList_{*this, "lyList"}, ndMade_{*this, "ndMade"}, imgMade_{*this, "imgMade"},
        ndDetail_{*this, "ndDetail"}, ndStone_{*this, "ndStone"};
    Member<engine::Text> lbMade_{*this, "lbMade"}, lbStone_{*this, "lbStone"};
    Member<engine::Widget> btMake_{*this, "btMake"};
    Members<engine::RichText> lbAttr_{*this, "lbAttr"};
    Members<Group> ndMaterials_{*this, "ndMaterials"};
    std::shared_ptr<ListView> list_;
    ListRows rows_;
    size_t selected_ = 0;
    const char* refusal_ = nullptr;  // message for the first missing material
};
