// The academy, where heroes are given up for skills, on the development server.
#include "app/controls/portraitutil.h"
#include "app/controls/viewstack.h"
#include "app/views/academy/uiskillnode.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

constexpr int64_t rare = 451, common = 311;  // templates of heroes with quality 4 and 3
constexpr int64_t skillId = 64201;           // a skill of quality 4: a rare hero adds 15 % to its research

struct Academy : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        for (auto* hero : World().All<record::hero>())
            if (!World().FindOne<record::team>({.heroId = hero->id()})) World().Delete(*hero);
        for (auto* skill : World().All<record::skill>())
            if (skill->exp() < 100) World().Delete(*skill);
    }
    void TearDown() override {
        while (ViewStack.size()) ViewStack.popView();
        OnlineGame::TearDown();
    }
    int64_t AddHero(int64_t tmplId) { return World().Add<record::hero>({.tmplId = tmplId, .level = 1}).id(); }
    void Enter() {
        SyncWorld();
        AppStatic->enterScene("academy.academyscene");
        Step(0.5);
    }
    void TapHero(int place) {  // counted from 0, from the left
        TapAt(Find("panelHeroList").ToWorld({75.f + 150.f * static_cast<float>(place), 95}));
        Step(0.1);
    }
    PtrTo<record::skill> Skill() { return OneRecord<record::skill>({.tmplId = skillId}); }
    bool Gone(const std::string& name) {
        return RunUntil([&] { return !Shows(name); });
    }
};

}  // namespace

TEST_F(Academy, ResearchedSkillsShowTheirDescription) {
    World().Add<record::skill>({.tmplId = skillId, .exp = 100});
    Enter();
    Tap("academy.uiskillnode");
    Step(0.3);
    EXPECT_TRUE(Shows("hint.hintskill"));
    TakeScreenshot("academy_hint");
}

TEST_F(Academy, ASkillForOneHeroShowsWhetherAHeroHasIt) {
    auto cell = AppStatic->createViewAs<UISkillNode>("academy.uiskillnode");
    auto shows = [&](int learnAmt, int heroId, const char* icon) {
        cell->Update(script::Table::New({{"name", "风之箭"},
                                         {"icon", 63101},
                                         {"school", 1},
                                         {"learnAmt", learnAmt},
                                         {"heroId", heroId}}));
        return !SetIcon(*cell->BoundNode("nodeLabel"), icon);  // false when it is shown already
    };
    EXPECT_TRUE(shows(1, 0, "other/recruit"));
    EXPECT_TRUE(shows(1, 1001, "other/battle"));
    EXPECT_TRUE(shows(2, 0, ""));
    cell->Update(script::Table::New({{"icon", 0}, {"school", 1}}));
    EXPECT_FALSE(SetIcon(*cell->BoundNode("nodeIcon"), "")) << "an empty picture name sets no icon";
}

TEST_F(Academy, AHeroIsGivenUpForANewSkill) {
    AddHero(common);
    int64_t teacher = AddHero(rare);
    World().Add<record::heroskill>({.heroId = teacher, .pos = 1, .tmplId = skillId, .level = 1});
    Enter();
    TakeScreenshot("academy");
    Tap("button");  // the last slot for research
    Step(0.5);
    ASSERT_TRUE(Shows("academy.uiskillgetnew"));
    TapHero(1);
    EXPECT_TRUE(Shows("base.view.uibasefloatmsg"));  // refused: the player knows this hero's skills already
    EXPECT_FALSE(Shows("skillBg"));
    TapHero(0);
    EXPECT_EQ(Text("skillName"), Skills().GetSkillTmpl(skillId).name());
    TakeScreenshot("academy_new");
    TapHero(0);  // deselects the hero
    EXPECT_FALSE(Shows("skillBg"));
    TapHero(0);
    Tap("buttonGetNew");
    ASSERT_TRUE(Gone("academy.uiskillgetnew"));
    EXPECT_FALSE(GetRecord<record::hero>(teacher));
    ASSERT_TRUE(Skill());
    EXPECT_EQ(Text("labelProgress"), "15%");
}

TEST_F(Academy, GivingUpHeroesCompletesAResearch) {
    for (int i = 0; i < 5; ++i) AddHero(rare);
    World().Add<record::skill>({.tmplId = skillId, .exp = 40});
    Enter();
    TapAt(Find("nodeResearch_1").ToWorld({75, 73}));
    Step(0.5);
    ASSERT_TRUE(Shows("academy.uiskilldev"));
    for (int i = 0; i < 3; ++i) TapHero(i);
    EXPECT_TRUE(ShowsText("+45%"));
    TapHero(3);
    TakeScreenshot("academy_research");
    TapHero(4);
    EXPECT_TRUE(Shows("base.view.uibasefloatmsg"));  // refused: the research needs no more heroes
    EXPECT_TRUE(ShowsText("+60%"));
    Tap("btnResearch");
    ASSERT_TRUE(Gone("academy.uiskilldev"));
    EXPECT_EQ(Skill()->exp(), 100);
    // Team leaders can't be given up.
    EXPECT_EQ(AllRecords<record::hero>().size(), AllRecords<record::team>().size() + 1);
    Step(0.1);
    EXPECT_FALSE(Shows("labelProgress"));
}

TEST_F(Academy, AResearchCanBeCancelled) {
    World().Add<record::skill>({.tmplId = skillId, .exp = 40});
    Enter();
    TapAt(Find("nodeResearch_1").ToWorld({75, 73}));
    Step(0.5);
    Tap("btnCancelResearch");
    Step(0.5);
    EXPECT_TRUE(Skill());
    Tap("btSure");
    ASSERT_TRUE(Gone("academy.uiskilldev"));
    EXPECT_FALSE(Skill());
}
