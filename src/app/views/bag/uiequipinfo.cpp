#include "app/views/bag/equipdetails.h"

namespace {

// Fills the view that it is given, or itself.
class UIEquipInfo final : public EquipDetails {
    void onCreate(CallArgs args) override {  // the view or nil, the "equip" record
        EquipDetails& host = args[0].IsNil() ? *this : *args.Need<EquipDetails>(0, "a view of a piece");
        host.ShowEquip(NeedRecord(args, 1, {"equip"}));
    }
};

const ViewClass equipInfoView{"bag.uiequipinfo", {.layout = "ui/bag/bag_equipinfo.csb"}, Make<UIEquipInfo>};

}  // namespace
