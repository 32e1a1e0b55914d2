#include "app/views/bag/equipdetails.h"

namespace {

// The parts of a view that a data text has made.
struct OtherHost : Scope {
    EquipDetails details{*this};
};

// Fills the view that it is given, or itself.
class UIEquipInfo final : public EquipView {
    void onCreate(CallArgs args) override {  // the view or nil, the "equip" record
        const RecordPtr piece = NeedRecord(args, 1, {"equip"});
        if (args[0].IsNil()) return ShowEquip(piece);
        auto& host = *args.Need<ViewBase>(0, "a view of a piece");
        if (auto* own = dynamic_cast<EquipView*>(&host)) return own->ShowEquip(piece);
        const bool isNew = !host.Attached<OtherHost>();
        auto& other = host.Attach<OtherHost>();
        if (isNew) other.Adopt(host);
        other.details.ShowEquip(piece);
    }
};

const ViewClass equipInfoView{"bag.uiequipinfo", {.layout = "ui/bag/bag_equipinfo.csb"}, Make<UIEquipInfo>};

}  // namespace
