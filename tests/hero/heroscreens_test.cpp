// Tests the screens on which players view and upgrade their heroes, on the development server.
#include "app/controls/floatlater.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/login/loginmanager.h"
#include "base/files.h"
#include "config/heroes.h"
#include "devserver/economy.h"
#include "engine/touch.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "rules/hero/heromanager.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "support/visitorsheroes.h"

using namespace engine;

namespace {

struct HeroScreens : OnlineGame {
    void TearDown() override {
        while (ViewStack.size()) ViewStack.popView();
        OnlineGame::TearDown();
    }
    static PtrTo<record::hero> Hero(int64_t id) { return GetRecord<record::hero>(id); }
    static PtrTo<record::heroskill> SkillOf(int64_t id, int pos) {
        return OneRecord<record::heroskill>({.heroId = id, .pos = pos});
    }
    template <class Kind>
    Kind& Row(int64_t id) {
        return World().FindOrThrow<Kind>({.dataId = id});
    }
    void Show(int64_t id) {
        AppStatic->enterScene("hero.uihero", id);
        Step(0.4);
    }
    bool Gone(const std::string& name) {
        return RunUntil([&] { return !Shows(name); });
    }
    bool Comes(const std::string& name) {
        return RunUntil([&] { return Shows(name); });
    }
    // Holds a finger on the node.
    void Hold(const std::string& name, double seconds) {
        Node& node = Find(name);
        TheEngine().touches.Began(1, node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2}));
        Step(seconds);
        TheEngine().touches.Ended(1, node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2}));
    }
};

}  // namespace

TEST_F(HeroScreens, TheListLeadsToAHeroAndItsNeighbours) {
    Row<record::hero>(cassan).Set({.new_ = 1});
    SyncWorld();
    AppStatic->enterScene("hero.uiherolist");
    Step(1);
    TakeScreenshot("hero_list");
    PtrsTo<record::hero> heroes = Heroes().GetHeroList();
    auto name = [&](const auto& hero) { return Heroes().GetHeroTemplate(hero->tmplId()).name(); };
    Tap(*FindWidgetByText(Scene(), name(heroes.back())));
    Step(0.5);
    ASSERT_TRUE(Shows("hero.uiheromain"));
    auto shown = [&] { return Text("heroName"); };
    EXPECT_EQ(shown(), name(heroes.back()));
    EXPECT_FALSE(Shows("btSwapRight"));
    Hold("btSwapLeft", 0);
    Step(0.1);
    DispatchPlayerDataChangeImmediately("hero");  // simulates a changed hero record
    Step(0.5);
    EXPECT_EQ(shown(), name(heroes[heroes.size() - 2]));
    EXPECT_TRUE(Shows("btSwapRight"));
    for (int i = 0; i < 2; ++i) {  // swipes past the end to the first hero, who is new
        TheEngine().touches.Began(1, {300, 100});
        Step(0.3);  // as slowly as a hand
        TheEngine().touches.Moved(1, {560, 100});
        TheEngine().touches.Ended(1, {560, 100});
        Step(0.5);
    }
    EXPECT_EQ(shown(), name(heroes.front()));
    EXPECT_TRUE(RunUntil([&] { return heroes.front()->new_() == 0; }));
    TakeScreenshot("hero");
    Tap("btBack");
    Step(0.5);
    EXPECT_TRUE(Shows("hero.uiherolistpagehero"));
}

TEST_F(HeroScreens, AnExperienceItemRaisesAHero) {
    Show(selene);
    int64_t exp = Hero(selene)->exp(), level = Hero(selene)->level();
    Tap("btnOpenView");
    TakeScreenshot("hero_exp");
    Hold("panel_3", 0);  // the smallest item
    ASSERT_TRUE(RunUntil([&] { return Hero(selene)->exp() != exp || Hero(selene)->level() != level; }));
    EXPECT_EQ(
        OneRecord<record::item>({.tmplId = 197})->stack() + OneRecord<record::item>({.tmplId = 195})->stack(),
        31);
}

