#include "rules/economy/actpointmgr.h"

#include <algorithm>

#include "config/shops.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

namespace {
const ManagerClass<ActPointMgr> actPointMgr{"actpoint.actpointmgr"};
}

void ActPointMgr::init() {
    for (const config::recovery& row : Config<config::recovery>().Rows()) recover_[row.currencyType()] = row;
    for (const config::recoverypurchase& row : Config<config::recoverypurchase>().Rows())
        buy_[row.currencyType()][row.buyAmt()] = row;
}

config::recovery ActPointMgr::GetRecoverTmpl(int64_t currency) {
    auto found = recover_.find(currency);
    return found == recover_.end() ? nullptr : found->second;
}

std::optional<ActPointMgr::Amount> ActPointMgr::GetCurrentActPoint(int64_t currency) {
    const config::recovery row = GetRecoverTmpl(currency);
    if (!row) return std::nullopt;
    double cap = row.maxPoint(), held = Currencies().GetCurrency(currency);
    auto record = OneRecord<record::actPoint>({.currencyType = currency});
    if (!record) return Amount{cap > 0 ? cap : held, {}};
    if (held >= cap) return Amount{held, {}};  // also true for a currency without a cap
    int64_t period = std::max<int64_t>(1, row.recoverTime()), since = record->freshTime();
    if (IsInFuture(since)) return Amount{held, since};
    int64_t periods = PeriodsSince(since, period);
    double now = std::min(cap, held + static_cast<double>(periods * row.recoverPoint()));
    if (now >= cap) return Amount{cap, {}};
    return Amount{now, since + (periods + 1) * period};
}

config::recoverypurchase ActPointMgr::GetBuyTmpl(int64_t currency, int64_t bought) {
    const auto offers = buy_.find(currency);
    if (offers == buy_.end()) return {};
    const auto row = offers->second.find(bought);
    return row == offers->second.end() ? nullptr : row->second;
}

std::optional<ActPointMgr::Offer> ActPointMgr::GetCurrentActPointBuyTmpl(int64_t currency) {
    auto record = OneRecord<record::actPoint>({.currencyType = currency});
    bool earlier = record && record->freshTime() && !IsToday(record->freshTime());
    int64_t bought = record && !earlier ? record->buyAmt() : 0;
    const config::recoverypurchase row = GetBuyTmpl(currency, bought);
    return row ? std::optional<Offer>({row, bought}) : std::nullopt;
}

const script::Methods* ActPointMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetRecoverTmpl", Method<&ActPointMgr::GetRecoverTmpl>},
        {"GetCurrentActPoint", Method<&ActPointMgr::GetCurrentActPoint>},
        {"GetCurrentActPointBuyTmpl", Method<&ActPointMgr::GetCurrentActPointBuyTmpl>},
    };
    return &methods;
}
