#include "app/models/editor/simulator/effecttexts.h"
#include "app/models/editor/simulator/levelvalue.h"
#include "app/models/editor/simulator/skillchecks.h"
#include "app/views/editor/simulator/tmplcheckview.h"
#include "config/skills.h"
#include "rules/army/buffmanager.h"
#include "simulator/simulatorgame.h"

using script::Table;

namespace {

struct SkillChecks : SimulatorGame {
    void SetUp() override {
        SimulatorGame::SetUp();
        GetManager<BuffManager>().SetTemplateCaching(false);
    }
    void TearDown() override {
        GetManager<BuffManager>().SetTemplateCaching(true);
        SimulatorGame::TearDown();
    }
    static void Write(const std::string& name, const std::string& text) {
        base::Files::WritePath(TheEditor().m_sWorkPath + "res/config/" + name + ".lua", text);
    }
    static int Effect(int type, const std::string& params) {
        static int next = 9900000;
        Write("buff/effects/" + std::to_string(++next),
              base::Format("{tmplid=%d,type=%d,params={%s}}", next, type, params));
        return next;
    }
    static Table Skill(const std::string& text) {
        return script::Evaluate("{" + text + "}", "skill").AsTable();
    }
};

std::string Constant(double value) {
    return base::Format("\"function(lv) return %s end\"", base::NumberText(value));
}

}  // namespace

TEST_F(SkillChecks, ValuesShowTheirGrowth) {
    struct Case {
        const char *formula, *mode, *text;
    };
    for (const Case& value : {Case{"lv*60", "percent", "+${0.6+(lv-1)*0.6}%"},
                              {"-1000", "percent", "-10%"},
                              {"35", "absolute", "+35"},
                              {"-2000*lv", "second", "-${2+(lv-1)*2}秒"},
                              {"5", "second", "0"},
                              {"lv*lv", "absolute", "+1"},
                              {"0", "absolute", "-0"},
                              {"lv", "else", "0"},
                              {"nil+1", "percent", "0"}}) {
        std::string text = std::string("function(lv) return ") + value.formula + " end";
        EXPECT_EQ(formatLevelValue(script::Evaluate(text, "value"), value.mode).text, value.text)
            << value.formula;
    }
}

TEST_F(SkillChecks, ASkillIsDescribedByItsEffects) {
    int damage = Effect(0, "extrafactor=" + Constant(8000)),
        armour = Effect(1, "attrtype=\"defence\",operate=\"absolute\",value=" + Constant(12)),
        force = Effect(
            1, "attrtype=\"hp\",value=" + Constant(0) +
                   ",addattrlist={{attrtype=\"dmgMin\",operate=\"percent\",value=" + Constant(600) + "}}");
    std::string damages = base::Format("{%d,%d,%d}", damage, armour, damage);
    struct Case {
        std::string skill, text;
    };
    for (const Case& told : {
             Case{"type=0,range=8,target={type=3,params={enemynum=10}}", "攻击自身8格内随机10个敌人"},
             {"type=0,range=9,target={type=3,params={enemynum=11}}", "攻击所有敌人"},
             {"type=0,range=9,target={type=3}", "攻击随机0个敌人"},
             {"type=0,target={type=1},bufflist=" + damages, "（伤害率80%）（伤害率80%），防御+12"},
             {"type=1,bufflist=" + damages, "（伤害率80%），防御+12，（伤害率80%）"},
             {base::Format("type=1,bufflist={%d}", force), "杀伤力+6%"},
         })
        EXPECT_EQ(buildEffectDesc(Skill(told.skill)), told.text) << told.skill;
}

TEST_F(SkillChecks, TriggersMayBeNestedAndCircular) {
    int armour = Effect(1, "attrtype=\"defence\",operate=\"absolute\",value=" + Constant(12));
    int arms = Effect(2, "type=2,team=2,unittype=1,triggerid=9900001");
    Write("buff/triggers/9900001", base::Format("{timing=17,maxtimes=3,effectlist={%d,%d}}", armour, arms));
    EXPECT_EQ(describeBuff(arms), "敌方兵种每行动一次防御+12(最多叠加3次)");

    Write("skills/9900001", base::Format("{id=9900001,type=1,name=\"\",desc=\"\",bufflist={%d}}", arms));
    std::vector<ConfigPage> pages = SkillConfigPages("9900001");
    ASSERT_EQ(pages.size(), 4u);
    EXPECT_EQ(pages[3].title, base::Format("技能创建buff[%d]创建trigger[9900001]创建buff[%d]", arms, armour));
}

TEST_F(SkillChecks, OnlyDifferencesAreReported) {
    int armour = Effect(1, "attrtype=\"defence\",operate=\"absolute\",value=" + Constant(12));
    for (const auto& [id, desc] :
         {std::pair(9900002, "防御<font color='#04ff46'>+12</font>"), {9900003, "防御+13"}})
        Write("skills/" + std::to_string(id),
              base::Format("{id=%d,type=1,name=\"S\",desc=\"%s\",bufflist={%d}}", id, desc, armour));
    base::Files::WritePath(TheEditor().m_sWorkPath + "skillcheck.lua", "{some={9900002},others={9900003}}");
    OpenPage();
    Tap("配置技能检查");
    EXPECT_TRUE(Printed("技能 S[9900002] 效果相符 防御+12"));
    EXPECT_EQ(CheckConfiguredSkills(), "技能 S[9900003] 效果：防御+12\n描述：防御+13");
    Tap("close");
    Tap("士兵技能检查");
    EXPECT_EQ(Text("title"), "士兵技能检查结果");
    TakeScreenshot("soldierskills");
}

TEST_F(SkillChecks, ATouchedEntryIsOutlined) {
    Write("skills/9900004", "{\n[\"id\"]=9900004,\n[\"target\"]={\n    [\"type\"]=1,\n},\n[\"type\"]=1,\n}");
    OpenPage();
    Type("m_sTestParam", "9900004");
    Tap("skillConfig");
    engine::Node& content = Find("content");
    engine::Vec2 secondLineOfTarget =
        content.ToWorld({20, content.GetSize().height - 8 - 3.5f * (content.GetSize().height - 16) / 7});
    engine::TheEngine().touches.Began(0, secondLineOfTarget);
    Step();
    EXPECT_NEAR(Find("highlight").GetSize().height, 3 * (content.GetSize().height - 16) / 7, 1);
    TakeScreenshot("outlined");
    float top = content.Position().y;
    engine::TheEngine().touches.Moved(0, secondLineOfTarget + engine::Vec2{0, 60});
    EXPECT_EQ(content.Position().y, top);  // the content is shorter than its area, so it doesn't scroll
    engine::TheEngine().touches.Ended(0, secondLineOfTarget);
    EXPECT_FALSE(Shows("highlight"));
    Tap("close");
    EXPECT_FALSE(Shows("checkview"));
}
TEST_F(SkillChecks, SkillDescriptionsHaveTheRightNumbers) {
    base::Files::WritePath(TheEditor().m_sWorkPath + "skillcheck.lua",
                           *base::TheFiles().Read("editor/work/skillcheck.lua"));
    EXPECT_EQ(CheckSoldierSkills(), "");
    EXPECT_EQ(CheckConfiguredSkills(), "");
}
