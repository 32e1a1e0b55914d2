// Events and offers: the tables behind them, and the order in which the activity centre lists them. When each
// has a tab and a red dot, its page says.
#pragma once
#include "rules/economy/meals.h"
#include "rules/economy/payments.h"
#include "rules/economy/rechargerewards.h"
#include "rules/economy/signdays.h"

class ActivityManager final : public ManagerBase {
  public:
    void init() override;

    Payments payments;
    SignDays signDays;
    Meals meals;
    RechargeRewards recharges;

    // Every activity's tab, in the order of `index`, which whoever lists them may change. `acname` is the key by which screens open it,
    // `name` its title, `pageview` the view of its page.
    const std::vector<script::Table>& GetActivityList();
    bool HaveMonthlyCard() const { return payments.HaveMonthlyCard(); }

    std::vector<int64_t> GetTaskList(int64_t day);  // goals of one of the first seven days
    const std::vector<script::Table>& GetGrowupPlanlist();
    script::Table GetGreatValueTmpl(int64_t run) { return Config("activity/greatvalue/greatvalue").Sub(run); }
    std::map<int64_t, std::vector<script::Table>>
    DailySellBands();  // by the lowest world level that they are sold at
    // The pack that is sold as the day's n-th, to players of that world level.
    script::Table GetDailySellTemplate(int64_t worldLevel, int64_t number);

    const script::Methods* ScriptMethods() const override;

  private:
    script::Table tabs_;  // by the activity's type
    std::vector<script::Table> list_;
    std::vector<script::Table> growPlan_;
};

inline ActivityManager& Activities() { return GetManager<ActivityManager>(); }

std::string getTimeStr(int64_t time);  // "3月5日08:00:00"
