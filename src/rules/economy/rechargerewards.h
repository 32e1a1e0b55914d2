// Events with rewards for paying or spending. The server keeps the counts. Each running event has a
// "recharge" record.
#pragma once
#include <map>
#include <string>

#include "config/activities.h"
#include "record/names/activity.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace RechargeActivityDef {
// What an event counts. The two types that end with PaymentTmpl store the bought products as a bit mask.
enum : int64_t {
    RechargeType_DayPayment = 1,
    RechargeType_TotalPayment,
    RechargeType_DayCost,
    RechargeType_TotalCost,
    RechargeType_PaymentTmpl,
    RechargeType_PaymentSumDays,
    RechargeType_DayPaymentTmpl
};
}  // namespace RechargeActivityDef

class RechargeRewards {
  public:
    // Tiers of the group, which is the record's `gropId`.
    const std::vector<config::spendingreward>& GetRechargeList(int64_t group);
    int64_t TypeOf(const record::recharge& recharge);  // 0 if the event isn't in the tables
    bool IsDaily(const record::recharge& recharge);    // true if the event restarts every day
    std::string NameOf(const record::recharge& recharge);

    struct Tier {
        int64_t progress, needed;
        bool reached, taken;
        operator script::Results() const { return {reached, taken}; }
    };
    Tier JudgeSingleRewardCanget(const record::recharge& recharge, const config::spendingreward& tier);
    // True if one of the tiers can be claimed.
    bool HaveRechargeRewardGet(const record::recharge* recharge,
                               const std::vector<config::spendingreward>& tiers);

    // Rewards that were reached but not claimed. For a daily event, those of the last day with progress.
    std::vector<DropList> UnclaimedRewards(const record::recharge& recharge);

  private:
    Tier EvaluateTier(const record::recharge& recharge, const config::spendingreward& tier, bool counts);

    std::map<int64_t, std::vector<config::spendingreward>> tiers_;
};