TEST_F(HeroScreens, HoldingTheButtonUsesItemsFaster) {
    Row<record::player>(PlayerId()).Set({.level = 60});
    SyncWorld();
    while (Shows("hero.uiownerlevelupgrade")) Tap("hero.uiownerlevelupgrade"), Step(0.5);
    Show(selene);
    Tap("btnOpenView");
    Hold("panel_1", 1);  // uses 1 item immediately, then 1, 1 and 2 more
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::item>({.tmplId = 195})->stack() == 25; }));
}

TEST_F(HeroScreens, RecordChangesDontReleaseAHeldButton) {
    Row<record::player>(PlayerId()).Set({.level = 60});
    SyncWorld();
    while (Shows("hero.uiownerlevelupgrade")) Tap("hero.uiownerlevelupgrade"), Step(0.5);
    Show(selene);
    Tap("btnOpenView");
    const auto left = [] { return OneRecord<record::item>({.tmplId = 195})->stack(); };
    const int64_t before = left();
    Hold("panel_1", 0);
    ASSERT_TRUE(RunUntil([] { return ShowsText("使用成功") && TheEngine().touches.IsEnabled(); }));
    const Node& panel = Find("panel_1");
    const Vec2 finger = panel.ToWorld({panel.GetSize().width / 2, panel.GetSize().height / 2});
    TheEngine().touches.Began(1, finger);
    Step(1);
    Row<record::player>(PlayerId()).Add({.coin = 1});
    SyncWorld();
    TheEngine().touches.Ended(1, finger);
    EXPECT_TRUE(RunUntil([&] { return left() <= before - 6; }));
}

TEST_F(HeroScreens, MessagesWaitUntilCelebrationsEnd) {
    FloatAfterPopups(Scene(), "接受任务：甲");
    Step(0.5);
    EXPECT_TRUE(ShowsText("接受任务：甲"));
    Row<record::player>(PlayerId()).Add({.level = 1});
    SyncWorld();
    ASSERT_TRUE(Comes("hero.uiownerlevelupgrade"));
    Step(4);
    EXPECT_FALSE(ShowsText("接受任务：甲"));
    while (Shows("hero.uiownerlevelupgrade")) Tap("hero.uiownerlevelupgrade"), Step(0.5);
    EXPECT_TRUE(RunUntil([] { return ShowsText("接受任务：甲"); }));

    HoldScreen(Scene(), ScreenPriority::Guide, ScreenPriority::Guide);  // simulates a list beside the map
    Step(4);
    EXPECT_FALSE(ShowsText("接受任务：甲")) << "the message isn't repeated, since the player could read it";
    ReleaseScreen(Scene());
}

TEST_F(HeroScreens, ASkillCanBeLearnedUpgradedAndForgotten) {
    Show(selene);
    Tap("heroSkill_1");
    ASSERT_TRUE(Shows("hero.uiheroskilllearn"));
    TakeScreenshot("hero_learn");
    Tap("btLearn");
    ASSERT_TRUE(Gone("hero.uiheroskilllearn"));
    ASSERT_TRUE(SkillOf(selene, 1));
    Tap("heroSkill_1");
    ASSERT_TRUE(Shows("hero.uiheroskillupgrade"));
    TakeScreenshot("hero_skill");
    server.RefuseNext(MSG_TAG::Hero_LearnSkill, "稍后再试");
    Tap("btUpgrade");
    ASSERT_TRUE(Comes("base.view.uibasefloatmsg"));
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([&] { return SkillOf(selene, 1)->level() == 2; }));
    EXPECT_TRUE(RunUntil([&] { return Text("lbLevel").find("2") != std::string::npos; }));
    Tap("btForget");
    TakeScreenshot("hero_forget");
    Tap("btSure");
    ASSERT_TRUE(Gone("hero.uiheroskillupgrade"));
    EXPECT_FALSE(SkillOf(selene, 1));
}

TEST_F(HeroScreens, AQuestionMayOutliveThePopupThatOpenedIt) {
    Show(selene);
    Tap("heroSkill_1");
    Tap("btLearn");
    ASSERT_TRUE(Gone("hero.uiheroskilllearn"));
    Tap("heroSkill_1");
    Tap("btForget");
    CloseSecondaryView(*FindSceneView("hero.uiheroskillupgrade"));
    Step(1);
    Tap("btSure");
    EXPECT_TRUE(Gone("hero.uiheroskilldel"));
    EXPECT_FALSE(SkillOf(selene, 1));
}

