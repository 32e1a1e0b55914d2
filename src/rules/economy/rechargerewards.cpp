#include "rules/economy/rechargerewards.h"

#include "config/activities.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/tables/bits.h"

using namespace RechargeActivityDef;

const std::vector<config::spendingreward>& RechargeRewards::GetRechargeList(int64_t group) {
    auto [list, isNew] = tiers_.try_emplace(group);
    if (isNew)
        if (const auto rows = ConfigList<config::spendingreward>(group))
            for (int i = 1; rows.Sub(i); ++i)
                list->second.push_back(rows.Sub(i));  // rows after a gap aren't offered
    return list->second;
}

int64_t RechargeRewards::TypeOf(const record::recharge& recharge) {
    return Config<config::spendingevent>().Sub(recharge.actId()).type();
}

std::string RechargeRewards::NameOf(const record::recharge& recharge) {
    return Config<config::spendingevent>().Sub(recharge.actId()).name();
}

bool RechargeRewards::IsDaily(const record::recharge& recharge) {
    const int64_t type = TypeOf(recharge);
    return type == RechargeType_DayPayment || type == RechargeType_DayCost ||
           type == RechargeType_DayPaymentTmpl;
}

RechargeRewards::Tier RechargeRewards::JudgeSingleRewardCanget(const record::recharge& recharge,
                                                               const config::spendingreward& tier) {
    return EvaluateTier(recharge, tier, !IsDaily(recharge) || IsToday(recharge.refreshTime()));
}

RechargeRewards::Tier RechargeRewards::EvaluateTier(const record::recharge& recharge,
                                                    const config::spendingreward& tier, bool counts) {
    int64_t type = TypeOf(recharge), value = tier.value();
    int64_t progress = counts ? recharge.rechargeParam() : 0, taken = counts ? recharge.bitGetReward() : 0;
    bool isTaken = HasBit(taken, tier.id());
    if (type == RechargeType_PaymentTmpl || type == RechargeType_DayPaymentTmpl) {
        bool bought = HasBit(progress, Activities().payments.Template(value).rechargeNum(value));
        return {bought, 1, bought, isTaken};
    }
    return {std::min(progress, value), value, type != 0 && value <= progress, isTaken};
}

bool RechargeRewards::HaveRechargeRewardGet(const record::recharge* recharge,
                                            const std::vector<config::spendingreward>& tiers) {
    return recharge && std::any_of(tiers.begin(), tiers.end(), [&](const config::spendingreward& tier) {
               Tier state = JudgeSingleRewardCanget(*recharge, tier);
               return state.reached && !state.taken;
           });
}

std::vector<DropList> RechargeRewards::UnclaimedRewards(const record::recharge& recharge) {
    std::vector<DropList> rewards;
    if (IsDaily(recharge) && recharge.refreshTime() == 0) return rewards;
    for (const config::spendingreward& tier : GetRechargeList(recharge.gropId()))
        if (Tier state = EvaluateTier(recharge, tier, true); state.reached && !state.taken)
            rewards.push_back(ReadDrops(tier.dropList()));
    return rewards;
}
