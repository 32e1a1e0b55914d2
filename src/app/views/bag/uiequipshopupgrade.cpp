#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/controls/usedup.h"
#include "app/views/bag/equiplines.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

struct Drawing {
    PtrTo<record::item> item;
    config::drawing tmpl;
    bool canUpgrade = false;
    int64_t sortid = 0;
};

PtrsTo<record::equip> MaterialsFor(const config::drawing& drawing) {
    PtrsTo<record::equip> pieces;
    for (const auto& piece : AllRecords<record::equip>({.forgeEndtime = 0}))
        if (CanConvertWith(*piece, drawing)) pieces.push_back(piece);
    return pieces;
}

class UIEquipShopUpgradeNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgSelect{*this, "imgSelect"},
        lbCan{*this, "lbCan"}, lbCant{*this, "lbCant"};
    Member<engine::Text> lbName{*this, "lbName"}, lbAmt{*this, "lbAmt"};

  public:
    void Update(const Drawing& drawing, bool selected) {
        const int64_t item = drawing.item->tmplId();
        SetItemInfo(item, std::to_string(drawing.item->stack()),
                    {.icon = &*ndIcon, .amount = &*lbAmt, .name = &*lbName, .quality = &*imgQuality});
        SetTextQuality(*lbName, Items().GetItemTemplate(item).quality());
        lbCan->SetVisible(drawing.canUpgrade);
        lbCant->SetVisible(!drawing.canUpgrade);
        imgSelect->SetVisible(selected);
    }
};

