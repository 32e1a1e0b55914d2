#include "app/views/base/floatbonus.h"

#include "app/controls/recordwait.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/waitingutil.h"
#include "app/models/screens.h"
#include "base/clock.h"
#include "base/format.h"
#include "record/goods.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

namespace {

void TellGain(const std::string& name, double amount, bool good = true) {
    TellPlayer(GetDesc("获得{1}x{2}", name, base::NumberText(amount)), good);
}

}  // namespace

BonusSnapshot FloatBonusBefore() {
    BonusSnapshot held;
    for (int type = 1; CURRENCY_NAME(type); ++type) held.currencies[type] = Currencies().GetCurrency(type);
    for (const auto& item : AllRecords<record::item>()) held.items[item->tmplId()] += item->stack();
    return held;
}

namespace {

DropList GainsSince(const BonusSnapshot& before) {
    const BonusSnapshot now = FloatBonusBefore();
    DropList gains;
    const auto compare = [&gains](int type, const auto& held, const auto& former) {
        for (const auto& [kind, amount] : held) {
            const auto old = former.find(kind);
            const auto gain = static_cast<double>(amount - (old == former.end() ? 0 : old->second));
            if (gain > 0) gains.emplace_back(type, kind, gain);
        }
    };
    compare(DROP_TYPE::Currency, now.currencies, before.currencies);
    compare(DROP_TYPE::Item, now.items, before.items);
    return gains;
}

}  // namespace

void AwaitGains(const BonusSnapshot& before, Kept<void(const DropList& gains)> tell) {
    constexpr double patience = 2;
    const auto isOver = [end = base::TheClock().MonotonicTime() + patience, action = WaitCount()] {
        return base::TheClock().MonotonicTime() > end || WaitCount() != action;
    };
    AwaitRecords([before, isOver] { return isOver() || !GainsSince(before).empty(); },
                 [before, isOver, tell = std::move(tell)] {
                     if (!isOver()) tell(GainsSince(before));  // later gains might be from another action
                 });
}

void FloatBonus(const BonusSnapshot& before) {
    AwaitGains(before, [](const DropList& gains) {
        for (const Drop& gain : gains) FloatDrop(gain);
    });
}

void FloatDrop(const Drop& drop, bool good) {
    TellGain(GetManager<DropManager>().GetDropName(drop), drop.amount, good);
}

namespace {

struct ScriptSnapshot final : script::Object {  // kept by scripts in the game data until they call FloatBonus
    const BonusSnapshot before = FloatBonusBefore();
};
const ScriptModule gainsModule{
    "component.viewUtil",
    {{"FloatBonusBefore",
      script::Method<[] { return script::ObjectPtr(std::make_shared<ScriptSnapshot>()); }>},
     {"FloatBonus", script::Method<[](const ScriptSnapshot& held) { FloatBonus(held.before); }>},
     {"FloatDrop", script::Method<&FloatDrop, true>}}};

}  // namespace
