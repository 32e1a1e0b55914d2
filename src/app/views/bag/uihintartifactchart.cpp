#include "app/controls/binding.h"
#include "app/controls/usedplaces.h"
#include "app/views/bag/equipstars.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/synthesispage.h"
#include "app/views/bag/treasurehint.h"
#include "app/views/base/dropwidgets.h"
#include "config/equipment.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"

using namespace engine;

namespace {

class UIHintArtifactChart final : public TreasureHint {
    struct Material : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> lbMakes{*this, "lbMakes"};
    PlacesInOrder<Material> material{*this, "material"};
    EquipStars stars{*this};

    void onCreate(CallArgs args) override {  // the drawing's item template
        const config::item item = args[0].AsTable();
        const config::drawing drawing = item ? Items().GetEquipChart(item.param()) : nullptr;
        if (!drawing) return;
        ShowPiece(item);
        stars.Show(drawing.star(), drawing.star());
        const config::exchange row = Vendor().getVendorTmpl(drawing.resId());
        for (int i = 1; i <= material.Count(); ++i) {
            const Cost cost = row ? VendorMgr::CostOf(row, i + 1) : Cost();
            const bool used = cost.type > 0 && cost.param > 0 && cost.value > 0;
            material[i].Root().SetVisible(used);
            if (!used) continue;
            SetDrop({cost.type, cost.param, cost.value}, {.icon = &*material[i].ndIcon,
                                                          .amount = &*material[i].lbAmt,
                                                          .quality = &*material[i].imgQuality,
                                                          .keepsAmount = true});
            SetLocalString(*material[i].lbAmt, cost.value);
        }
        const config::equipment made = Items().GetEquipTemplate(drawing.equipTmplId());
        SetLocalString(*lbMakes, made.name());
        ShowLines(lbAttr, AttributeTexts(made.baseAttr(), FullAttributeText));
    }
};

const ViewClass hintArtifactChartView{"bag.uihintartifactchart",
                                      {.layout = "ui/treasure/hint_equip_treasure_w.csb"},
                                      Make<UIHintArtifactChart>};

}  // namespace
