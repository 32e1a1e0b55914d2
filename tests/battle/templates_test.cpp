#include "battle/buff/templates.h"

#include <gtest/gtest.h>

#include "base/files.h"
#include "base/log.h"
#include "battle/buff/buffhandle.h"

using namespace battle;

TEST(BuffTables, ReadsEachFileOnceUnlessItIsEdited) {
    const std::string folder = testing::TempDir() + "bufftables";
    base::TheFiles().AddSearchPath(folder, true);
    auto write = [&](const char* name, const char* text) {
        base::Files::WritePath(folder + "/config/buff/" + name, text);
        base::TheFiles().ForgetFoundPaths();
    };
    write(
        "effects/7.lua",
        "{['type']=1, tmplid=8, params={lifebase=-1, triganima=3, list={{f='function(lv) return lv end'}}}}");
    write("triggers/7.lua",
          "{['tmplid']=7, timing=5, type=0, trigprobfunc='function(level) return level * 10 end', "
          "effectlist={1, 2}}");
    write("effects/9.lua", "{['type']=1, params={value='function(lv return end'}}");

    BuffTables tables, edited(false);
    const EffectTmplPtr effect = tables.GetEffectTmpl(7);
    ASSERT_TRUE(effect && edited.GetEffectTmpl(7));
    EXPECT_EQ(effect->tmplid, 8);
    EXPECT_EQ(effect->trig.id, 3);
    EXPECT_EQ(effect->trig.anchor, 1);
    EXPECT_TRUE(effect->table.Sub("params").Sub("list").Sub(1).Func("f"));
    const TriggerTmplPtr trigger = tables.GetTriggerTmpl(7);
    EXPECT_EQ(trigger->trigprobfunc.ForLevel(5), 50);
    EXPECT_EQ(trigger->table.Text("tag"), "trigger");
    EXPECT_FALSE(tables.GetEffectTmpl(404));

    const int errors = base::ErrorCount();
    EXPECT_FALSE(tables.GetEffectTmpl(9));
    EXPECT_FALSE(tables.GetEffectTmpl(9));
    EXPECT_EQ(base::ErrorCount(), errors + 1) << "a broken table is reported once";

    const std::string update = folder + "_update";
    base::TheFiles().AddSearchPath(update, true);
    for (const char* broken :
         {"{['type']=1, tmplid=", "", "{['type']=1, params={value='function(lv return end'}}"}) {
        base::Files::WritePath(update + "/config/buff/effects/7.lua", broken);
        base::TheFiles().ForgetFoundPaths();
        const EffectTmplPtr packaged = BuffTables().GetEffectTmpl(7);
        EXPECT_TRUE(packaged && packaged->tmplid == 8)
            << "the packaged table must replace an update's broken " << broken;
    }
    base::Files::RemovePath(update);

    write("effects/7.lua", "{type=1, tmplid=9, params={}}");
    EXPECT_EQ(tables.GetEffectTmpl(7), effect);
    EXPECT_EQ(edited.GetEffectTmpl(7)->tmplid, 9);
    base::Files::RemovePath(folder);
    base::TheFiles().ForgetFoundPaths();
}
