// Events and offers: their tables and their order in the activity centre. Each activity's page decides when
// it has a tab and a red dot.
#pragma once
#include "config/activities.h"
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

    // The tabs of all activities, sorted by their field `index`. Callers may change this field. `acname` is
    // the key that opens the activity, `name` its title and `pageview` the view of its page.
    const std::vector<script::Table>& GetActivityList();
    bool HaveMonthlyCard() const { return payments.HaveMonthlyCard(); }

    std::vector<int64_t> GetTaskList(int64_t day);  // goals for one of the first seven days
    const std::vector<config::growthstep>& GetGrowupPlanlist();
    config::bargain GetGreatValueTmpl(int64_t run) { return Config<config::bargain>().Sub(run); }
    // Packs by the lowest world level at which they are sold.
    std::map<int64_t, std::vector<config::dailypack>> DailySellPacksByLevel();
    // The pack that is sold as the n-th of the day to players of this world level.
    config::dailypack GetDailySellTemplate(int64_t worldLevel, int64_t number);

    const script::Methods* ScriptMethods() const override;

  private:
    script::Table tabs_;  // by activity type
    std::vector<script::Table> list_;
    std::vector<config::growthstep> growPlan_;
};

inline ActivityManager& Activities() { return GetManager<ActivityManager>(); }

std::string getTimeStr(int64_t time);  // "3月5日08:00:00"