TEST_F(HeroScreens, CopiesOfAHeroGiveItAStar) {
    Row<record::hero>(cassan).Set({.level = 40, .star = 0});
    World().Add<record::hero>({.dataId = 1020, .tmplId = 514, .level = 1});
    World().Add<record::hero>({.dataId = 1021, .tmplId = 514, .level = 1});
    SyncWorld();
    Step(1);
    TheEngine().RunScene(New<engine::Scene>("test"));  // closes the celebration
    Show(cassan);
    Tap("btUpgradeStar");
    ASSERT_TRUE(Shows("hero.uiheroupgradestar"));
    Tap("btUpgrade");  // no cards are chosen yet
    EXPECT_EQ(server.requests[MSG_TAG::Hero_UpgradeStar], 0);
    EXPECT_FALSE(Shows("lbNoCards"));
    Node& cards = Find("ndCards");
    const double asked = Heroes().GetStarUpgradeTmpl(5, 0).amount();
    for (int64_t i = 0; i < asked; ++i) TapAt(cards.ToWorld({50 + 99 * static_cast<float>(i), 60}));
    TakeScreenshot("hero_star");
    Tap("btUpgrade");
    ASSERT_TRUE(Comes("hero.uiheroselectskill"));
    TheEngine().touches.Began(1, {30, 30});  // the player began this tap before the choice appeared
    TheEngine().touches.Ended(1, {30, 30});
    EXPECT_EQ(Hero(cassan)->star(), 1);
    Step(0.5);
    EXPECT_TRUE(Shows("skillCell_1")) << "the choice stays until the player can have read it";
    TakeScreenshot("hero_choice");
    const int64_t second = OneRecord<record::heroselectskill>()->tmplId2();
    Tap("skillCell_2");
    TheEngine().touches.Began(1, {30, 30});  // after a choice the next tap counts at once
    TheEngine().touches.Ended(1, {30, 30});
    ASSERT_TRUE(Gone("hero.uiheroselectskill"));
    ASSERT_TRUE(RunUntil([&] { return SkillOf(cassan, 2) != nullptr; }));
    EXPECT_EQ(SkillOf(cassan, 2)->tmplId(), second);

    World().DeleteAll<record::hero>({.level = 1});
    SyncWorld();
    Show(cassan);
    Tap("btUpgradeStar");
    EXPECT_TRUE(Shows("lbNoCards"));  // no copies are left
}

TEST_F(HeroScreens, ASkillChosenElsewhereClosesTheChoice) {
    Row<record::hero>(cassan).Set({.star = 1});
    World().Add<record::heroselectskill>({.heroId = cassan, .tmplId1 = 64701, .tmplId2 = 64702});
    SyncWorld();
    Open("hero.uiheroselectskill", cassan);
    Step(0.5);
    EXPECT_TRUE(Shows("skillCell_1"));
    World().DeleteAll<record::heroselectskill>();
    SyncWorld();
    TapAt({30, 30});
    EXPECT_TRUE(Gone("hero.uiheroselectskill"));
    EXPECT_EQ(server.requests[MSG_TAG::Hero_SelectSkill], 0);
}

TEST_F(HeroScreens, DismissingHeroesGivesItems) {
    AppStatic->enterScene("hero.uiherolist");
    Step(1);
    size_t before = AllRecords<record::hero>().size();
    Tap("btnDismiss");
    Tap("selQuality_1");
    Step(0.3);
    TakeScreenshot("hero_dismiss");
    server.RefuseNext(MSG_TAG::Hero_HeroSacrifice, "稍后再试");
    Tap("buttonDismiss");
    ASSERT_TRUE(Comes("base.view.uibasefloatmsg"));
    Tap("selQuality_1");
    Tap("buttonDismiss");
    ASSERT_TRUE(RunUntil([&] { return AllRecords<record::hero>().size() < before; }));
    EXPECT_TRUE(RunUntil([] { return ShowsText("获得"); }));
    Step(0.2);
    TakeScreenshot("hero_dismissed");
    Step(1.5);
    for (const auto& hero : AllRecords<record::hero>())
        EXPECT_TRUE(Heroes().GetHeroTemplate(hero->tmplId()).quality() != 3);
    Tap("btnCancelDismiss");
    EXPECT_TRUE(Shows("btnDismiss"));
}

