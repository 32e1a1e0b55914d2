#include "designer/designersworld.h"
#include "message/battles.h"
#include "native/tags/war.h"
#include "row/warmap.h"
#include "rules/clock/servertime.h"
#include "support/screentexts.h"

using DesignersSeason = DesignersWorld;

TEST_F(DesignersSeason, TabsStandInTheirOrderWithoutGaps) {
    Open("war.season.uiseason");
    Step(0.3);
    TakeScreenshot("season_tabs");
    EXPECT_FALSE(Shows("btTab_8"));
    float y = Find("btTab_1").Position().y;
    for (const char* next : {"btTab_9", "btTab_2", "btTab_3", "btTab_4", "btTab_6", "btTab_7"})
        EXPECT_EQ(Find(next).Position().y, y -= 75) << next;
    EXPECT_GT(y, 0);
    Tap("btTab_6");
    EXPECT_TRUE(Shows("war.season.uiwartreasure")) << "the tab works although there is no tab 5";
}

TEST_F(DesignersSeason, UnlockedFunctionsAreFoundByTheirNumber) {
    Open("war.season.uiseasontargetnew");
    Step(0.3);
    TakeScreenshot("season_numbered");
    EXPECT_EQ(Text("lbName"), "圣佑之城");
}

TEST_F(DesignersSeason, ACastellanWithUnknownSkillsCanBeChallenged) {
    constexpr int64_t city = 101, hero = 311, soldier = 1101;
    const auto& seat = World().Add<row::warcastellan>(
        {.cityId = city, .armyPlayerId = 99, .endTime = ServerTime() + 18000, .name = "对手"});
    const auto& guard = World().Add<row::warcastellanteam>(
        {.castellanId = seat.id(), .teamPos = 1, .heroTmplId = hero, .heroLevel = 3});
    World().Add(record::warcastellanteamheroskill::recordTag,
                {{"teamId", guard.id()}, {"skillId", 1}, {"skillLv", 2}});
    const auto& stack = World().Add<record::warcastellanteamsoldier>(
        {.teamId = guard.id(), .pos = 1, .tmplId = soldier, .level = 1, .amount = 20});
    World().Add(record::warcastellanteamsoldierskill::recordTag,
                {{"teamsoldierId", stack.id()}, {"skillId", 1}, {"skillLv", 2}});
    SyncWorld();
    Open("war.uiwarcitywar", city);
    Tap("btCastellan");
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.uimultiprepare"); }));
    Step(0.5);
    // The test replies in place of the development server, which would write these records with the default
    // columns.
    server.DelayReply(MSG_TAG::War_CastellanFight, 1000);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uinationcityinforesponse"); }));
    server.Broadcast(push::War_CastellanFight{.refusal = ""});
    ASSERT_TRUE(RunUntil([&] { return Shows("btnLeft"); })) << "the battle ends";
    TakeScreenshot("castellan_unknownskills");
    Tap("btnLeft");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("您没有夺得城主之位"); }, 20));
}
