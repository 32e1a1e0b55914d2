#include "app/models/editor/simulator/balancecheck.h"
#include "app/models/editor/simulator/checkteam.h"
#include "rules/hero/heromanager.h"
#include "simulator/simulatorgame.h"

using script::Table;

namespace {

struct Balance : SimulatorGame {
    static void WorkFile(const std::string& name, const std::string& text) {
        base::Files::WritePath(TheEditor().m_sWorkPath + name, text);
    }
    static Table Read(const std::string& text) { return script::Evaluate(text, "test").AsTable(); }
};

}  // namespace

TEST_F(Balance, ATestTeamIsEquippedLikeAPlayersTeam) {
    Table team = buildCombatTeam(
        Read("{heros=514,soldiers={1101,1202},heroskills={63101},herotalents={63101},heroLevel=40,"
             "heroStar=3,homebuildLv=0,heroExAttr={attack=0},heroequips={1010001}}"),
        {.soldierStar = 5, .soldierLevel = 60});
    Table hero = team.Sub("heroInfo"), stack = team.Sub("soldiers").Sub(2);
    AttributeMap plain = Heroes().GetHeroAttrs(0, 514, 3, 40, false);
    EXPECT_EQ(hero.Int("level"), 40);
    EXPECT_EQ(hero.Sub("attributes").Number("attack"), plain["attack"] + 12);  // the sword adds 12
    EXPECT_EQ(hero.Sub("attributes").Number("defence"), plain["defence"] + 29);
    EXPECT_EQ(stack.Number("count"), plain["soldiers"] + 225);
    EXPECT_EQ(stack.Sub("info").Int("level"), 60);
    Table skills = hero.Sub("skills");
    EXPECT_EQ(skills.Sub(1).Int("pos"), 1);
    EXPECT_GE(skills.Sub(skills.Length()).Int("pos"), 1025);
    EXPECT_FALSE(buildCombatTeam(Read("{heros=514,soldiers={}}")));
}

TEST_F(Balance, GroupsAreListedInTheOrderOfTheItems) {
    auto shown = [](const std::vector<script::Value>& groups) {
        std::string text;
        for (const script::Value& group : groups) {
            for (const std::string& thing : group.AsTable().Texts()) text += thing;
            text += " ";
        }
        return text;
    };
    std::vector<script::Value> items{"a", "b", "c", "d"};
    EXPECT_EQ(shown(getGroupList(items, 2)), "ab ac ad bc bd cd ");
    EXPECT_EQ(shown(getGroupList(items, 4)), "abcd ");
    EXPECT_EQ(shown(getGroupList(items, 5)), "");
    EXPECT_EQ(
        shown(getGroupList(items, Read("{groupAmt=1,initFunc=function(items) return {items[2],items[3]} end,"
                                       "resFunc=function(groups,items) return {groups[2],items} end}"))),
        "c abcd ");
}

TEST_F(Balance, TheStrongestTeamsReachTheNextRound) {
    WorkFile("balancecheck.lua",
             "{heros={111,514},soldiers={1101,1102,1202},herotalents={},heroskills={},heroequips={},"
             "teamIter={{tag=\"heros\",filter=function(chosen,hero) return hero.tmplid==514 end,"
             "subIter={selectAmt=2,gradeAmt=2,{tag=\"soldiers\",groupAmt=2}}}}}");
    OpenPage();
    Tap("配置平衡性检查");
    ASSERT_TRUE(RunUntil([&] { return Printed("total team"); }, 60));
    EXPECT_TRUE(Printed("total team 2"));
    EXPECT_TRUE(Printed("round 4 play complete"));
    EXPECT_FALSE(Printed("round 5"));
    EXPECT_EQ(Text("title"), " heros sub select 2  round 4 grade 2/2 result ");
    TakeScreenshot("standings");
    Tap("close");
    EXPECT_FALSE(Shows("checkview"));
}

TEST_F(Balance, MissingFilesAndTemplatesAreNamed) {
    OpenPage();
    Tap("配置平衡性检查");
    Tap("测试平衡性战斗");
    WorkFile("balancecheck.lua", "{heros={},soldiers={77},herotalents={},heroskills={},heroequips={}}");
    Tap("配置平衡性检查");
    std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_NE(errors[0].find("balancecheck.lua"), std::string::npos);
    EXPECT_NE(errors[1].find("testteam/1.lua"), std::string::npos);
    EXPECT_NE(errors[2].find("can't find soldierTmpl 77"), std::string::npos);
}

TEST_F(Balance, TestTeamsFightOnTheScreen) {
    WorkFile("testteam/1.lua", "{heros=514,soldiers={1101,1202},heroLevel=40}");
    OpenPage();
    Tap("测试平衡性战斗");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    EXPECT_EQ(Combats().field->m_tAtkArmy->m_tTeamList[0]->info->heroInfo->level, 40);
}
