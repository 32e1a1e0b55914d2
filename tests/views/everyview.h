// Opens views with the arguments in tests/views/examples, and taps everything that can be tapped.
#pragma once
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "base/clock.h"
#include "engine/layoutcheck.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "support/tablecalls.h"
#include "support/taps.h"
#include "tools/viewexamples.h"

struct EveryView : OnlineGame {
    void SetUp() override {
        // Some of what views show ends at midnight, so the clock starts just after it.
        auto& clock = dynamic_cast<base::ManualClock&>(base::TheClock());
        constexpr double day = 86400, minute = 60;
        clock.SetDeviceTime((std::floor(clock.DeviceTime() / day) + 1) * day + minute);
        OnlineGame::SetUp();
        FillViews(server);
        SyncWorld();
    }

    // Returns whether the view's layout is checked. The city's isn't, because its houses may stand anywhere.
    static bool IsLaidOut(const std::string& view) {
        return !view.starts_with("editor.") && view != "city.uicity";
    }
    // Opens a view, and checks its layout and that it has the functions that config tables call.
    std::shared_ptr<engine::Scene> Look(const std::string& name, const std::string& arguments) {
        auto scene = engine::New<engine::Scene>("test");
        engine::TheEngine().RunScene(scene);
        ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        static TableCalls calls;
        for (const auto& [function, file] : calls.views[name])
            EXPECT_TRUE(view->HasScriptFunction(function))
                << file << " calls an unknown function: " << name << ":" << function;
        if (auto* hint = dynamic_cast<HintBase*>(view.get())) {
            hint->ShowHint({400, 320});
        } else {
            AddToMiddle(*scene, view);
        }
        Step(0.3);
        if (!IsLaidOut(name)) return scene;
        if (!engine::LayoutFaults(*scene).empty()) Step(1);  // waits for parts that slide in
        for (const std::string& fault : engine::LayoutFaults(*scene))
            ADD_FAILURE() << name << " " << arguments << ": " << fault;
        return scene;
    }

    void Play(const std::string& name, const std::string& arguments) {
        const auto scene = Look(name, arguments);
        std::vector<engine::Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 12;
        for (size_t i = 0;
             i < std::min(places.size(), most) && engine::TheEngine().RunningScene() == scene.get(); ++i)
            TapAt(places[i]);
        RunUntil([] { return !scenestack.IsChanging(); });
    }

    // Checks that each popup has a place that closes it.
    void TryWaysOut() {
        const std::set<std::string> laterLeft{"tavern.uitavernresult", "war.uiwarplay",
                                              "war.uiwarresultguide"};
        const auto open = [](const std::string& name, const std::string& arguments) {
            engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
            const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
            Step(0.3);
            return view;
        };
        const auto isLeft = [](const ViewPtr& view) {
            return !view->Parent() || IsClosing(*view) || scenestack.IsChanging() ||
                   view->Parent() != engine::TheEngine().RunningScene();
        };
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-" || !ViewClass::Find(name)->popup || laterLeft.contains(name)) continue;
            ViewPtr view = open(name, arguments);
            bool left = isLeft(view);
            std::vector<engine::Vec2> places{{4, 4}};
            FindTaps(*view, places);
            for (size_t i = 0; i < places.size() && !left; ++i) {
                HintBase::CloseHint();
                Step(0.2);
                TapAt(places[i]);
                Step(0.1);
                left = isLeft(view);
                if (!left && ShownSecondaryViews().back() != view.get()) view = open(name, arguments);
            }
            EXPECT_TRUE(left) << name << " " << arguments;
            RunUntil([] { return !scenestack.IsChanging(); });
            TakeErrors();
        }
    }
};
