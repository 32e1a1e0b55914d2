#include <gtest/gtest.h>

#include "app/controls/app.h"
#include "app/controls/scenestack.h"
#include "base/log.h"
#include "base/mismatch.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "packages/resource/resource.h"

using engine::New;
using engine::Node;
using engine::TheEngine;

namespace {

std::string events;

class Plain : public ViewBase {
    void onCreate(CallArgs args) override {
        events += "create" + std::to_string(args.size()) + " ";
        if (args[0].Text() == "broken") throw std::runtime_error("this view can't be built");
    }
    void init(CallArgs args) override { events += "init" + args[0].Text() + " "; }
    void reCreate() override { events += "again "; }
};
const ViewClass plain{"test.plain", {}, Make<Plain>};
const ViewClass lasting{"test.lasting", {}, Make<Plain>};
const ViewClass pooled{"test.pooled", {.pool = 2}, Make<Plain>};
const ViewClass waiting{
    "test.waiting", {.resources = {{"a", "slow", "a.png"}, {"b", "slow", "b.png"}}}, Make<Plain>};

struct SlowAnalyzer : ResAnalyzer {
    std::vector<std::function<void()>> loading;
    std::vector<std::string> released;
    void loadItem(const ResItem&) override {}
    void loadItemAsync(const ResItem&, Kept<void()> loaded) override { loading.push_back(loaded); }
    void unloadRes(const ResItem& item) override { released.push_back(item.url); }
    void Complete() {
        for (auto& loaded : std::exchange(loading, {})) loaded();
    }
};

struct Views : testing::Test {
    void SetUp() override {
        MyApp::Start();
        NewScene();
        events.clear();
    }
    void NewScene() {
        AppStatic->preEnterScene();
        TheEngine().RunScene(New<engine::Scene>());
        TheEngine().Step(0);
    }
    Node& Scene() { return *TheEngine().RunningScene(); }
};

}  // namespace

TEST_F(Views, AreCreatedByNameWithTheirArguments) {
    ViewPtr view = AppStatic->createView("test.plain", nullptr, 5, nullptr);
    EXPECT_EQ(events, "create2 ");
    EXPECT_EQ(view->Name(), "test.plain");
    Scene().AddChild(view);
    EXPECT_EQ(Scene().Find("test.plain"), view);
    EXPECT_THROW(AppStatic->createView("test.missing"), base::Mismatch)
        << "a missing view is a mismatch, since tables may name it";
    EXPECT_THROW(view->createResourceNode("ui/missing.csb"), base::Mismatch);

    int called = 0;
    script::Value callback = ViewArg([&](CallArgs args) { called = static_cast<int>(args[0].Int()); });
    callback.AsFunction()(7);
    EXPECT_EQ(called, 7);
    EXPECT_EQ(ViewArg(view.get()).AsObject(), view);
}

TEST_F(Views, AConstViewSurvivesSceneChanges) {
    AppStatic->SetConstView("test.lasting");
    ViewPtr view = AppStatic->createView("test.lasting", 1);
    int cleaned = 0;
    view->OnCleanup([&] { ++cleaned; });
    Scene().AddChild(view);
    NewScene();
    EXPECT_EQ(AppStatic->createView("test.lasting", 2), view);
    EXPECT_EQ(events, "create1 init1 init2 ");
    EXPECT_EQ(cleaned, 0);
    EXPECT_EQ(view->Parent(), nullptr);

    Scene().AddChild(view);
    AppStatic->ClearConstView();
    EXPECT_EQ(cleaned, 0) << "a view that is still shown isn't cleaned up";
    ViewPtr other = AppStatic->createView("test.lasting");
    EXPECT_NE(other, view);
    AppStatic->ClearConstView();  // ends the view now, since it has no parent
    EXPECT_NE(AppStatic->createView("test.lasting"), other);
    Scene().RemoveAllChildren();
    EXPECT_EQ(cleaned, 1);
    AppStatic->ClearConstView();
}

TEST_F(Views, APoolMakesOneViewAFrameAndReusesFreeOnes) {
    AppStatic->ViewPool.SetViewPoolSize("test.pooled", 2);
    TheEngine().Step(5 * engine::frameSeconds);
    ASSERT_EQ(AppStatic->ViewPool.Count("test.pooled"), 2);
    events.clear();
    ViewPtr a = AppStatic->createView("test.pooled"), b = AppStatic->createView("test.pooled");
    EXPECT_NE(a, b) << "a view isn't handed out again before it is shown";
    EXPECT_EQ(events, "again again ");
    ViewPtr c = AppStatic->createView("test.pooled");
    EXPECT_EQ(AppStatic->ViewPool.Count("test.pooled"), 3);
    for (const ViewPtr& view : {a, b, c}) Scene().AddChild(view);
    b->SetScale(3);
    b->RemoveFromParent();
    EXPECT_EQ(AppStatic->createView("test.pooled"), b);
    EXPECT_EQ(b->Scale(), 1);
    AppStatic->ClearConstView();
    a->RemoveFromParent();
    EXPECT_NE(AppStatic->createView("test.pooled"), a);
    AppStatic->ClearConstView();
}

TEST_F(Views, WaitForTheirResourcesUnlessCleanedUp) {
    auto analyzer = std::make_shared<SlowAnalyzer>();
    RES.loader.setAnalyzer("slow", analyzer);
    ViewPtr kept = AppStatic->createView("test.waiting"), dropped = AppStatic->createView("test.waiting");
    Scene().AddChild(kept);
    Scene().AddChild(dropped);
    dropped->RemoveFromParent();
    EXPECT_FALSE(kept->IsBuilt());
    analyzer->Complete();
    EXPECT_TRUE(kept->IsBuilt());
    EXPECT_FALSE(dropped->IsBuilt());
    EXPECT_TRUE(analyzer->released.empty());
    kept->RemoveFromParent();
    EXPECT_EQ(analyzer->released, (std::vector<std::string>{"a.png", "b.png"}));
}
