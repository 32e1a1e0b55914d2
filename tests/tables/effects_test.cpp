// Every effect and trigger of the game's data.
#include "base/files.h"
#include "base/log.h"
#include "rules/army/fieldtables.h"
#include "tests/battle/arena.h"

using namespace battle;

namespace {

std::vector<int> IdsIn(const char* folder) {
    std::vector<int> ids;
    for (const std::string& name : base::TheFiles().List(folder)) ids.push_back(std::stoi(name));
    return ids;
}

}  // namespace

struct BuffData : BuffTest {
    BuffData() : BuffTest(std::make_shared<BuffTables>(), std::make_shared<FieldTables>()) {}
};

TEST_F(BuffData, EveryEffectActsOnStacksWithoutError) {
    const std::vector<int> effects = IdsIn("config/buff/effects"), triggers = IdsIn("config/buff/triggers");
    ASSERT_GT(effects.size(), 1000u);
    const int errors = base::ErrorCount();
    // Data that effects pass on when they arm a trigger.
    const script::Table saved = script::Table::New({{"damage", 100}});
    double time = 0;
    for (int id : effects) {
        const EffectTmplPtr tmpl = field.m_BuffGetter->GetEffectTmpl(id);
        ASSERT_TRUE(tmpl && tmpl->kind) << id;
        const bool magic = tmpl->type == static_cast<int>(BUFFDEFINES::MAGIC_DAMAGE) ||
                           tmpl->type == static_cast<int>(BUFFDEFINES::MAGIC_HEAL);
        BuffOwner* source = magic ? static_cast<BuffOwner*>(hero) : a;
        for (CombatSoldier* owner : {a, x, y}) {
            owner->enemy = b, b->enemy = owner;
            owner->damageDealt = owner->damageTaken = 100000;
            for (double level : {1.0, 3.0}) owner->CreateBuff(*source, id, level, saved);
            LogicTime(time += 33);
            Apply();
        }
        field.PrepareCombat();  // removes summoned units and all effects
        time = 0;
        for (CombatSoldier* soldier : {a, b, x, y}) soldier->count = soldier->initCount = 10;
        ASSERT_EQ(base::ErrorCount(), errors) << "effect " << id;
    }
    for (int id : triggers) {
        const TriggerTmplPtr tmpl = field.m_BuffGetter->GetTriggerTmpl(id);
        ASSERT_TRUE(tmpl && tmpl->condition && tmpl->trigprobfunc.IsFunction()) << id;
        for (int effect : tmpl->effectlist)
            EXPECT_TRUE(field.m_BuffGetter->GetEffectTmpl(effect))
                << id << " names an unknown effect: " << effect;
    }
    EXPECT_EQ(Logged("not exist"), 0);
    EXPECT_EQ(Logged("without end"), 0);
}
