#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/usedplaces.h"
#include "app/views/bag/bagpane.h"
#include "app/views/bag/equipstars.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/runetexts.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "engine/richtext.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Details of an artifact with its runes, of a rune, or of a drawing with its product and materials.
class UIBagArtifact final : public ViewBase, public BagPane {
    struct Material : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> lbName{*this, "lbName"}, lbMakes{*this, "lbMakes"};
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, lbRunes{*this, "lbRunes"},
        lbNoRune{*this, "lbNoRune"}, ndMaterials{*this, "ndMaterials"};
    Members<RichText> lbAttr{*this, "lbAttr"}, lbRuneAttr{*this, "lbRuneAttr"};
    PlacesInOrder<Material> material{*this, "material"};
    Member<Widget> btCombine{*this, "btCombine"}, btEngrave{*this, "btEngrave"};
    EquipStars stars{*this};

    void Update(const RecordPtr& entry) override {
        MarkSeen(entry);
        bool isItem = entry->tag() == "item";
        int64_t id = entry->Int("tmplId");
        const config::item tmpl = isItem ? Items().GetItemTemplate(id) : nullptr;
        const config::equipment piece = isItem ? nullptr : Items().GetEquipTemplate(id);
        SetPiece(isItem ? script::Value(tmpl) : piece, *ndIcon, *lbName, *imgQuality);
        bool isDrawing = isItem && tmpl.type() == ItemManager::Tp_EquipChart;
        lbMakes->SetVisible(isDrawing);
        ndMaterials->SetVisible(isDrawing);
        lbRunes->SetVisible(!isItem);
        btCombine->SetVisible(isItem);
        const bool makesSets = isDrawing && IsSetDrawing(Items().GetEquipChart(tmpl.param()));
        btCombine->OnClick([makesSets] {
            if (SmithIsReady())
                AppStatic->enterScene("bag.uiequipshop", makesSets ? 1 : 2, makesSets ? 4 : 3);
        });
        btEngrave->SetVisible(!isItem);
        btEngrave->OnClick([piece = entry->dataId()] {
            if (SmithIsReady()) OpenFeature("bag.uitreasureaddrune", piece);
        });
        std::vector<std::string> runes;
        if (isDrawing)
            ShowDrawing(Items().GetEquipChart(tmpl.param()));
        else if (isItem)
            ShowRune(id);
        else
            runes = ShowArtifact(piece, entry->dataId());
        ShowLines(lbRuneAttr, runes);
        lbNoRune->SetVisible(!isItem && runes.empty());
    }

    static bool SmithIsReady() {
        const int64_t needed = LogicGlobalDef.Int("EquipRand_BlackChartSmithLv");
        const bool ready = Forge().GetCurSmithLevel() >= needed;
        if (!ready) FloatMsg(GetDesc("需铁匠铺{1}级开启", needed), false);
        return ready;
    }

    void ShowRune(int64_t item) {
        stars.Show(0, 0);
        ShowLines(lbAttr, RuneTexts(item));
    }

    std::vector<std::string> ShowArtifact(const config::equipment& tmpl, int64_t dataId) {
        stars.Show(tmpl.star(), tmpl.maxstar());
        ShowLines(lbAttr, AttributeTexts(tmpl.baseAttr(), AttributeText));
        return InlaidRuneTexts(dataId);
    }

    void ShowDrawing(const config::drawing& drawing) {
        stars.Show(drawing.star(), drawing.star());
        const config::equipment made = drawing ? Items().GetEquipTemplate(drawing.equipTmplId()) : nullptr;
        SetLocalString(*lbMakes, made.name());
        ShowLines(lbAttr, AttributeTexts(made.baseAttr(), PlainAttributeText));
        const config::exchange row = drawing ? Vendor().getVendorTmpl(drawing.resId()) : nullptr;
        // Drawings for equipment of a set have no row in the vendor table. Their workshop page lists the
        // materials.
        ndMaterials->SetVisible(bool(row));
        for (int i = 1; i <= material.Count(); ++i) {
            const Cost needed = row ? VendorMgr::CostOf(row, i + 1) : Cost();
            const Drop cost{needed.type, needed.param, needed.value};
            bool used = cost.type > 0 && cost.param > 0 && cost.amount > 0;
            material[i].Root().SetVisible(used);
            if (used)
                SetDrop(cost, {.icon = &*material[i].ndIcon,
                               .amount = &*material[i].lbAmt,
                               .quality = &*material[i].imgQuality,
                               .keepsAmount = true});
        }
    }
};

const ViewClass bagArtifactView{
    "bag.uibagartifact", {.layout = "ui/bag/bag_artifact.csb"}, Make<UIBagArtifact>};

}  // namespace
