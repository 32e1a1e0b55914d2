#include "app/models/activity/activitymanager.h"

namespace {
const ManagerClass<ActivityManager> manager{"activity.activitymanager"};
}

const script::Methods* ActivityManager::ScriptMethods() const {
    using script::Args;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"HaveMonthlyCard", script::Method<&ActivityManager::HaveMonthlyCard>},
        {"GetPaymentTmpl",
         [](Object& o, Args a) {
             return Value(static_cast<ActivityManager&>(o).payments.Template(a[0].Int()));
         }},
        {"GetQuessaProducts",
         [](Object& o, Args a) {
             return Value(static_cast<ActivityManager&>(o).payments.QuessaProducts(a[0].Int()));
         }},
    };
    return &methods;
}
