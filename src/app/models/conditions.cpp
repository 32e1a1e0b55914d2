// Conditions in scripts: runs the action of the first alternative whose checks pass.
#include "app/models/steplists.h"
#include "base/log.h"
#include "config/tasks.h"
#include "rules/records/countcheck.h"
#include "rules/tables/config.h"
#include "base/mismatch.h"

bool StepLists::TriggerCondition(const script::Value& condition) {
    if (condition.IsNil() || condition == script::Value(0)) return false;
    const config::condition tmpl = condition.type() == script::Type::Number
                                       ? Config<config::condition>(condition.Int())
                                       : condition.AsTable();
    if (!tmpl) throw base::Mismatch("can't find client condition tmpl %s", condition.Text());
    auto fires = [this](const config::condition& alternative) {
        if (alternative.opt().IsNil() || !PassesAllChecks(alternative.check())) return false;
        TriggerOpt(alternative.opt());
        return true;
    };
    if (tmpl[1].IsNil()) return fires(tmpl);
    for (int i = 1; !tmpl[i].IsNil(); ++i)
        if (fires(tmpl.Sub(i))) return true;
    return false;
}
