#include <gtest/gtest.h>

#include "app/controls/app.h"
#include "app/controls/scenestack.h"
#include "app/controls/transutil.h"
#include "app/controls/viewstack.h"
#include "app/models/login/loginmanager.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "rules/records/playerdatamgr.h"

using engine::TheEngine;

namespace {

std::string made;

class Place : public ViewBase {
    void onCreate(CallArgs args) override {
        made += getName() + " ";
        if (args[0].IsTrue()) throw std::runtime_error("this scene can't be built");
    }
};
const ViewClass login{"MainScene", {}, Make<Place>};
const ViewClass map{"test.map", {}, Make<Place>};
const ViewClass city{"test.city", {}, Make<Place>};
const ViewClass battle{"test.battle", {}, Make<Place>};
const ViewClass panel{"test.panel", {}, Make<Place>};
const ViewClass list{"test.list", {}, Make<Place>};
const ViewClass drawn{"test.drawn", {.require = {"icon/head/1101.png", "icon/missing.png"}}, Make<Place>};
const ViewClass popup{"test.popup", {}, Make<Place>};

// A scene transition: closes for 0.2 s, then shows the new scene at once.
class Curtain : public ViewBase {
    void onCreate(CallArgs args) override {
        ViewArgs rest(args.From(1).begin(), args.end());
        TheEngine().scheduler.Once(0.2, WeakCallback([name = args[0].Text(), rest] {
                                       TransUtil.exitOutScene();
                                       if (TransUtil.setInScene(name, rest)) TransUtil.finish();
                                   }));
    }
};
const ViewClass curtain{"test.curtain", {}, Make<Curtain>};

// Replaces the map that opens after a login, and fails to open.
class BrokenPlace : public ViewBase {
    void onCreate(CallArgs) override { throw std::runtime_error("this map is broken"); }
};
const ViewClass door{"base.trans.transdoor", {}, Make<Curtain>};
const ViewClass land{"worldmap.mapscene", {}, Make<BrokenPlace>};
const ViewClass home{"city.uicity", {}, Make<Place>};

std::string Shown() {
    std::string names;
    for (const auto& scene : TheEngine().Scenes()) names += scene->Name() + " ";
    return names;
}

struct Scenes : testing::Test {
    void SetUp() override {
        MyApp::Start();
        TheEngine().Step(1);
        scenestack.rootScene = scenestack.upScene = "";
        for (const char* name : {"MainScene", "test.map", "test.city"})
            scenestack.RegisterRootScene(name, "test.curtain");
        scenestack.RegisterUpScene("test.battle", "test.curtain");
        AppStatic->run();
        AppStatic->enterScene("test.map");
    }
    void TearDown() override {
        TheEngine().Step(1);
        TheEngine().PopToRootScene();
    }
};

}  // namespace

TEST_F(Scenes, EveryRootSceneButTheFirstHasATransition) {
    EXPECT_EQ(Shown(), "test.map ");
    EXPECT_EQ(scenestack.rootScene, "test.map");
    EXPECT_EQ(scenestack.EnterScene("test.city"), nullptr);
    EXPECT_TRUE(TransUtil.IsTransitionScene());
    TransUtil.TransitionScene("test.map");  // ignored during a transition
    AppStatic->enterScene("test.panel");    // this scene and the next one wait for the transition's end
    AppStatic->enterScene("test.list");
    EXPECT_EQ(Shown(), "transition ");
    TheEngine().Step(1);
    EXPECT_FALSE(TransUtil.IsTransitionScene());
    EXPECT_EQ(Shown(), "test.city test.list ");
    EXPECT_EQ(scenestack.upScene, "test.list");
    AppStatic->enterScene("test.map");
    TheEngine().Step(1);
    EXPECT_EQ(Shown(), "test.map ");
    EXPECT_EQ(scenestack.upScene, "");
}

