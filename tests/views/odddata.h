// Opens and taps every view while the server's tables or records differ from the game's own.
#pragma once
#include "app/controls/scenestack.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "support/taps.h"
#include "tools/viewexamples.h"

class OddData : public OnlineGame {
  protected:
    void SetUp() override {
        OnlineGame::SetUp();
        FillViews(server);
        SyncWorld();
    }

    // The development server reads the same changed data, which it can't handle. So it refuses all requests.
    void SilenceServer() {
        for (int tag : dev::Server::HandledTags()) server.RefuseNext(tag, "战斗尚未开始");
    }
    void Touch(engine::Vec2 place) {
        SilenceServer();
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.25);
    }
    void Play(const std::string& name, const std::string& arguments) {
        const auto scene = engine::New<engine::Scene>("test");
        engine::TheEngine().RunScene(scene);
        SilenceServer();
        const ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        AddToMiddle(*scene, view);
        Step(0.3);
        std::vector<engine::Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 8;
        for (size_t i = 0;
             i < std::min(places.size(), most) && engine::TheEngine().RunningScene() == scene.get(); ++i)
            Touch(places[i]);
        RunUntil([] { return !scenestack.IsChanging(); });
    }
};
