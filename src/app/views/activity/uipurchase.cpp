#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/models/purchase.h"
#include "app/views/activity/uipurchasenode.h"
#include "app/views/base/modelinits.h"
#include "config/shops.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"

using namespace engine;

namespace {

// The store: what is sold for real money.
class UIPurchase final : public ViewBase {
    Member<Node> tableView{*this, "tableView"};
    Member<Widget> currencygold{*this, "currencygold"};
    std::shared_ptr<ListView> list;
    int64_t paid = 0;

    static int64_t TotalPaid() { return PlayerRecord()->payment(); }

    void onCreate(CallArgs) override {
        list =
            AddGrid(*tableView,
                    {.viewName = "activity.uipurchasenode",
                     .cellSize = ChooseCellSize(*tableView, {250, 250}, {250, 220}),
                     .update = [](UIPurchaseNode& cell, const script::Table& tmpl) { cell.onUpdate(tmpl); },
                     .touched = [](const script::Table& tmpl) { BuyProduct(tmpl); }});
        ShowCurrencyCounter(*currencygold, CURRENCY_TYPE::RMB);
        paid = TotalPaid();
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto before = std::exchange(paid, TotalPaid());
        if (before < paid) FloatMsg("充值成功", true);
        const std::vector<config::product> products = Activities().payments.ProductsForSale();
        list->UpdateData(ListRows(products.begin(), products.end()));
    }
};

const ViewClass purchaseView{
    "activity.uipurchase", {.layout = "ui/purchase/purchase_card.csb", .popup = true}, Make<UIPurchase>};

}  // namespace
