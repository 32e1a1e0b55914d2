#include "app/views/bag/equipdetails.h"
#include "record/goods.h"

namespace {

// The equipment details in a view that was created by a script in the game data.
struct OtherHost : Scope {
    EquipDetails details{*this};
};

// Shows a piece of equipment in the view passed as an argument, or in itself.
class UIEquipInfo final : public EquipView {
    void onCreate(CallArgs args) override {  // the view or nil, the "equip" record
        const auto piece = RecordArgument<record::equip>(args, 1);
        if (args[0].IsNil()) return ShowEquip(piece);
        auto& host = *args.GetOrThrow<ViewBase>(0, "a view of a piece");
        if (auto* own = dynamic_cast<EquipView*>(&host)) return own->ShowEquip(piece);
        const bool isNew = !host.Attached<OtherHost>();
        auto& other = host.Attach<OtherHost>();
        if (isNew) other.BindNodesOf(host);
        other.details.ShowEquip(piece);
    }
};

const ViewClass equipInfoView{"bag.uiequipinfo", {.layout = "ui/bag/bag_equipinfo.csb"}, Make<UIEquipInfo>};

}  // namespace