TEST_F(HeroScreens, AHeroWithoutAFigureShowsAPortrait) {
    const std::string icon = Heroes().GetHeroTemplate(Hero(cassan)->tmplId()).icon();
    base::TheFiles().HideFiles({"skeleton/herowhole/" + icon + "/skeleton.json"});
    Show(cassan);
    TakeScreenshot("hero_portrait");
    const auto portrait = [&] {
        std::string shown;
        for (const NodePtr& child : Find("heroIcon").Children()) shown += ShownSkeletonPath(*child);
        return shown;
    };
    EXPECT_EQ(portrait(), "skeleton/herohead/b" + icon);
    Tap("btSwapRight");
    Step(0.5);
    EXPECT_EQ(portrait(), "") << "the next hero is shown as a figure";
    EXPECT_TRUE(ShownSkeletonPath(Find("heroIcon")).starts_with("skeleton/herowhole/"));
    base::TheFiles().HideFiles({});
}

TEST_F(HeroScreens, NoGuideLeadsToAHeroOfThePlayersLevel) {
    const int64_t lords = PlayerRecord()->level();
    const int64_t leader = OneRecord<record::team>({.pos = 1})->heroId();
    for (auto* hero : World().All<record::hero>())
        hero->Set({.level = hero->id() == leader ? lords - 1 : lords});
    SyncWorld();
    Open("hero.uiherotrain");
    const auto place = [&](const char* kind) {
        return FindGuidePlace(Find("hero.uiherotrain"), script::Table::List({kind, 0}));
    };
    const auto offers = [&](const char* kind) { return static_cast<bool>(place(kind)); };
    EXPECT_FALSE(offers("start"));
    ASSERT_TRUE(offers("learner")) << "the first team's leader may learn if there is no other hero";
    place("learner").show();
    Step(1);
    SimulateTap(*place("learner").node);
    EXPECT_FALSE(offers("learner"));
    EXPECT_TRUE(offers("start"));

    constexpr int64_t trainOne = 50107;
    auto& task = *World().All<record::task>().front();
    task.Set({.tmplId = trainOne, .value = 0, .completeTmplId = 0});
    SyncWorld();
    EXPECT_EQ(task.completeTmplId(), 0);
    World().FindOrThrow<record::hero>({.dataId = leader}).Set({.level = lords});
    SyncWorld();
    EXPECT_EQ(task.completeTmplId(), trainOne) << "the task is complete when no hero is left to train";
    EXPECT_FALSE(offers("learner") || offers("start"));
}

TEST_F(HeroScreens, TextsKeepTheirSizeWhileAPopupOpens) {
    const auto letters = [&] { return dynamic_cast<engine::Text&>(Find("heroName")).FontSize(); };
    AppStatic->createView("hero.uiherotrain");
    const int before = letters();
    for (auto* hero : World().All<record::hero>()) hero->Add({.exp = 1});
    SyncWorld();
    EXPECT_EQ(letters(), before);
}

