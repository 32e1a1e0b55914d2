// Heroes and soldiers with changed rules for stars and levels.
#include "config/heroes.h"
#include "designer/designersworld.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroreturns.h"

using DesignersArmy = DesignersWorld;

TEST_F(DesignersArmy, AStarMayNeedMoreCopiesThanThePopupShows) {
    constexpr int64_t elite = 311, copies = 8;
    for (const char* former : {"hero", "team", "herotrain"}) World().DeleteAll(former);
    for (int64_t id = 1; id <= copies + 1; ++id)
        World().Add<record::hero>({.dataId = id, .tmplId = elite, .level = 1});
    SyncWorld();
    ASSERT_EQ(Heroes().GetStarUpgradeTmpl(3, 0).amount(), copies);
    Open("hero.uiheroupgradestar", GetRecord<record::hero>(1));
    engine::Node& cards = Find("ndCards");
    for (int i = 0; i < copies; ++i) TapAt(cards.ToWorld({50 + 109 * static_cast<float>(i), 60}));
    TakeScreenshot("designers_star");
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([] { return GetRecord<record::hero>(1)->star() == 1; }));
}

TEST_F(DesignersArmy, ALevelMayCostNothing) {
    const auto type = OneRecord<record::soldier>({.tmplId = 1101});
    World().FindOrThrow<record::soldier>({.tmplId = 1101}).Set({.level = 1});
    SyncWorld();
    AppStatic->enterScene("soldier.uisoldier", type);
    Step(0.5);
    Tap("btnUpLv");
    Step(0.3);
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([&] { return type->level() == 2; }));
}

TEST_F(DesignersArmy, RefundsExcludeWhatAHeroCameWith) {
    const script::Value hero = script::Table::New(
        {{"tmplId", 514}, {"star", 0}, {"level", 1}, {"exSkillTmplId", 65801}, {"exSkillLv", 2}});
    for (const Drop& back : DismissalRefund(hero, {}).currencies) EXPECT_NE(back.param, CURRENCY_TYPE::Coin);
}
