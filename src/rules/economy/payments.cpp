#include "rules/economy/payments.h"

#include <algorithm>

#include "base/log.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/records/records.h"
#include "rules/tables/bits.h"
#include "rules/tables/config.h"
#include "rules/tables/jsonfile.h"
#include "rules/tables/logicglobaldef.h"

namespace {

bool ById(const config::product& a, const config::product& b) { return a.id() < b.id(); }

}  // namespace

void Payments::Load() {
    for (const config::product row : ReadJsonFile("config/payment/payment.json").Rows()) {
        switch (row.type()) {
            case ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan: growPlan_ = row; break;
            case ACTIVITY_PAYMENT_TYPE::PayType_Monthly: monthCards_.push_back(row); break;
            case ACTIVITY_PAYMENT_TYPE::PayType_TimeLimit: packProducts_[row.exTmplId()] = row; break;
            default: store_.push_back(row);
        }
        all_[row.id()] = row;
    }
    std::sort(monthCards_.begin(), monthCards_.end(), ById);
}

bool IsPurchaseDoubled(int64_t product) {
    auto bought = OneRecord<record::payinfo>();
    if (PlayerRecord()->payment() == 0 || !bought || product >= 32) return true;
    Calendar reset = SyncTimer.GetLocalDate(bought->resetTime()), now = ServerDate();
    return reset.month != now.month || reset.year != now.year || !HasBit(bought->firstPay(), product);
}

bool IsFirstPurchaseOfDay() {
    auto bought = OneRecord<record::payinfo>();
    return !bought || bought->dailyFirstPayTime() < TodayAt(0);
}

int64_t FirstOfDayBonus(const config::product& product) {
    return static_cast<int64_t>(product.currencyValue()) *
           (LogicGlobalDef.Int("Payment_DailyFirstPayRatio") - 100) / 100;
}

std::string PackGroup::Name() const {
    return LogicGlobalDef.List("Activity_PayTimeLimit_Name").Text(groupId);
}

config::product Payments::Template(int64_t id) const {
    auto found = all_.find(id);
    return found == all_.end() ? nullptr : found->second;
}

std::vector<config::product> Payments::ProductsForSale() const {
    std::vector<config::product> shown;
    for (const config::product& row : store_)
        if (row.show(1) != 0) shown.push_back(row);
    std::sort(shown.begin(), shown.end(), ById);
    return shown;
}

std::string Payments::QuessaProducts(int64_t id) {
    if (products_.empty())
        for (const script::Table& row : ReadJsonFile("config/payment/payment_quessa.json").Rows())
            products_[row.Int("id")] = row;
    auto found = products_.find(id);
    script::Table ids = found == products_.end() ? script::Table() : found->second.Sub("productId");
    std::string text;
    for (const script::Entry& entry : ids ? ids.Entries() : std::vector<script::Entry>())
        text += (text.empty() ? "" : ",") + entry.key.Text() + ":" + entry.value.Text();
    return text;
}

bool Payments::HaveMonthlyCard() const {
    for (const config::product& card : monthCards_) {
        auto owned = LatestRecord<record::paydailyreward>({.tmplId = card.id()});
        if (owned && IsInFuture(owned->endTime())) return true;
    }
    return false;
}

// Not cached, because the server's time zone is known only after the login.
std::map<int64_t, PackGroup> Payments::AllPackGroups() const {
    std::map<int64_t, PackGroup> groups;
    for (const script::Entry& entry : Config<config::pack>().Entries()) {
        const config::pack row = entry.value.AsTable();
        auto [group, isNew] = groups.try_emplace(row.groupId());
        if (isNew)
            group->second = {row.groupId(),
                             ParseServerTime(row.startDate()),
                             ParseServerTime(row.endDate()),
                             row.isWeek() > 0,
                             {}};
        const auto sold = packProducts_.find(entry.key.Int());
        if (sold == packProducts_.end()) printMismatch("paytimelimit  template cant config payment");
        group->second.packs.push_back(
            {entry.key.Int(), row.payTimes(), row, sold == packProducts_.end() ? nullptr : sold->second});
    }
    return groups;
}

Payments::Groups Payments::CurrentPackGroups() const {
    Groups groups;
    for (const auto& [id, group] : AllPackGroups()) {
        if (group.isWeek)
            groups.weekly.push_back(group);
        else if (!IsInFuture(group.begintime) && IsInFuture(group.endtime + 1))
            groups.dated.push_back(group);
    }
    return groups;
}

bool Payments::AllPacksBought() const {
    Groups groups = CurrentPackGroups();
    groups.dated.insert(groups.dated.end(), groups.weekly.begin(), groups.weekly.end());
    for (const PackGroup& group : groups.dated) {
        for (const PackGroup::Pack& pack : group.packs) {
            auto bought = OneRecord<record::paytimelimit>({.tmplId = pack.tmplId});
            if (!bought || bought->payTimes() < pack.payTimes) return false;
        }
    }
    return true;
}
