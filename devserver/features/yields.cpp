#include "devserver/features/yields.h"

#include "config/city.h"
#include "devserver/economy.h"
#include "message/city.h"
#include "record/world.h"
#include "row/city.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/city/fieldyields.h"
#include "rules/economy/currencytypes.h"
#include "rules/tasks/openfuncs.h"
#include "rules/world/gathering.h"

namespace dev {
namespace {

// Moves the time in the row forward by whole periods, so that the time since the last full period isn't lost.
void AdvanceByPeriods(Lord& lord, Row& row, const char* time, int64_t period) {
    if (period > 0 && lord.Now() > row.Int(time))
        row.Add(time, (lord.Now() - row.Int(time)) / period * period);
}

}  // namespace

row::calcore& UpdateYield(Lord& lord, int64_t currency) {
    auto& waiting = FindOrAdd<row::calcore>(lord, {.currencyType = currency});
    const double booked = waiting.amount() - waiting.ofLoans();
    waiting.Add(
        {.amount = static_cast<int64_t>(City().OreAmountThatFits(static_cast<int>(currency), booked))});
    int64_t earliest = lord.Now();
    double each = 0;  // yield per second
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        const config::building tmpl = entry.value.AsTable();
        if (!CityMgr::IsProducer(tmpl) || tmpl.param() != currency) continue;
        auto* building = lord.FindOne<record::homebuilding>({.tmplId = entry.key.Int()});
        const config::producer row =
            building ? City().GetOreTmpl(tmpl.tmplId()).Sub(building->level()) : nullptr;
        if (!row) continue;
        AdvanceByPeriods(lord, *building, "refreshTime", row.buildTime());
        earliest = std::min(earliest, building->refreshTime());
        if (row.buildTime() > 0) each += row.buildAmt() / row.buildTime();
    }
    const double owed = std::max(0.0, -static_cast<double>(waiting.amount()));
    waiting.Set({.refreshTime = earliest + (each > 0 ? static_cast<int64_t>(std::ceil(owed / each)) : 0)});
    return waiting;
}

void UpdateFieldYield(Lord& lord, record::respoint& respoint) {
    const FieldYield yield(respoint);
    respoint.Set({.yield = static_cast<int64_t>(yield.UncollectedAmount())});
    AdvanceByPeriods(lord, respoint, "freshTime", yield.period);
}

namespace {

// A currency stays uncollected if its storehouse is full.
const OnRequest collect{[](Lord& lord, const request::Home_CollectAll&) {
    DropList ofCity, ofFields;
    bool isFull = false;
    const auto take = [&](DropList& into, int currency, double amount) {
        if (amount > 0) into.emplace_back(DROP_TYPE::Currency, currency, WithCityBonus(currency, amount));
    };
    for (int currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Crystal; ++currency) {
        row::calcore& waiting = UpdateYield(lord, currency);
        const double inFields = UncollectedInFields(currency);
        if (waiting.amount() <= 0 && inFields <= 0) continue;
        if (IsStorageFull(currency)) {
            isFull = true;
            continue;
        }
        take(ofCity, currency, waiting.amount());
        take(ofFields, currency, inFields);
        waiting.Set({.amount = std::min<int64_t>(0, waiting.amount())});  // a borrower's debt remains
        waiting.Set({.ofLoans = waiting.amount()});
        for (auto* field : lord.All<record::respoint>())
            if (const FieldYield yield(*field); yield.isHeld && yield.currency == currency) {
                UpdateFieldYield(lord, *field);
                field->Set({.yield = 0});
            }
    }
    Require(!isFull || !ofCity.empty() || !ofFields.empty(), "仓库已满");
    Give(lord, ofCity);
    Give(lord, ofFields);
    reply::Home_CollectAll reply{.cityYields = {}, .fieldYields = {}};
    for (const Drop& drop : ofCity) reply.cityYields.push_back({drop.param, drop.amount});
    for (const Drop& drop : ofFields) reply.fieldYields.push_back({drop.param, drop.amount});
    return reply;
}};

// Gives lords who can't enter the city yet its yield at the login, since they can't collect it there and
// may have spent everything.
const OnLogin bring{[](Lord& lord) {
    if (IsFuncOpen(FuncDef_City)) return;
    for (int currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Crystal; ++currency)
        if (row::calcore& waiting = UpdateYield(lord, currency); waiting.amount() > 0) {
            Give(lord, {{DROP_TYPE::Currency, currency, static_cast<double>(waiting.amount())}});
            waiting.Set({.amount = 0});
        }
}};

}  // namespace
}  // namespace dev
