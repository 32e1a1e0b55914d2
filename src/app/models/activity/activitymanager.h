// Activities of the season. So far: what players buy with money.
#pragma once
#include "app/models/activity/payments.h"

class ActivityManager final : public ManagerBase {
  public:
    void init() override { payments.Load(); }

    Payments payments;
    bool HaveMonthlyCard() const { return payments.HaveMonthlyCard(); }

    const script::Methods* ScriptMethods() const override;
};

inline ActivityManager& Activities() { return GetManager<ActivityManager>(); }
