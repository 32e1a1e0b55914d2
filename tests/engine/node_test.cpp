#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"

using namespace engine;

namespace {

// A running scene, and a log of events.
struct NodeTest : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>("test");
    std::string log;
    void SetUp() override { TheEngine().RunScene(scene); }
    void TearDown() override {
        TheEngine().PopToRootScene();
        TheEngine().PopScene();
        TheEngine().Step(0);
    }
    NodePtr Add(const std::string& name, Node& parent, int z = 0) {
        auto node = New<Node>();
        node->SetName(name);
        node->OnEnter([this, name] { log += "+" + name; });
        node->OnExit([this, name] { log += "-" + name; });
        node->OnCleanup([this, name] { log += "x" + name; });
        parent.AddChild(node, z);
        return node;
    }
    static std::string Names(const Node& node) {
        std::string names;
        for (auto& child : node.Children()) names += child->StoredName();
        return names;
    }
};

}  // namespace

TEST_F(NodeTest, OrderFollowsZThenArrival) {
    for (auto [name, z] : {std::pair{"a", 0}, {"b", 5}, {"c", 0}, {"d", -1}, {"e", 5}}) Add(name, *scene, z);
    EXPECT_EQ(Names(*scene), "dacbe");
    scene->ChildByName("a")->SetZ(5);
    EXPECT_EQ(Names(*scene), "dcbea");
    scene->ChildByName("e")->SetZ(-1);
    EXPECT_EQ(Names(*scene), "decba");
    scene->ChildByName("e")->SetZ(4);
    EXPECT_EQ(Names(*scene), "dceba");
}

TEST_F(NodeTest, LifeEventsComeInOrderAndWorkAgainAfterCleanup) {
    auto a = Add("a", *scene), b = Add("b", *a);
    EXPECT_EQ(std::exchange(log, ""), "+a+b");
    std::weak_ptr<void> life = a->LifeToken();
    a->RemoveFromParent();
    EXPECT_EQ(std::exchange(log, ""), "-a-bxaxb");
    EXPECT_TRUE(life.expired());
    scene->AddChild(a);
    EXPECT_EQ(std::exchange(log, ""), "+a+b");
    a->RemoveFromParent(false);
    EXPECT_EQ(std::exchange(log, ""), "-a-b");
    EXPECT_EQ(a->Children().size(), 1u);
}

TEST_F(NodeTest, ARemovedNodeLivesUntilTheFrameEnds) {
    std::weak_ptr<Node> weak = Add("a", *scene);
    scene->SetUpdate([&](double) {
        if (auto a = weak.lock()) a->RemoveFromParent();
        log += weak.expired() ? " gone" : " there";
    });
    log.clear();
    TheEngine().Step(1 / 30.0);
    EXPECT_EQ(log, "-axa there gone");
}

TEST_F(NodeTest, TransformsConvertBothWays) {
    auto a = Add("a", *scene), b = Add("b", *a);
    a->SetPosition(100, 50);
    a->SetScale(2);
    a->SetRotation(90);
    b->SetSize({10, 20});
    b->SetAnchor({0, 0});
    b->SetPosition(5, 0);
    Vec2 world = b->ToWorld({0, 0});
    EXPECT_NEAR(world.x, 100, 1e-3);
    EXPECT_NEAR(world.y, 40, 1e-3);  // clockwise: the parent's x axis points down
    Vec2 back = b->ToLocal(world + Vec2{4, -4});
    EXPECT_NEAR(back.x, 2, 1e-3);
    EXPECT_NEAR(back.y, 2, 1e-3);
    EXPECT_TRUE(b->ContainsPoint(world + Vec2{4, -4}));
    b->SetScale(0);
    EXPECT_FALSE(b->ContainsPoint(world));
}

TEST_F(NodeTest, OpacityCascadesOnlyWhereSwitchedOn) {
    auto a = Add("a", *scene), b = Add("b", *a), c = Add("c", *b);
    a->SetOpacity(128);
    c->SetOpacity(100);
    EXPECT_EQ(c->ShownOpacity(), 100);
    b->SetCascadeOpacity(true);
    a->SetCascadeOpacity(true);
    EXPECT_EQ(c->ShownOpacity(), 50);
}

