// A player's records without a server. The rows are kept as on the development server, and synced to the
// client's record store.
//
//     struct Heroes : PlayerWorld {};
//     TEST_F(Heroes, ...) { Add<record::hero>({.tmplId = 311, .level = 5}); SendChanges(); ... }
#pragma once
#include <gtest/gtest.h>

#include "app/controls/languages.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/screens.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "native/network.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "support/playerrecords.h"

class PlayerWorld : public testing::Test {
  protected:
    static constexpr int64_t noon =
        1700049600;  // 2023-11-15 12:00:00, a Wednesday; the server's zone is UTC here

    static void SetUpTestSuite() { localization.InitLanguage(); }
    void SetUp() override {
        base::SetClock(&clock);
        SetTime(noon);
        SyncTimer.Reset();  // a test with a server may have set it
        PlayerDataMgr& data = GetManager<PlayerDataMgr>();
        data._createSwap();
        data._doSwap();
        data.m_nPlayerID = 7;
        scenestack.rootScene.clear();  // a test with screens may have ended on the war map
        scenestack.upScene.clear();
        engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));  // messages wait for a scene
        formerScreens = std::exchange(Screens(), {});
        Screens().floatMsg = [this](const std::string& text, bool good) {
            messages.push_back((good ? "+" : "-") + text);
        };
        Screens().popUp = [this](const std::string& view, const auto&) {
            messages.push_back("view " + view);
        };
        Screens().createView = [this](const std::string& view, const auto&) {
            return messages.push_back("view " + view), script::Value(true);
        };
        Screens().addToScene = [this](const std::string& view, const auto&, int) {
            return messages.push_back("view " + view), script::Value(true);
        };
        Screens().enterScene = [this](const std::string& view, const auto&) {
            messages.push_back("scene " + view);
        };
    }
    void TearDown() override {
        engine::TheEngine().Step(0.1);  // shows the last messages, which would reach the next test otherwise
        Screens() = formerScreens;  // tests with screens in the same program need them
        base::SetClock(nullptr);
    }

    template <class Kind>
    Kind& Add(const typename Kind::Fields& fields) {
        return world.Add<Kind>(fields);
    }
    void SendChanges() {
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
    }
    // Resets the managers, as the login of another player does.
    void Reset() {
        DispatchPlayerDataChangeImmediately("playerReset");
        engine::TheEngine().Step(0.1);  // shows the messages that are due
        messages.clear();
    }
    void SetTime(int64_t time) { clock.SetDeviceTime(static_cast<double>(time)); }
    std::vector<std::string> TakeMessages() { return std::exchange(messages, {}); }

    base::ManualClock clock;
    PlayerRecords world;
    ScreenHooks formerScreens;
    std::vector<std::string> messages;  // messages shown to the player, newest last
};
