#include "tables/reached.h"

#include <gtest/gtest.h>

#include "battle/buff/templates.h"

namespace tables {

Reached Follow(std::vector<int> open) {
    battle::BuffTables templates;
    Reached reached;
    while (!open.empty()) {
        const int id = open.back();
        open.pop_back();
        if (!reached.effects.insert(id).second) continue;
        const battle::EffectTmplPtr effect = templates.GetEffectTmpl(id);
        EXPECT_TRUE(effect) << "no effect " << id;
        if (!effect || effect->type != 2) continue;
        const int number = static_cast<int>(effect->table.Sub("params").Int("triggerid"));
        const battle::TriggerTmplPtr trigger = templates.GetTriggerTmpl(number);
        EXPECT_TRUE(trigger) << "effect " << id << " needs trigger " << number;
        if (!trigger) continue;
        reached.triggers.insert(number);
        open.insert(open.end(), trigger->effectlist.begin(), trigger->effectlist.end());
    }
    return reached;
}

}  // namespace tables