TEST_F(NodeTest, ActionsTakeTheirTimeAndEndWithCleanup) {
    auto a = Add("a", *scene);
    a->Run(Sequence({MoveTo(0.5, {100, 0}), Call([&] { log += "moved "; }), Wait(0.25), FadeOut(0),
                     Call([&] { log += "faded "; }), RemoveSelf(), Call([&] { log += "never"; })}));
    log.clear();
    TheEngine().Step(0.25);
    EXPECT_NEAR(a->Position().x, 50, 0.01);
    TheEngine().Step(0.25);
    EXPECT_EQ(log, "moved ");
    TheEngine().Step(0.25);
    EXPECT_EQ(log, "moved faded -axa");
    EXPECT_EQ(a->Opacity(), 0);

    auto b = Add("b", *scene);
    auto speed = std::make_shared<Speed>(Forever(Sequence({MoveBy(1, {10, 0}), MoveBy(0, {0, 1})})), 2);
    b->Run(speed, 7);
    TheEngine().Step(1);
    EXPECT_NEAR(b->Position().x, 20, 0.01);
    EXPECT_NEAR(b->Position().y, 2, 0.01);
    speed->SetSpeed(1);
    TheEngine().Step(0.5);
    EXPECT_NEAR(b->Position().x, 25, 0.01);
    b->StopAction(7);
    EXPECT_FALSE(b->IsRunningAction());
}

TEST_F(NodeTest, ActionsAreEasedTogether) {
    auto a = Add("a", *scene);
    a->Run(Eased(Parallel({MoveTo(1, {80, 0}), Sequence({RotateTo(0.125, 40), RotateTo(0.875, 0)})}),
                 EaseRate(Direction::InOut, 2)));
    TheEngine().Step(0.25);
    EXPECT_NEAR(a->Position().x, 10, 0.01);
    EXPECT_NEAR(a->Rotation(), 40, 0.01);
    TheEngine().Step(0.75);
    EXPECT_NEAR(a->Position().x, 80, 0.01);
    EXPECT_NEAR(a->Rotation(), 0, 0.01);
    EXPECT_FALSE(a->IsRunningAction());
}

TEST_F(NodeTest, EasingBeginsAtZeroAndEndsAtOne) {
    for (Curve curve : {Curve::Quadratic, Curve::Cubic, Curve::Quartic, Curve::Quintic, Curve::Sine})
        for (Direction direction : {Direction::In, Direction::Out, Direction::InOut}) {
            Rate rate = Ease(curve, direction);
            double middle = direction == Direction::In ? 1 - Ease(curve, Direction::Out)(0.5) : rate(0.5);
            EXPECT_NEAR(rate(0), 0, 1e-9);
            EXPECT_NEAR(rate(1), 1, 1e-9);
            EXPECT_NEAR(rate(0.5), middle, 1e-9);
            if (direction == Direction::In) {
                EXPECT_LT(middle, 0.5);
            }
            if (direction == Direction::InOut) {
                EXPECT_NEAR(middle, 0.5, 1e-9);
            }
        }
}

TEST_F(NodeTest, SchedulerKeepsItsIntervals) {
    Scheduler& scheduler = TheEngine().scheduler;
    int fast = 0, slow = 0, later = 0, failing = 0;
    Scheduler::Id self = 0, fails = 0;
    auto ids = {scheduler.Every(1 / 240.0, [&](double) { ++fast; }),
                scheduler.Every(0.1, [&](double) { ++slow; })};
    self = scheduler.Every(0, [&](double) {
        scheduler.Cancel(self);
        fails = scheduler.Every(0, [&](double) {
            ++failing;
            throw std::runtime_error("stays");
        });
    });
    scheduler.Once(1, [&] { ++later; });
    base::PrintFunc print = base::SetPrintFunc([](const std::string&) {});
    TheEngine().Step(59 / 60.0);
    EXPECT_EQ(later, 0);
    TheEngine().Step(1 / 60.0);
    base::SetPrintFunc(print);
    EXPECT_EQ(fast, 240);
    EXPECT_EQ(slow, 10);
    EXPECT_EQ(later, 1);
    EXPECT_EQ(failing, 59);
    EXPECT_FALSE(scheduler.Has(self));
    for (auto id : ids) scheduler.Cancel(id);
    scheduler.Cancel(fails);
}