TEST_F(Scenes, PanelsAndBattlesCoverTheRootScene) {
    engine::Node* map = TheEngine().RunningScene();
    AppStatic->PopUpView(AppStatic->createView("test.popup"));
    AppStatic->enterScene("test.panel");
    EXPECT_EQ(map->Children().size(), 1u);
    ViewStack.openBottom();
    EXPECT_EQ(TheEngine().RunningScene(), map);
    TheEngine().Step(0.1);
    std::string log;
    AppStatic->EnterSceneWithArgs("test.battle", {}, [&] { log += "first "; });
    // The callback waits for its own scene change.
    AppStatic->EnterSceneWithArgs("test.city", {}, [&] { log += "second " + scenestack.rootScene; });
    EXPECT_EQ(log, "");
    TheEngine().Step(0.2);
    EXPECT_EQ(log, "first ");
    TheEngine().Step(2);
    EXPECT_EQ(log, "first second test.city");
}

TEST_F(Scenes, APanelsPicturesLoadBeforeItShows) {
    const auto end = [] {
        for (int i = 0; i < 1000 && scenestack.IsChanging(); ++i) {
            TheEngine().Step(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        TheEngine().Step(1);
    };
    AppStatic->enterScene("test.drawn");
    EXPECT_EQ(Shown(), "test.map ");
    EXPECT_FALSE(TheEngine().touches.IsEnabled());
    made.clear();
    AppStatic->enterScene("test.city");  // replaces the panel that still loads, as after a lost connection
    end();
    EXPECT_EQ(made, "test.city ");
    EXPECT_TRUE(TheEngine().touches.IsEnabled());
    EXPECT_EQ(Shown(), "test.city ");
    AppStatic->enterScene("test.panel");
    made.clear();
    for (int i = 0; i < 3; ++i) AppStatic->enterScene("test.drawn");
    scenestack.PopToRoot();
    end();
    EXPECT_EQ(made, "test.drawn ") << "a scene that is requested three times is built once";
    EXPECT_EQ(Shown(), "test.city test.drawn ");
}

TEST_F(Scenes, AFailedChangeKeepsThePreviousScene) {
    engine::Node* map = TheEngine().RunningScene();
    AppStatic->enterScene("test.city");
    TransUtil.finish();  // before the new scene exists
    TheEngine().Step(1);
    EXPECT_EQ(TheEngine().RunningScene(), map);
    EXPECT_EQ(scenestack.rootScene, "test.map");
    for (const char* name : {"test.city", "test.battle"}) {
        AppStatic->enterScene(name, "broken");
        TheEngine().Step(1);
        EXPECT_EQ(TheEngine().RunningScene(), map) << name;
        EXPECT_EQ(scenestack.rootScene + scenestack.upScene, "test.map");
        EXPECT_TRUE(map->IsRunning());
    }
    EXPECT_THROW(AppStatic->enterScene("test.panel", "broken"), std::exception);
    AppStatic->enterScene("test.list");
    TheEngine().Step(1);
    EXPECT_EQ(Shown(), "test.map test.list ");
}

TEST_F(Scenes, ALoginEndsInTheCityIfTheMapFails) {
    auto& login = GetManager<LoginManager>();
    GetManager<PlayerDataMgr>().m_nPlayerID = 7;
    for (const bool isBehindTheDoor : {true, false}) {
        if (!isBehindTheDoor) scenestack.rootScene.clear();
        int ended = 0;
        login.Reset(true, true, [&] { ++ended; });
        TheEngine().Step(2);
        EXPECT_EQ(Shown(), "city.uicity ");
        EXPECT_EQ(scenestack.rootScene, "city.uicity");
        EXPECT_EQ(ended, 1);
    }
    GetManager<PlayerDataMgr>().m_nPlayerID = 0;
}

TEST_F(Scenes, TheReopenStackGoesBackOneByOne) {
    std::string log;
    ViewStack.changeListener.push_back([&] { log += "c"; });
    ViewStack.openTop();
    ViewStack.pushView([&] { log += "1"; });
    ViewStack.pushView([&] { log += "2"; });
    ViewStack.openTop();
    EXPECT_EQ(log, "cccc2c");
    EXPECT_EQ(ViewStack.size(), 1);
    ViewStack.openBottom();
    EXPECT_EQ(ViewStack.size(), 0);
    ViewStack.changeListener.clear();
}
