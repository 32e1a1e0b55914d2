// Which step of a guide shows, and what its overlay lets through.
#include "app/controls/feedback.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guideplaces.h"
#include "guide/guidegame.h"
#include "record/guide.h"

namespace {

struct GuideSteps : GuideGame {
    // Opens an alert, which stands for any screen.
    ViewPtr OpenAlert() {
        ViewPtr alert = Alert("一", [this] { ++sure; });
        Step(0.4);
        return alert;
    }
    static std::string StepAt(const std::string& button, const std::string& more = "") {
        return "{acPot={x=0.5,y=0.5}, rect={x=-60,y=-30,width=120,height=60}, "
               "touchArea={x=-50,y=-20,width=100,height=40}, "
               "direction='UP', subView=function(view) return view." +
               button + " end," + more + "}";
    }
    int sure = 0;
};

}  // namespace

TEST_F(GuideSteps, AStepDimsTheScreenExceptForItsTarget) {
    OpenAlert();
    Guides().AddClientGuide(Lua("{['base.view.uialert']=" + StepAt("btAlertSure") + "}"));
    Step();
    Step();
    ASSERT_TRUE(Guided());
    engine::Rect light = Find("imgTarget").WorldBox(), button = Find("btAlertSure").WorldBox();
    EXPECT_NEAR(light.x + light.width / 2, button.x + button.width / 2, 1);
    EXPECT_NEAR(light.y + light.height / 2, button.y + button.height / 2, 1);
    const engine::Vec2 middle{light.x + light.width / 2, light.y + light.height / 2};
    engine::TheEngine().touches.Began(1, middle);
    engine::TheEngine().touches.Ended(1, middle);
    EXPECT_EQ(sure, 0) << "a tap before the hand has come counts for nothing";
    Step(0.3);
    TakeScreenshot("guide_alert");
    Tap("btAlertSure");
    EXPECT_EQ(sure, 1);
    Step(0.5);
    EXPECT_FALSE(Guided()) << "the guide ends with the tap";
}

TEST_F(GuideSteps, TheSameStepKeepsItsOverlayAndFollowsTheTarget) {
    ViewPtr alert = OpenAlert();
    Guides().AddClientGuide(Lua("{['base.view.uialert']=" + StepAt("btAlertSure") + "}"));
    Step(0.3);
    engine::NodePtr overlay = Guides().guideView();
    ASSERT_TRUE(overlay);
    for (int i = 0; i < 3; ++i) {
        Guides().Trigger();
        Step(0.1);
    }
    EXPECT_EQ(Guides().guideView(), overlay);
    EXPECT_EQ(Scene().Children().back(), overlay);
    float before = Find("imgTarget").WorldBox().x;
    alert->SetPosition(alert->Position() + engine::Vec2{40, 0});
    Step();
    EXPECT_NEAR(Find("imgTarget").WorldBox().x, before + 40, 1);
}

TEST_F(GuideSteps, AClientGuideGoesOnStepByStep) {
    ViewPtr alert = OpenAlert();
    auto step = [](int sortId, const char* when) {
        return StepAt("btAlertSure", "sortId=" + std::to_string(sortId) +
                                         ", filter=function(view) return view.alertDesc:getTag() == " + when +
                                         " end");
    };
    Guides().AddClientGuide(
        Lua("{['base.view.uialert']={" + step(1, "1") + "," + step(2, "2") + "," + step(4, "4") + "}}"));
    engine::Node& name = Find("alertDesc");
    for (auto [tag, shows] : {std::pair{1, true}, {2, true}, {4, false}, {2, false}}) {
        name.SetTag(tag);
        Guides().Trigger();
        Step(0.1);
        EXPECT_EQ(Guided(), shows) << tag;
    }
}

TEST_F(GuideSteps, AClientGuideWaitsForItsTarget) {
    const auto add = [] {
        Guides().AddClientGuide(Lua("{['base.view.uialert']=" + StepAt("btAlertSure") + "}"));
    };
    add();
    Step(2);
    OpenAlert();
    Step(0.5);
    EXPECT_TRUE(Guided());
    Find("base.view.uialert").RemoveFromParent();
    Step(0.1);
    for (int i = 0; i < 20; ++i) Step(0.2);
    OpenAlert();
    Step(0.5);
    EXPECT_FALSE(Guided()) << "no guide while the player does something else";
}

TEST_F(GuideSteps, ATasksGuideShowsWhileItsTaskIsOpen) {
    Table("guides/71", "{['base.view.uialert']=" + StepAt("btAlertSure") + "}");
    Table("tasks/71", "{id=71, prevId=0, sort=1, value=3, guide=71, name='a', reward={}}");
    OpenAlert();
    auto& task = Add<record::task>({.tmplId = 71, .value = 2});
    SendChanges();
    EXPECT_TRUE(Guided());
    task.Set({.value = -1});
    SendChanges();
    EXPECT_FALSE(Guided());
    task.Set({.completeTmplId = 71});  // the reward can be taken
    SendChanges();
    EXPECT_TRUE(Guided());
    Add<record::guide>({.tmplId = 71});
    SendChanges();
    Step(3.1);
    EXPECT_FALSE(Guided());
}

