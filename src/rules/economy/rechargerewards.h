// Events in which the player earns rewards by paying or spending. The server counts; a "recharge" record
// tells of each event that runs.
#pragma once
#include <map>
#include <string>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace RechargeActivityDef {
enum : int64_t {  // what an event counts; products are a set of bits
    RechargeType_DayPayment = 1,
    RechargeType_TotalPayment,
    RechargeType_DayCost,
    RechargeType_TotalCost,
    RechargeType_PaymentTmpl,
    RechargeType_PaymentSumDays,
    RechargeType_DayPaymentTmpl
};
}

class RechargeRewards {
  public:
    const std::vector<script::Table>& GetRechargeList(
        int64_t group);                      // the tiers that the record's `gropId` names
    int64_t TypeOf(const Record& recharge);  // 0 for an event that the tables lack
    bool IsDaily(const Record& recharge);    // it begins anew every day
    std::string NameOf(const Record& recharge);

    struct Tier {
        int64_t progress, needed;
        bool reached, taken;
        operator script::Results() const { return {reached, taken}; }
    };
    Tier JudgeSingleRewardCanget(const Record& recharge, const script::Table& tier);
    // Whether one of the tiers waits to be taken.
    bool HaveRechargeRewardGet(const Record* recharge, const std::vector<script::Table>& tiers);

    // What was reached and not taken; of a daily event, on the day on which it counted last.
    std::vector<DropList> Forgotten(const Record& recharge);

  private:
    Tier Judge(const Record& recharge, const script::Table& tier, bool counts);

    std::map<int64_t, std::vector<script::Table>> tiers_;
};
