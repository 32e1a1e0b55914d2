#include "app/views/bag/synthesispage.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/signalcolors.h"
#include "app/controls/usedup.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/runetexts.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"

using namespace engine;

namespace {

constexpr int stones = 1;  // column of the price in stones

int64_t OwnedCount(int64_t item) {
    const auto stack = OneRecord<record::item>({.tmplId = item});
    return stack ? stack->stack() : 0;
}

Drop SynthesisProduct(const config::exchange& row) {
    return {row.dropType1(), row.dropParam1(), row.dropAmount1()};
}

class SynthesisNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgSelect{*this, "imgSelect"};
    Member<engine::Text> lbName{*this, "lbName"};

  public:
    void Update(const config::exchange& row, bool selected) {
        Drop product = SynthesisProduct(row);
        product.amount = 1;
        SetDrop(product, {.icon = &*ndIcon, .name = &*lbName, .quality = &*imgQuality});
        imgSelect->SetVisible(selected);
    }
};

const ViewClass artifact{"bag.uiequipshopartifactnode",
                         {.layout = "ui/treasure/treasure_runicsynthesis_node.csb"},
                         Make<SynthesisNode>};
const ViewClass rune{"bag.uiequipshoprunicnode",
                     {.layout = "ui/treasure/treasure_runicsynthesis_node.csb"},
                     Make<SynthesisNode>};

}  // namespace

void SynthesisPage::onCreate(CallArgs) {
    for (const script::Table& row : Vendor().getVendorList(VendorKind())) rows_.push_back(row);
    std::stable_sort(rows_.begin(), rows_.end(), [](const script::Value& a, const script::Value& b) {
        return a["id"].Int() > b["id"].Int();
    });
    list_ = AddList(
        *lyList_, {.viewName = VendorKind() == 1 ? "bag.uiequipshoprunicnode" : "bag.uiequipshopartifactnode",
                   .cellSize = {100, 100},
                   .update = [this](SynthesisNode& cell, const config::exchange& row,
                                    int index) { cell.Update(row, static_cast<size_t>(index) == selected_); },
                   .touched =
                       [this](const script::Value&, int number) {
                           const auto tapped = static_cast<size_t>(number - 1);
                           if (std::exchange(selected_, tapped) != tapped) OnRowChosen();
                           Refresh();
                       }});
    list_->UpdateData(rows_);
    btMake_->OnClick([this] { Make(); });
    Refresh();
}

void SynthesisPage::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    list_->Reload();
    ndDetail_->SetVisible(!rows_.empty());
    if (!rows_.empty()) Show(SelectedRow());
}

void SynthesisPage::Show(const config::exchange& row) {
    refusal_ = nullptr;
    const Columns columns = MaterialColumns(row);
    if (ndMaterials_.ShowOnly(columns.group)) ShowMaterials(ndMaterials_[columns.group], row, columns);
    const Cost price = VendorMgr::CostOf(row, stones);
    const bool canPay = Currencies().GetCurrency(price.param) >= price.value;
    SetDrop({price.type, price.param, price.value},
            {.icon = &*ndStone_, .amount = &*lbStone_, .keepsAmount = true});
    lbStone_->SetSignalColor(canPay ? metColor : missingPartColor);
    if (!canPay && !refusal_) refusal_ = "石头不足，无法合成";
    SetDrop(SynthesisProduct(row), {.icon = &*ndMade_, .name = &*lbMade_, .quality = &*imgMade_});
    const int64_t made = SynthesisProduct(row).param;
    ShowLines(lbAttr_, Items().GetItemTemplate(made)
                           ? RuneTexts(made)
                           : AttributeTexts(Items().GetEquipTemplate(made).baseAttr(), PlainAttributeText));
}

void SynthesisPage::ShowMaterials(Group& group, const config::exchange& row, const Columns& columns) {
    for (int i = 1; i <= group.material.Count(); ++i) {
        const int column = columns.first + i - 1;
        const Cost cost = column <= columns.last ? VendorMgr::CostOf(row, column) : Cost();
        Material& place = group.material[i];
        place.Root().SetVisible(cost.type != 0);
        if (cost.type == 0) continue;
        if (place.imgPlus) place.imgPlus->SetVisible(false);
        place.lbAmt->SetVisible(true);
        SetDrop({cost.type, cost.param, 1}, {.icon = &*place.ndIcon,
                                             .name = &*place.lbName,
                                             .quality = &*place.imgQuality,
                                             .click = &place.RootAs<Widget>()});
        const std::optional<bool> special = ShowSpecialMaterial(place, cost);
        const bool suffices = special ? *special : ShowMaterialCount(place, OwnedCount(cost.param), cost);
        GrayNode(*place.ndIcon, !special && !suffices);
        if (!suffices && !refusal_) refusal_ = special ? MissingSpecialText() : MissingMaterialText();
    }
}

bool SynthesisPage::ShowMaterialCount(Material& place, int64_t owned, const Cost& cost) {
    const auto needed = static_cast<int64_t>(cost.value);
    SetLocalString(*place.lbAmt, owned, needed);
    place.lbAmt->SetSignalColor(needed <= owned ? metColor : missingPartColor);
    return needed <= owned;
}

void SynthesisPage::Make() {
    if (IsHastyTap()) return;
    const config::exchange row = SelectedRow();
    if (!row) return;
    if (refusal_) return FloatMsg(refusal_, false);
    ExpectRecordChange("item");
    AskServer(*this, MakeRequest(row), [this, row] {
        OnMade();
        OpenFeature("bag.uibagget", ToValue(DropList{SynthesisProduct(row)}));
    });
}
