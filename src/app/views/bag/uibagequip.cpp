#include "app/controls/colorutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/bag/bagpane.h"
#include "app/views/bag/equipdetails.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "engine/widget.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

namespace {

class UIBagEquip final : public EquipView, public BagPane {
    Member<engine::Widget> btDissolve{*this, "btDissolve"}, btRand{*this, "btRand"};

    void Update(const RecordPtr& entry) override {
        MarkSeen(entry);
        const auto piece = AsPtr<record::equip>(entry);
        ShowEquip(piece);
        const config::equipment tmpl = Items().GetEquipTemplate(piece->tmplId());
        const bool dissolves = tmpl.dissolve() > 0;
        GrayNode(*btDissolve, !dissolves);
        btDissolve->OnClick([=] {
            if (dissolves) OpenFeature("bag.uiequipdissolve", piece, tmpl);
        });
        auto hasExtras = [piece] {
            return bool(OneRecord<record::equipExAttr>({.equipId = piece->dataId()}));
        };
        btRand->SetVisible(hasExtras());
        CenterWithParent({&*btDissolve, &*btRand});
        btRand->OnClick([=] {
            if (hasExtras()) OpenFeature("bag.uiequiprand", piece);
        });
    }
};

const ViewClass bagEquipView{"bag.uibagequip", {.layout = "ui/bag/bag_equip.csb"}, Make<UIBagEquip>};

}  // namespace