// Turns a plain piece of equipment into the one that a drawing describes.
class UIEquipShopUpgrade final : public ViewBase {
    struct Price : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Maybe<engine::Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"},
            lbStack{*this, "lbStack"};  // owned and needed amount
    };
    Member<Node> lyList{*this, "lyList"}, lbNoDrawing{*this, "lbNoDrawing"},
        lbNoSelection{*this, "lbNoSelection"}, ndDetail{*this, "ndDetail"}, imgMade{*this, "imgMade"},
        ndMaterial{*this, "ndMaterial"}, imgMaterial{*this, "imgMaterial"}, imgPlus{*this, "imgPlus"},
        lbCan{*this, "lbCan"};
    Member<engine::Text> lbCant{*this, "lbCant"}, lbMaterial{*this, "lbMaterial"},
        lbMaterialAmt{*this, "lbMaterialAmt"};
    Member<Widget> lyMaterial{*this, "lyMaterial"}, btUpgrade{*this, "btUpgrade"};
    Members<Price> price{*this, "price"};
    EquipLines lines{*this};
    std::shared_ptr<ListView> list;
    std::vector<Drawing> drawings;
    int64_t selected = 0;  // the drawing's dataId
    PtrTo<record::equip> material;

    void onCreate(CallArgs) override {
        list = AddList(*lyList, {.viewName = "bag.uiequipshopupgradenode",
                                 .cellSize = {265, 125},
                                 .update =
                                     [this](UIEquipShopUpgradeNode& cell, const script::Value&, int index) {
                                         const Drawing& drawing = drawings.at(static_cast<size_t>(index));
                                         cell.Update(drawing, drawing.item->dataId() == selected);
                                     },
                                 .touched =
                                     [this](const RecordPtr& item) {
                                         selected = item->dataId();
                                         ShowSelected();
                                         list->Reload();
                                     }});
        lyMaterial->OnClick([this] { ChooseMaterial(); });
        btUpgrade->OnClick([this] { Upgrade(); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        drawings.clear();
        for (const auto& item : AllRecords<record::item>()) {
            const config::item tmpl = Items().GetItemTemplate(item->tmplId());
            if (!tmpl || tmpl.type() != ItemManager::Tp_EquipChart) continue;
            const config::drawing chart = Items().GetEquipChartTemplate(tmpl.param());
            if (IsSetDrawing(chart))
                drawings.push_back({item, chart,
                                    !MaterialsFor(chart).empty() && CostMgr::CanPay(ReadCosts(chart.cost())),
                                    tmpl.sortid()});
        }
        std::stable_sort(drawings.begin(), drawings.end(), [](const Drawing& a, const Drawing& b) {
            return std::pair(!a.canUpgrade, a.sortid) < std::pair(!b.canUpgrade, b.sortid);
        });
        ListRows rows;
        for (const Drawing& drawing : drawings) rows.push_back(drawing.item);
        list->UpdateData(rows);
        list->SetVisible(!rows.empty());
        lbNoDrawing->SetVisible(rows.empty());
        ShowSelected();
    }

    const Drawing* SelectedDrawing() const {
        const auto found = std::ranges::find_if(
            drawings, [this](const Drawing& drawing) { return drawing.item->dataId() == selected; });
        return found == drawings.end() ? nullptr : &*found;
    }

    void ShowSelected() {
        const Drawing* drawing = SelectedDrawing();
        ndDetail->SetVisible(drawing != nullptr);
        lbNoSelection->SetVisible(!drawing);
        if (!drawing) return;
        const config::equipment made = Items().GetEquipTemplate(drawing->tmpl.equipTmplId());
        lines.ShowPiece(made, *imgMade);
        lines.EquipSetLabel().SetVisible(lines.ShowSetBonuses(made.symp()));
        lines.ShowExtraAttributeCount(made.exAttr());
        ShowMaterial(drawing->tmpl);
        const CostList costs = ReadCosts(drawing->tmpl.cost());
        ShowInPlaces(price, costs, ShowPrice);
        const bool isReady = material && CostMgr::CanPay(costs);
        if (lbCant->Template().empty())
            lbCant->SetText(GetDesc(!material && drawing->canUpgrade ? "请选择装备" : "材料不足"));
        lbCan->SetVisible(isReady);
        btUpgrade->SetVisible(isReady);
        lbCant->SetVisible(!isReady);
    }

    static void ShowPrice(Price& box, const Cost& cost) {
        SetCostComp({.icon = &*box.ndIcon,
                     .amount = box.lbAmt ? &*box.lbAmt : nullptr,
                     .name = box.lbName ? &*box.lbName : nullptr,
                     .quality = &*box.imgQuality},
                    cost);
        if (cost.type == DROP_TYPE::Currency) box.lbName->SetText(Currencies().GetCurrencyName(cost.param));
        if (!box.lbStack) return;
        const double held = CostMgr::CheckCost(cost.type, cost.param, cost.value).owned;
        SetLocalString(*box.lbStack, held, cost.value)
            .SetSignalColor(cost.value <= held ? enoughColor : lackingColor);
    }

    void ShowMaterial(const config::drawing& drawing) {
        const PtrsTo<record::equip> candidates = MaterialsFor(drawing);
        if (material && !std::ranges::any_of(candidates, [this](const auto& piece) {
                return piece->dataId() == material->dataId();
            }))
            material = nullptr;
        const config::equipment tmpl =
            Items().GetEquipTemplate(material ? material->tmplId() : drawing.chartKey());
        const int64_t quality = material ? tmpl.quality() : 1;
        imgPlus->SetVisible(!material);
        lbMaterial->SetVisible(static_cast<bool>(tmpl));
        if (tmpl) lbMaterial->SetText(tmpl.name());
        SetTextQuality(*lbMaterial, quality);
        SetIcon(*ndMaterial, material ? "item/" + tmpl.icon() : "", {.async = false});
        SetQuality(*imgMaterial, quality);
        SetLocalString(*lbMaterialAmt, candidates.size(), 1)
            .SetSignalColor(candidates.empty() ? lackingColor : enoughColor);
    }

    void ChooseMaterial() {
        const Drawing* drawing = SelectedDrawing();
        const auto candidates = drawing ? MaterialsFor(drawing->tmpl) : PtrsTo<record::equip>();
        if (candidates.empty()) return;
        OpenFeature("bag.uiequipselect", script::Table::List({candidates.begin(), candidates.end()}),
                    material, Callback(WeakCallback([this](CallArgs chosen) {
                        material = chosen[0].As<record::equip>();
                        ShowSelected();
                    })),
                    GetDesc("选  择"), GetDesc("选  择"));
    }

    void Upgrade() {
        if (IsHastyTap()) return;
        const Drawing* drawing = SelectedDrawing();
        if (!drawing || !material || !CostMgr::CanPay(ReadCosts(drawing->tmpl.cost()))) return;
        ExpectRecordChange("item");
        AskServer(*this, request::Equip_Build{.from = material->dataId(), .drawing = drawing->item->tmplId()},
                  [] { FloatMsg("打造成功", true); });
    }
};

const ViewClass equipShopUpgradeView{
    "bag.uiequipshopupgrade", {.layout = "ui/treasure/treasure_upgrade.csb"}, Make<UIEquipShopUpgrade>};
const ViewClass equipShopUpgradeNodeView{"bag.uiequipshopupgradenode",
                                         {.layout = "ui/treasure/treasure_upgrade_node.csb"},
                                         Make<UIEquipShopUpgradeNode>};

}  // namespace