TEST_F(GuideSteps, OnlyAQuestionOpenedByTheGuideHasTheHand) {
    Table("guides/72", "{['base.view.uialert']={at='btSure', direction='UP', gate='asked', task=72}}");
    Table("tasks/72", "{id=72, prevId=0, sort=1, value=3, guide=72, name='a', reward={}}");
    Add<record::task>({.tmplId = 72, .value = 0});
    SendChanges();
    Confirm({.text = "一", .ok = [] { Confirm({.text = "二"}); }});
    Step(0.5);
    EXPECT_FALSE(Guided());
    Guides().TapTarget(Find("btSure"));
    Step(0.5);
    EXPECT_TRUE(Guided()) << "a question that the guided tap has opened gets the hand";
    Step(0.3);
    Tap("btSure");
    Step(0.5);
    Confirm({.text = "三"});  // news that appears by itself, right after a tap
    Step(0.5);
    EXPECT_FALSE(Guided());
}

TEST_F(GuideSteps, AskingDoesNotChangeWhatThePlayerLacks) {
    const ViewPtr alert = OpenAlert();
    const auto step = [](int place) {
        return "{['base.view.uialert']={at={'place', " + std::to_string(place) + "}, gate='any'}}";
    };
    RegisterGuidePlace(*alert, "place", [](int64_t currency) {
        return GuidePlace{.lacks = Cost(DROP_TYPE::Currency, currency, 5)};
    });
    Table("guidesources/1000071", step(72));  // the source of either resource costs the other one
    Table("guidesources/1000072", step(71));
    Guides().PauseTrigger(true, "test", nullptr);
    Guides().AddClientGuide(Lua(step(71)));
    EXPECT_NE(Guides().Explain().find("the player lacks 5 of 1 71"), std::string::npos) << Guides().Explain();
    EXPECT_EQ(Guides().LackedCurrency(), 0);
    Guides().PauseTrigger(false, "test", nullptr);
    Step(0.1);
    EXPECT_NE(Guides().LackedCurrency(), 0);
    EXPECT_FALSE(Guided());
}

TEST_F(GuideSteps, NothingShowsOnALockedScreen) {
    OpenAlert();
    auto door = engine::New<engine::Node>(), map = engine::New<engine::Node>();
    for (const engine::NodePtr& holder : {door, map}) {
        Scene().AddChild(holder);
        HoldScreen(*holder);
    }
    Guides().AddClientGuide(Lua("{['base.view.uialert']=" + StepAt("btAlertSure") + "}"));
    Step(0.1);
    EXPECT_FALSE(Guided());
    door->RemoveFromParent();
    Step(0.1);
    EXPECT_FALSE(Guided());
    ReleaseScreen(*map);
    Step(0.1);
    EXPECT_TRUE(Guided());
    HoldScreen(*map);
    Step(0.1);
    EXPECT_FALSE(Guided()) << "no hand on a locked screen, since it would lie on whatever comes next";
}

TEST_F(GuideSteps, FiltersLookAtMembersOfTheView) {
    struct Screen : script::Object {
        script::Value ScriptGet(std::string_view name) override {
            if (name == "off") return false;
            if (name == "m_tAllHero") return 3;
            if (name == "shop")
                return Lua("{isOpen = function(self, day) return self.day == day end, day = 2}");
            if (name == "btTab") return script::Table::List({1, script::Table::New({{"bt", 5}})});
            return {};
        }
        const script::Methods* ScriptMethods() const override {
            static const script::Methods methods{{"isHaveReward", [](script::Object&, script::Args a) {
                                                      return script::Value(a[1].Int() == 2);
                                                  }}};
            return &methods;
        }
    };
    auto screen = std::make_shared<Screen>();
    for (auto [filter, passes] : std::initializer_list<std::pair<const char*, bool>>{
             {"function(view) return view.off end", false},
             {"{off=false, m_tAllHero=3}", true},
             {"{off=true}", false},
             {"{absent=false}", false},
             {"{isHaveReward={param={1,2}, value=true}}", true},
             {"{isHaveReward={param={1,2}, value=1}}", false},
             {"{isHaveReward={value=false}}", true},
             {"{shop={isOpen={param={2}, value=true}}}", true},
             {"{shop={isOpen={param={3}, value=true}}}", false},
             {"{btTab_2={bt=5}}", true},
             {"{btTab_02={bt=5}}", false},
             {"{btTab_3={bt=5}}", false},
             {"{function() return 1 end, function() end}", false},
         })
        EXPECT_EQ(_checkGuideInfoMatch(screen, Lua(filter)), passes) << filter;
}
