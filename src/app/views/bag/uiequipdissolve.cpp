#include "app/controls/askserver.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedplaces.h"
#include "app/views/bag/equipstars.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/floatbonus.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

// Dismantles one piece of equipment.
class UIEquipDissolve final : public ViewBase {
    struct Slot : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> lbName{*this, "lbName"};
    Member<Node> ndPicture{*this, "ndPicture"}, imgPictureQuality{*this, "imgPictureQuality"};
    Members<Slot> drop{*this, "drop"};
    Member<Widget> btDissolve{*this, "btDissolve"};
    EquipStars stars{*this};

    void onCreate(CallArgs args) override {  // "equip" record, its template
        const int64_t piece = RecordArgument<record::equip>(args, 0)->dataId();
        const config::equipment tmpl = args[1].AsTable();
        SetPiece(tmpl, *ndPicture, *lbName, *imgPictureQuality);
        stars.Show(tmpl.star(), tmpl.maxstar());
        const DropList drops = ReadDrops(tmpl.dissolveDropList());
        ShowInPlaces(drop, drops, [](Slot& slot, const Drop& gain) {
            SetDrop(gain, {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt, .quality = &*slot.imgQuality});
        });
        if (drop.Count() > 0) CenterVisibleNodes(NodesOf(drop), drop[1].Root().Parent()->GetSize().width / 2);
        btDissolve->OnClick([this, piece] {
            if (IsHastyTap()) return;
            AskServer(*this, request::Equip_Dissolve{.equipId = piece}, [this, before = FloatBonusBefore()] {
                CloseSecondaryView(*this);
                FloatBonus(before);
            });
        });
    }
};

const ViewClass equipDissolveView{
    "bag.uiequipdissolve", {.layout = "ui/bag/bag_decompose_solo.csb", .popup = true}, Make<UIEquipDissolve>};

}  // namespace