TEST_F(NodeTest, ScenesCoverAndReturn) {
    Add("a", *scene);
    auto second = New<Scene>("second");
    Add("b", *second);
    log.clear();
    TheEngine().PushScene(second);
    TheEngine().PopScene();
    EXPECT_EQ(log, "-a+b-bxb+a");
}

TEST_F(NodeTest, ATransitionKeepsTheOldSceneUntilTheNewOneIsReady) {
    Add("old", *scene);
    log.clear();
    auto door = New<Node>();
    door->OnCleanup([this] { log += "xdoor"; });
    auto transition = TransitionScene::Start(door, false);
    EXPECT_EQ(TheEngine().RunningScene(), transition.get());
    EXPECT_EQ(log, "");
    auto next = New<Scene>("next");
    Add("new", *next);
    transition->ExitOutScene();
    transition->SetInScene(next);
    EXPECT_EQ(log, "-old+new");
    transition->Finish();
    EXPECT_EQ(log, "-old+newxoldxdoor");
    EXPECT_EQ(TheEngine().RunningScene(), next.get());
    EXPECT_EQ(TheEngine().Scenes().size(), 1u);
}

TEST_F(NodeTest, AnInterruptedTransitionReleasesItsScenes) {
    Add("old", *scene);
    log.clear();
    TransitionScene::Start(New<Node>(), false)->Finish();
    EXPECT_EQ(TheEngine().RunningScene(), scene.get()) << "the scene stays, since there is no other";
    EXPECT_EQ(log, "");

    const auto transition = TransitionScene::Start(New<Node>(), false);
    auto next = New<Scene>("next"), other = New<Scene>("other");
    Add("new", *next);
    transition->SetInScene(next);
    log.clear();
    TheEngine().RunScene(other);
    EXPECT_EQ(log, "xold-newxnew");
    EXPECT_EQ(TheEngine().RunningScene(), other.get());
}

TEST_F(NodeTest, TouchesGoFromTheTopToTheFirstListenerThatClaimsThem) {
    auto listen = [&](Node& node, std::string name, bool claims, bool swallows) {
        return node.ListenTouch({[=, this](const Touch&) {
                                     log += name;
                                     return claims;
                                 },
                                 [=, this](const Touch&) { log += name + "~"; },
                                 [=, this](const Touch&) {
                                     log += name + ".";
                                     return false;
                                 },
                                 [=, this](const Touch&) { log += name + "!"; }, swallows});
    };
    auto low = Add("l", *scene), high = Add("h", *scene), hidden = Add("x", *scene);
    hidden->SetVisible(false);
    listen(*low, "low", true, true);
    auto top = listen(*high, "high", true, false);
    listen(*hidden, "hidden", true, true);
    auto& touches = TheEngine().touches;
    auto last = touches.ListenWithPriority(1, TouchListener{[&](const Touch&) {
                                               log += "fixed";
                                               return true;
                                           }});
    auto first = touches.ListenWithPriority(-1, TouchListener{[&](const Touch&) {
        log += "first";
        return false;
    }});
    log.clear();
    touches.Began(1, {5, 5});
    touches.Moved(1, {6, 5});
    EXPECT_EQ(std::exchange(log, ""), "firsthighlowhigh~low~");
    top->swallow = true;
    touches.Moved(1, {7, 5});
    touches.Ended(1, {7, 5});
    EXPECT_EQ(std::exchange(log, ""), "high~low!high.");
    touches.Began(2, {5, 5});
    touches.SetEnabled(false);
    touches.Began(3, {5, 5});
    touches.Ended(2, {5, 5});
    touches.SetEnabled(true);
    EXPECT_EQ(log, "firsthighhigh!");
}
