#include "app/views/base/floatbonus.h"

#include "app/controls/scriptmodule.h"
#include "app/models/screens.h"
#include "base/format.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

namespace {

void Tell(const std::string& name, double amount, bool good = true) {
    TellPlayer(GetDesc("获得{1}x{2}", name, base::NumberText(amount)), good);
}

}  // namespace

BonusSnapshot FloatBonusBefore() {
    BonusSnapshot held;
    for (int type = 1; CURRENCY_NAME(type); ++type) held.currencies[type] = Currencies().GetCurrency(type);
    for (const RecordPtr& item : AllRecords("item")) held.items[item->Int("tmplId")] += item->Int("stack");
    return held;
}

void FloatBonus(const BonusSnapshot& before) {
    BonusSnapshot now = FloatBonusBefore();
    for (auto [type, amount] : now.currencies) {
        auto old = before.currencies.find(type);
        double gain = amount - (old == before.currencies.end() ? 0 : old->second);
        if (gain > 0) Tell(Currencies().GetCurrencyName(type), gain);
    }
    for (auto [id, stack] : now.items) {
        auto old = before.items.find(id);
        int64_t gain = stack - (old == before.items.end() ? 0 : old->second);
        if (gain > 0) Tell(GetManager<ItemManager>().GetItemName(id), static_cast<double>(gain));
    }
}

void FloatDrop(const Drop& drop, bool good) {
    Tell(GetManager<DropManager>().GetDropName(drop), drop.amount, good);
}

namespace {

struct Held final : script::Object {  // what a data text keeps between the two calls
    const BonusSnapshot before = FloatBonusBefore();
};
const ScriptModule gainsModule{
    "component.viewUtil",
    {{"FloatBonusBefore", script::Method<[] { return script::ObjectPtr(std::make_shared<Held>()); }>},
     {"FloatBonus", script::Method<[](const Held& held) { FloatBonus(held.before); }>},
     {"FloatDrop", script::Method<&FloatDrop, true>}}};

}  // namespace