TEST_F(HeroScreens, AHeroTrainsAndTheTimeCanBeShortened) {
    AppStatic->enterScene("hero.uiherolist");
    Step(1);
    Tap("btTrain_1");
    ASSERT_TRUE(Shows("hero.uiherotrain"));
    TakeScreenshot("hero_train");
    Tap("ndHeroStrip");
    Step(1);
    // Taps twice. The button that ends the training appears at the same place and must ignore the second tap.
    const engine::Vec2 start = Find("btTrain").ToWorld({180, 20});
    for (int tap = 0; tap < 2; ++tap) {
        engine::TheEngine().touches.Began(1, start);
        engine::TheEngine().touches.Ended(1, start);
        Step(0.3);
    }
    ASSERT_TRUE(Comes("btCrash"));
    auto training = OneRecord<record::herotrain>();
    EXPECT_TRUE(Text("lbTime").starts_with("04:59:") || Text("lbTime").starts_with("05:00:"))
        << Text("lbTime");
    TakeScreenshot("hero_training");
    Tap("btCrash");
    TakeScreenshot("hero_crash");
    Tap("btCrash");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::herotraincrash>() != nullptr; }));
    EXPECT_EQ(OneRecord<record::herotraincrash>()->times(), 1);
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiheroupgradelevel"); }));
    Step(1.5);
    TakeScreenshot("hero_risen");
    TapAt({60, 60});
    Step(0.5);
    EXPECT_FALSE(Shows("hero.uiheroupgradelevel"));
    Tap("btClose");
    Step(0.5);

    const auto hero = Hero(training->heroId());
    const auto learned = [&] { return 100000 * hero->level() + hero->exp(); };
    auto& row = Row<record::herotrain>(training->dataId());
    row.Set({.endTime = row.endTime() - 60});  // one minute of the training has passed
    SyncWorld();
    const int64_t before = learned();
    Tap("btComplete");
    ASSERT_TRUE(RunUntil([&] { return !OneRecord<record::herotrain>() && Shows("btTrain"); }))
        << "a training that ends early keeps its experience";
    EXPECT_GT(learned(), before);
    EXPECT_LT(learned(), before + training->exp());

    Tap("btTrain");
    ASSERT_TRUE(Comes("btComplete"));
    auto& trained = Row<record::hero>(hero->dataId());
    trained.Set({.level = PlayerRecord()->level()});
    constexpr int64_t plenty = 1'000'000'000;  // experience that the hero gains in fights meanwhile
    dev::GainHeroExp(*server.FirstLord(), trained, plenty);
    SyncWorld();
    for (int i = 0; i < 5 && Shows("hero.uiheroupgradelevel"); ++i) TapAt({60, 60}), Step(1);
    Tap("btComplete");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("英雄等级不能超过领主等级"); }));
}

TEST_F(HeroScreens, RolledTalentsWaitForAChoice) {
    Show(cassan);
    Tap("btTalentRand");
    Tap("btRand_1");
    ASSERT_TRUE(Comes("btSave"));
    TakeScreenshot("hero_talents");
    int64_t rolled = OneRecord<record::herotalent>({.heroId = cassan})->randTmplId();
    Tap("btSave");
    ASSERT_TRUE(Comes("btRand_1"));
    EXPECT_EQ(OneRecord<record::herotalent>({.heroId = cassan})->tmplId(), rolled);
}

TEST_F(HeroScreens, QuickTapsDontAcceptARolledTalent) {
    Show(cassan);
    Tap("btTalentRand");
    const auto talent = OneRecord<record::herotalent>({.heroId = cassan});
    const int64_t known = talent->tmplId(), gold = PlayerRecord()->gold();
    const engine::Node& roll = Find("btRand_1");
    const engine::Vec2 place = roll.ToWorld({roll.GetSize().width / 2, roll.GetSize().height / 2});
    for (int i = 0; i < 6; ++i) {  // the button for the new talent appears beneath the finger
        TheEngine().touches.Began(1, place);
        TheEngine().touches.Ended(1, place);
        Step(0.2);
    }
    ASSERT_TRUE(Comes("btSave"));
    EXPECT_EQ(talent->tmplId(), known);
    EXPECT_GT(talent->randTmplId(), 0);
    EXPECT_LT(PlayerRecord()->gold(), gold);
}

TEST_F(HeroScreens, ALostConnectionEndsTheWait) {
    auto& login = GetManager<LoginManager>();
    Show(selene);
    Tap("heroSkill_1");
    server.DelayReply(MSG_TAG::Hero_LearnSkill, 5);
    Tap("btLearn");
    login.lockReset = true;  // keeps the scene during the next login
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return login.loginSta != Sta_LoginComplete; }));
    ASSERT_TRUE(RunUntil([&] { return login.loginSta == Sta_LoginComplete && Hero(selene); }));
    login.lockReset = false;
    server.DelayReply(MSG_TAG::Hero_LearnSkill, 0);
    TheEngine().RunScene(New<engine::Scene>("test"));
    Show(selene);
    Tap("heroSkill_1");
    Tap("btLearn");
    EXPECT_TRUE(Gone("hero.uiheroskilllearn"));
    EXPECT_TRUE(RunUntil([&] { return SkillOf(selene, 1) != nullptr; }));
}
