#include "app/views/barrack/nodedecompose.h"

#include "app/views/base/currencywidgets.h"
#include "app/views/base/itemwidgets.h"
#include "config/shops.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/economy/currencymanager.h"

using engine::Widget;

double DecomposeYield(const PtrTo<record::item>& item) {
    return Barracks().m_tBarrackItem.at(item->tmplId()).decompose() * item->stack();
}

void NodeDecompose::onCreate(CallArgs) {
    ShowCheckbox(false, false);
    for (Widget* part : {&*btSel, &*button}) part->SetSwallowTouches(false);  // the list handles taps
}

void NodeDecompose::Update(const PtrTo<record::item>& item) {
    SetItemInfo(item->tmplId(), std::to_string(item->stack()),
                {&*(ndIcon ? ndIcon : nodeIcon), &*(lbAmt ? lbAmt : labelAmount), &*lbName, &*imgQuality});
    SetCurrency(CURRENCY_TYPE::Soldierium, DecomposeYield(item), {&*ndCyType, &*lbCyValue});
}

void NodeDecompose::ShowCheckbox(bool isBatch, bool isChosen) {
    btSel->SetVisible(isBatch);
    imgSel->SetVisible(isChosen);
}

namespace {
const ViewClass nodeDecomposeView{
    "barrack.nodedecompose", {.layout = "ui/barrack/barrack_decompose_node.csb"}, Make<NodeDecompose>};
}
