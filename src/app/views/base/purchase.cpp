#include "app/views/base/purchase.h"

#include "app/controls/app.h"

void AlertBuy(const std::string& text, int64_t currency, double cost, Kept<void()> ok) {
    AppStatic->createView("base.view.uialertbuy", text, currency, cost, std::move(ok));
}

void AlertDropBuy(const DropList& drops, const CostList& costs, const script::Value& boughtToday,
                  Kept<void()> ok) {
    AppStatic->createView("base.view.uialertdropbuy", ToValue(drops),
                          script::Table::List({costs.begin(), costs.end()}), boughtToday, std::move(ok));
}

ViewPtr ConfirmItem(int64_t itemTmplId, ItemUse use) {
    return AppStatic->createView(
        "base.view.uiconfirmitem", itemTmplId,
        [describe = std::move(use.describe)](CallArgs args) {
            return script::Value(describe(static_cast<int>(args[0].Int())));
        },
        [amount = std::move(use.amount)](CallArgs) { return script::Value(amount()); },
        [ok = std::move(use.ok)](CallArgs args) { ok(static_cast<int>(args[0].Int())); });
}
